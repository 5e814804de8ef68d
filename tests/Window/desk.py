"""A virtual screen on which the real program is played as a person would: read through accessibility, clicked with a real mouse."""
import os
import re
import shutil
import signal
import subprocess
import sys
import tempfile
import time
from contextlib import suppress
from itertools import takewhile
from pathlib import Path

from gi.repository import GLib

from pixels import BYTES_A_PIXEL, rows_of_window
from reading import Look, bus_of_accessibility
from words import ENGLISH, words_in

WINDOW_STEP = 600
MIDDLE = (270, 480)
WHEEL_DOWN = 5
SHRUNK_BY = 40
RETRIES = 3
SECONDS_TO_REST = 60
FAULTS = ('A step failed', 'server failed', 'Unhandled exception')


class Desk:
    """The screen, a message bus and a data folder. All that it starts, it ends."""

    def __init__(self, program):
        self.program = os.path.abspath(program)
        self.folder = tempfile.mkdtemp(prefix='zozi-desk-')
        self._processes = []
        self._logs = []
        self.games = []

    def __enter__(self):
        signal.signal(signal.SIGTERM, lambda *_: sys.exit('The window test was stopped.'))
        os.environ['XDG_RUNTIME_DIR'] = self.folder
        os.environ['PULSE_SERVER'] = f'unix:{self.folder}/sound'
        screen = self._first_line('Xvfb', '-displayfd', '1', '-screen', '0', '2400x1024x24', '-nolisten', 'tcp', '-noreset')
        os.environ['DISPLAY'] = ':' + screen
        os.environ['DBUS_SESSION_BUS_ADDRESS'] = self._first_line('dbus-daemon', '--session', '--nofork', '--print-address')
        subprocess.run(['dbus-send', '--session', '--print-reply', '--dest=org.a11y.Bus', '/org/a11y/bus',
                        'org.freedesktop.DBus.Properties.Set',
                        'string:org.a11y.Status', 'string:IsEnabled', 'variant:boolean:true'], check=True, stdout=subprocess.DEVNULL)
        global pyatspi
        import pyatspi  # It connects when it is imported, so the bus must be there first.
        self._accessibility = bus_of_accessibility()
        return self

    def __exit__(self, *_):
        for process in reversed(self._processes):
            if process.poll() is None:
                os.killpg(process.pid, signal.SIGTERM)
                try:
                    process.wait(timeout=5)
                except subprocess.TimeoutExpired:
                    os.killpg(process.pid, signal.SIGKILL)
        shutil.rmtree(self.folder, ignore_errors=True)

    def start(self, command, stdin=subprocess.DEVNULL, **options):
        self._processes.append(subprocess.Popen(command, stdin=stdin, start_new_session=True, text=True, **options))
        return self._processes[-1]

    def open(self, data, *words, player=1, **options):
        """Starts the game on the data folder of that name."""
        command = [self.program, '--data', os.path.join(self.folder, data), '--player', str(player), *words]
        return self.show(command, player, **options)

    def show(self, command, player=1, **options):
        with self._new_log() as errors:
            self.games.append(Game(self.start(command, stderr=errors, **options), player, self._accessibility))
        return self.games[-1]

    def serve(self, data, *at, **options):
        """Starts the server alone, on any free port unless one is given. Games that are opened on the same data folder join it."""
        command = [self.program, '--data', os.path.join(self.folder, data), '--serve', *(at or ('0',))]
        with self._new_log() as errors:
            return Server(self.start(command, stdin=subprocess.PIPE, stdout=subprocess.PIPE, stderr=errors, **options))

    def listen(self):
        return Ears()

    def logs(self):
        """Of all games and servers so far."""
        return '\n'.join(Path(log).read_text(errors='replace') for log in self._logs)

    def has_logged_a_fault(self):
        return any(fault in self.logs() for fault in FAULTS)

    def _new_log(self):
        self._logs.append(os.path.join(self.folder, f'program-{len(self._logs)}.log'))
        return open(self._logs[-1], 'w')

    def _first_line(self, *command):
        return self.start(command, stdout=subprocess.PIPE, stderr=subprocess.DEVNULL).stdout.readline().strip()


class Ears:
    """Hears what a screen reader would speak by itself: what gets the focus, and notifications."""

    def __init__(self):
        self.said = []
        self._asked = 0
        pyatspi.Registry.registerEventListener(self._note, 'object:state-changed:focused', 'object:state-changed:showing')

    def wait(self, name, seconds=60):
        end = time.monotonic() + seconds
        while not self.next().startswith(name):
            assert time.monotonic() < end, f'"{name}" is not said. Said was: {self.said}'

    def next(self, seconds=5):
        """What is said after all that was asked for before, or nothing."""
        end = time.monotonic() + seconds
        while self._asked == len(self.said):
            if time.monotonic() > end:
                return ''
            GLib.MainContext.default().iteration(False)
            time.sleep(.01)
        self._asked += 1
        return self.said[self._asked - 1]

    def _note(self, event):
        if event.detail1 and (event.type.endswith('focused') or event.source.getRole() == pyatspi.ROLE_NOTIFICATION):
            self.said.append(event.source.name)


