# What ./play, ./test and ./bench share. They run in the project's folder.
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1 AVALONIA_TELEMETRY_OPTOUT=1

# The names of ICU and of OpenSSL's library change with Debian's version: hence the pattern, and the package that brings the other.
TO_RUN="libicu[0-9][0-9] ca-certificates libpulse0 libfontconfig1 libx11-6 libice6 libsm6 libxext6 libxi6 libxrandr2 libxcursor1 libxfixes3"
TO_COMPILE_NATIVELY="gcc libc6-dev"
TO_PLAY_BY_NAMES="xvfb xdotool dbus dbus-x11 at-spi2-core python3-pyatspi"

fail() { echo "$1" >&2; exit 1; }

# Installs those of the named Debian packages that are missing. Other systems are left alone.
need() {
  command -v dpkg-query >/dev/null || return 0
  local missing=() package as_root=()
  for package in "$@"; do
    dpkg-query -W -f '${Status}\n' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return 0
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  if command -v "${as_root[@]:-apt-get}" >/dev/null; then
    echo "Installing ${missing[*]} ..."
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
      sh -c 'apt-get update -qq; apt-get install -y -qq --no-install-recommends "$@"' - "${missing[@]}" >/dev/null && return 0
  fi
  echo "Some packages are missing and could not be installed; as root, run: apt-get install ${missing[*]}" >&2
  return 1
}

need_tools() {
  command -v dotnet >/dev/null || fail "The .NET 10 SDK was not found: install it, then start again."
  [ -d artifacts/art/node_modules ] || command -v npm >/dev/null ||
    fail "npm was not found: the game's letters and pictures come from its packages, so install Node.js 20 or newer and start again."
  { mkdir -p artifacts/forms && date >artifacts/forms/tried; } 2>/dev/null ||
    fail "The game can't be built here: this folder is read-only or the disk is full."
}

# Whether a form is newer than all that it is made of. Asking dotnet would cost two seconds at every start.
is_fresh() {
  [ -e "artifacts/forms/$1/made" ] &&
    [ -z "$(find src art/pictures Directory.* -newer "artifacts/forms/$1/made" -print -quit)" ]
}

# make_form NAME OPTIONS...: builds the program into artifacts/forms/NAME, and swaps it in only when it is complete.
make_form() (
  local name=$1 form=artifacts/forms/$1
  exec 9>"$form.lock" && flock 9
  is_fresh "$name" && exit 0
  rm -rf "$form.new" && mkdir "$form.new" && touch "$form.new/made" || exit
  if ! dotnet publish src/Start -c Release --artifacts-path "$form.work" -o "$form.new" --disable-build-servers "${@:2}" >"$form.log" 2>&1; then
    [ "$(df --output=avail -m . | tail -n 1)" -gt 100 ] || fail "The game can't be built here: the disk is full."
    grep -E 'error' "$form.log" | sort -u | tail -n 20 >&2
    fail "The game could not be built; all that the build said is in $form.log."
  fi
  rm -rf "$form" && mv "$form.new" "$form"
)

# Quick to build, and starts in about a second.
make_ready() { make_form ready -p:PublishReadyToRun=true; }

# Takes minutes to build, and starts at once.
make_native() { make_form native -p:PublishAot=true -p:NativeDebugSymbols=false -p:IlcTreatWarningsAsErrors=true; }
