# What ./play, ./test and ./bench share. They run in the project's folder.
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1 AVALONIA_TELEMETRY_OPTOUT=1

# A program that was built here looks for .NET only where the system would put it, unless it is told.
dotnet_folder=$(dirname "$(readlink -f "$(command -v dotnet)")")
[ ! -d "$dotnet_folder/host/fxr" ] || export DOTNET_ROOT=$dotnet_folder

# Debian's packages. Behind the colon stands the library or program by which other systems are searched for the same.
# The names of ICU and of OpenSSL's library change with Debian's version: hence the pattern, and the package that brings the other.
TO_BUILD="libicu[0-9][0-9]:libicuuc.so ca-certificates:libssl.so libfontconfig1:libfontconfig.so.1"
TO_SHOW="libpulse0:libpulse.so.0 libx11-6:libX11.so.6 libice6:libICE.so.6 libsm6:libSM.so.6 libxext6:libXext.so.6 libxi6:libXi.so.6
  libxrandr2:libXrandr.so.2 libxcursor1:libXcursor.so.1 libxfixes3:libXfixes.so.3"
TO_COMPILE_NATIVELY="gcc:gcc libc6-dev:"
TO_SHOW_WITHOUT_SCREEN="xvfb:Xvfb"
TO_PLAY_BY_NAMES="$TO_SHOW_WITHOUT_SCREEN xdotool:xdotool dbus:dbus-daemon dbus-x11:dbus-launch at-spi2-core:libatspi.so.0 python3-pyatspi:
  pulseaudio-utils:pactl"
# PulseAudio would drive PipeWire off a desktop that has it: there the play that needs it is left out.
command -v pipewire-pulse >/dev/null || TO_PLAY_BY_NAMES+=" pulseaudio:pulseaudio"

fail() { echo "$1" >&2; exit 1; }

# missing PACKAGES...: names those that this machine lacks, on other systems the libraries and programs.
missing() {
  local wanted libraries
  if command -v dpkg-query >/dev/null; then
    for wanted in "$@"; do
      dpkg-query -W -f '${Status}\n' "${wanted%:*}" 2>/dev/null | grep -q 'ok installed' || echo "${wanted%:*}"
    done
  elif libraries=$(PATH=$PATH:/sbin:/usr/sbin ldconfig -p 2>/dev/null); then
    for wanted in "$@"; do
      wanted=${wanted#*:}
      [[ $libraries == *$'\t'$wanted* ]] || command -v "$wanted" >/dev/null || echo "$wanted"
    done
  fi
}

# need PACKAGES...: installs them, and all that a game in its window needs. It fails only if one of those that were named is still missing.
# What it can't install it names at once, with what the other commands will ask for.
need() {
  local lacking said as_root=()
  mapfile -t lacking < <(missing $TO_BUILD $TO_SHOW $TO_COMPILE_NATIVELY "$@" | sort -u)
  [ ${#lacking[@]} != 0 ] || return 0
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  if command -v apt-get >/dev/null && command -v "${as_root[@]:-apt-get}" >/dev/null; then
    echo "Installing ${lacking[*]} ..."
    said=$("${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
      sh -c 'apt-get update -qq; apt-get install -y -qq --no-install-recommends "$@"' - "${lacking[@]}" 2>&1 >/dev/null) && return 0
    # Without a network apt-get complains of each of a hundred packages.
    tail -n 2 <<<"$said" >&2
  fi
  mapfile -t lacking < <(missing $TO_BUILD $TO_SHOW $TO_COMPILE_NATIVELY $TO_PLAY_BY_NAMES)
  if command -v apt-get >/dev/null; then
    echo "Some packages are missing and could not be installed. As root, run:"
    # In some shells a bare pattern is an error.
    echo "  apt-get install ${lacking[*]}" | sed "s/[^ ]*\[[^ ]*/'&'/g"
  else
    echo "Some libraries and programs are missing. Install the packages that bring them: ${lacking[*]}"
  fi >&2
  [ -z "$(missing "$@")" ]
}

# prepare PACKAGES...: for a build. All that is missing is named before anything is built, also what only a person can install.
prepare() (
  lacks=0
  complain() { echo "$1" >&2; lacks=1; }

  need "$@" || lacks=1
  found=$(dotnet --version 2>/dev/null)
  case $? in
    127) complain "The .NET 10 SDK was not found: install it, then start again." ;;
    # None that global.json takes; it lists those that it has.
    155) complain "The game needs the .NET 10 SDK, $(grep -o '10[0-9.]*' global.json) or later. Here is: ${found:-none}" ;;
  esac
  [ -d artifacts/art/node_modules ] || command -v npm >/dev/null ||
    complain "npm was not found: the game's letters and pictures come from its packages, so install Node.js 20 or newer and start again."
  # .NET takes these for the end of the path, or for a pattern.
  [[ $PWD != *[\'\",\;:*?\|]* && $PWD != *%[[:xdigit:]][[:xdigit:]]* ]] ||
    complain "The game can't be built in $PWD: .NET reads a path wrongly that has one of ' \" , ; : * ? | % in it. Move this folder."
  { mkdir -p artifacts/forms && date >artifacts/forms/tried; } 2>/dev/null ||
    complain "The game can't be built here: this folder is read-only or the disk is full."
  exit $lacks
)

# Whether a file is newer than all that the game is made of. Asking dotnet would cost two seconds at every start.
is_newest() { [ -e "$1" ] && [ -z "$(find src art/letters art/pictures Directory.* -newer "$1" -print -quit)" ]; }

is_fresh() { is_newest "artifacts/forms/$1/made"; }

# What could not be built is tried again with other sources, or on another day.
has_failed() { is_newest "artifacts/forms/$1.failed" && [ -n "$(find "artifacts/forms/$1.failed" -mtime -1)" ]; }

# make_form NAME OPTIONS...: builds the program into artifacts/forms/NAME, and swaps it in only when it is complete.
make_form() (
  local name=$1 form=artifacts/forms/$1
  exec 9>"$form.lock" && flock 9
  is_fresh "$name" && exit 0
  rm -rf "$form.new" "$form.failed" && mkdir "$form.new" && touch "$form.new/made" || exit
  if ! dotnet publish src/Start -c Release --artifacts-path "$form.work" -o "$form.new" --disable-build-servers "${@:2}" >"$form.log" 2>&1; then
    [ "$(df --output=avail -m . | tail -n 1)" -gt 100 ] || fail "The game can't be built here: the disk is full."
    mv "$form.new/made" "$form.failed"
    # Where in its code a program crashed says nothing to whoever wants to play.
    said=$(grep -v '^ *at ' "$form.log")
    # What hinders all projects is said of each.
    reason=$(grep error <<<"$said" | sed -E 's/^.*proj : //; s/ \[[^]]*\]$//' | sort -u)
    tail -n 20 <<<"${reason:-$said}" >&2
    fail "The game could not be built; all that the build said is in $form.log."
  fi
  rm -rf "$form" && mv "$form.new" "$form"
)

# Quick to build, and starts in about a second.
make_ready() { make_form ready -p:PublishReadyToRun=true; }

# Takes minutes to build, and starts at once.
make_native() { make_form native -p:PublishAot=true -p:NativeDebugSymbols=false -p:IlcTreatWarningsAsErrors=true; }