class Server:
    """The server alone, with its console."""

    def __init__(self, process):
        self.process = process
        self.address = process.stdout.readline().strip()
        self.greeting = process.stdout.readline()

    def ask(self, command):
        """The date is asked for too, since nothing else tells where an answer ends."""
        print(command, 'date', sep='\n', file=self.process.stdin, flush=True)
        return ''.join(takewhile(lambda line: not line.endswith(' UTC\n'), self.process.stdout)).strip()

    def do(self, command):
        answer = self.ask(command)
        assert answer.startswith(('Done.', 'ads ')), f'{command}: {answer}'

    def player(self):
        """The name of the only one who is online."""
        return self.ask('players').split()[0]


class Game:
    """One window. A name is given in English and found by its beginning; a gap such as {0} in it stands for anything."""

    def __init__(self, process, player, accessibility):
        self.process = process
        self._player = player
        self._accessibility = accessibility
        self._window = None
        self.say = words_in(ENGLISH)

    def kill(self):
        self.process.kill()
        self.process.wait()

    def things(self):
        if not (name := _name_on_bus(self.process)):
            return []
        self.place_window()
        return list(Look(self._accessibility, name).things())

    def things_at_rest(self):
        """The screen is read piece by piece while it changes: only what is read twice alike is believed."""
        end = time.monotonic() + SECONDS_TO_REST
        before = None
        while (things := self.things()) != before or not things:
            assert time.monotonic() < end, f'The screen does not rest: {[thing.name for thing in things]}'
            before = things
            time.sleep(.2)
        return things

    def find(self, things, *names, to_tap=False):
        return find(things, *map(self.say, names), to_tap=to_tap)

    def sees(self, *names, to_tap=False):
        return self.find(self.things(), *names, to_tap=to_tap)

    def wait(self, *names, seconds=30, to_tap=False):
        """The first thing that has one of the names."""
        end = time.monotonic() + seconds
        while True:
            things = self.things()
            if thing := self.find(things, *names, to_tap=to_tap):
                return thing
            assert self.process.poll() is None, f'The program has ended with status {self.process.returncode}.'
            if time.monotonic() > end:
                raise AssertionError(f'{names} did not come. On the screen: {[thing.name for thing in things]}')
            time.sleep(.1)

    def tap(self, name, seconds=30):
        """Waits until the key is there and has stopped moving."""
        before, thing = None, self.wait(name, seconds=seconds, to_tap=True)
        while thing != before:
            time.sleep(.15)
            before, thing = thing, self.wait(name, to_tap=True)
        self.click(thing)

    def tap_until(self, name, result):
        """On a busy machine a key may seem to rest while it still moves, and the click miss it."""
        self.tap(name)
        for _ in range(RETRIES):
            try:
                return self.wait(result, seconds=10)
            except AssertionError:
                if key := self.sees(name, to_tap=True):
                    self.click(key)
        return self.wait(result)

    def click(self, thing):
        _xdotool('mousemove', thing.x, thing.y, 'sleep', .03, 'mousedown', 1, 'sleep', .03, 'mouseup', 1)

    def press(self, key):
        _xdotool('windowfocus', '--sync', self._window, 'key', key)

    def type(self, text):
        _xdotool('windowfocus', '--sync', self._window, 'type', text)

    def scroll_down(self):
        """With the wheel, in the middle of the page."""
        _xdotool('mousemove', '--window', self._window, *MIDDLE, 'click', '--repeat', 8, WHEEL_DOWN)

    def fill_in(self, field, text):
        self.tap(field)
        self.press('ctrl+a')
        self.type(text)

    def pixels(self):
        """The rows of the window, as the screen shows them."""
        return rows_of_window(int(self._window))

    def repaint(self):
        """A window that changes its size is drawn anew, with all its kept pictures."""
        rows = self.pixels()
        width, height = len(rows[0]) // BYTES_A_PIXEL, len(rows)
        for shrunk in (SHRUNK_BY, 0):
            _xdotool('windowsize', '--sync', self._window, width - shrunk, height - shrunk)
            self.things_at_rest()

    def place_window(self):
        """There is no window manager that would put the players side by side."""
        if self._window is None:
            self._window = _xdotool('search', '--sync', '--onlyvisible', '--pid', self.process.pid).split()[0]
            _xdotool('windowmove', self._window, (self._player - 1) * WINDOW_STEP, 0)


def find(things, *names, to_tap=False):
    fitting = [thing for name in names for thing in things if _fits(thing.name, name) and (thing.can_tap or not to_tap)]
    return min(fitting, key=lambda thing: thing.name not in names, default=None)


def _fits(text, name):
    return re.match('.*'.join(map(re.escape, re.split(r'\{\d\}', name))), text, re.DOTALL)


def _name_on_bus(process):
    """Nothing until it has a window. A program that starts anew in its own place gets another."""
    for program in pyatspi.Registry.getDesktop(0):
        with suppress(Exception):  # That one has just ended.
            if program.get_process_id() == process.pid:
                return program.app.bus_name


def _xdotool(*words):
    return subprocess.run(['xdotool', *map(str, words)], check=True, capture_output=True, text=True, timeout=30).stdout
