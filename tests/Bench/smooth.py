"""The figures of calm and of motion: the processor on every screen at rest, and the frames of lists, slides and the wheel."""
import os
import sqlite3
import statistics
import subprocess
import time
from collections import defaultdict
from itertools import pairwise

from chat import close_in_order, fill_store
from company import reach_home
from playing import go_home, leave, meet_by_code, sign_in
from screens import walk_all_screens

SECONDS_TO_SETTLE = 2
SECONDS_WATCHED = 6
SECONDS_UNTIL_ALL_RESTS = 25
MOST_AT_REST = 1
AMONG_VOICES = ('club room', 'club store', 'club profile', 'club ranking', 'club gifts')

LONGEST_FRAME = 20
SAME_PICTURE = 1
SLIDES = 4
TABS = ('Dice', 'Rewards', 'Shop', 'Home', 'Social')
PULLS = 9
PULL = ['mousemove_relative', '--', '0', '-6', 'sleep', '.008'] * 50
SECONDS_OF_SPIN = 8


def measure_rest(desk):
    """Where something still moves or loads, the screen is measured again when it has been left alone long enough to stop."""
    game = desk.open('rest')
    sign_in(game)
    at_first, at_rest = {}, {}

    def watch(screen):
        time.sleep(SECONDS_TO_SETTLE)
        at_first[screen] = processor_share(game)
        at_rest[screen] = at_first[screen]
        if at_first[screen] > MOST_AT_REST and screen not in AMONG_VOICES:
            time.sleep(SECONDS_UNTIL_ALL_RESTS - SECONDS_TO_SETTLE - SECONDS_WATCHED)
            at_rest[screen] = processor_share(game)

    walk_all_screens(game, watch)
    game.kill()
    among_voices = {screen: at_rest.pop(screen) for screen in AMONG_VOICES}
    yield 'processor at rest, worst screen, % of a core', max(at_rest.values()), MOST_AT_REST
    print('  the worst:', named({screen: at_rest[screen] for screen in sorted(at_rest, key=at_rest.get)[-3:]}))
    print('  in their first seconds:', named({screen: at_first[screen] for screen in at_rest if at_first[screen] > MOST_AT_REST}))
    print('  never at rest, since people talk:', named(among_voices))


def named(shares):
    return ', '.join(f'{screen} {shares[screen]:.1f}' for screen in sorted(shares, key=shares.get, reverse=True))


def processor_share(game):
    clock = ~game.process.pid << 3 | 2  # Linux's number for the processor's time of a whole process
    before = time.clock_gettime(clock)
    time.sleep(SECONDS_WATCHED)
    return 100 * (time.clock_gettime(clock) - before) / SECONDS_WATCHED


def measure_frames(desk):
    """Each figure is that of the worst place."""
    watched = Watched(desk, prepare_player(desk))
    game = watched.game
    reach_home(game)
    slides = [watched.record('slide', slide, game.wait(door, to_tap=True)) for door in ('Rankings', 'Global Expert')]
    scrolls = [watched.record('scroll', scroll, game.wait('8. ', to_tap=True))]

    go_home(game)
    slides.append(watched.record('slide', change_tabs, [game.wait(tab, to_tap=True) for tab in TABS]))
    scrolls.append(watched.record('scroll', scroll, game.wait('Player 4', to_tap=True)))
    scroll_to_top()
    slides.append(watched.record('slide', slide, game.wait('System', to_tap=True)))
    yield 'a page slides, 95 of 100 within, ms', max(motion.frame for motion in slides), LONGEST_FRAME
    yield 'click to the first picture of a slide, ms', max(motion.wait for motion in slides), 100
    yield 'a list scrolls, 95 of 100 within, ms', max(motion.frame for motion in scrolls), LONGEST_FRAME

    go_home(game)
    win_against_one_who_leaves(desk, game)
    wheel = watched.record('wheel', spin, game.wait('Get reward', to_tap=True))
    yield 'the wheel turns, 95 of 100 within, ms', wheel.frame, LONGEST_FRAME
    game.kill()


class Watched:
    """A game that writes into a file when it was clicked and when it drew."""

    def __init__(self, desk, data):
        self._path = os.path.join(desk.folder, f'frames-{len(desk.games)}')
        with open(self._path, 'w') as lines:
            self.game = desk.open(data, '--timings', stdout=lines)

    def record(self, motion, play, keys):
        """The window isn't read meanwhile, since that costs it time."""
        with open(self._path) as lines:
            lines.read()
            play(self.game, keys)
            return Motion(motion, [line.split() for line in lines])


class Motion:
    """Frames are the times from one drawn picture of a motion to the next. What comes before its first picture is the wait."""

    def __init__(self, name, lines):
        self._clicks = [float(line[1]) for line in lines if line[0] == 'clicked']
        self._runs = defaultdict(list)
        for _, number, moment in (line for line in lines if line[0] == name):
            self._runs[number].append(float(moment))

        # A slide has arrived before its last picture, which only puts the page itself in the place of the kept one.
        moving = slice(-1 if name == 'slide' else None)
        gaps = [later - earlier for run in self._runs.values() for earlier, later in pairwise(run[moving])]
        self.frames = [gap for gap in gaps if gap > SAME_PICTURE]

    @property
    def frame(self):
        return statistics.quantiles(self.frames, n=100)[94]

    @property
    def wait(self):
        firsts = [min(run) for run in self._runs.values()]
        return statistics.median(min(first for first in firsts if first > click) - click for click in self._clicks)


def prepare_player(desk):
    """One with many threads, whose next game ends with the wheel."""
    game = desk.open('frames')
    sign_in(game)
    reach_home(game)
    game.kill()
    fill_store(os.path.join(desk.folder, 'frames', 'player-1', 'chat.db'))
    server_file = os.path.join(desk.folder, 'frames', 'server', 'server.db')
    with sqlite3.connect(server_file) as store:
        store.execute("INSERT INTO switches VALUES ('adsEnd', 'variantB')")
    close_in_order(store, server_file)
    return 'frames'


def slide(game, door):
    """In and out again and again, and in at last."""
    for _ in range(SLIDES):
        game.click(door)
        time.sleep(1)
        game.press('Escape')
        time.sleep(1)
    game.click(door)
    time.sleep(1)


def change_tabs(game, tabs):
    for tab in tabs * 2:
        game.click(tab)
        time.sleep(1)


def scroll_to_top():
    subprocess.run(['xdotool', 'click', '--repeat', '80', '--delay', '10', '4'], check=True)


def scroll(_, row):
    """Pulls the list up by ten rows a second."""
    for _ in range(PULLS):
        subprocess.run(['xdotool', 'mousemove', str(row.x), str(row.y), 'mousedown', '1', *PULL, 'mouseup', '1'], check=True)


def win_against_one_who_leaves(desk, game):
    """And watches the ad that the wheel asks for."""
    other = desk.open('frames', player=2)
    sign_in(other)
    meet_by_code(game, other, 'Quick')
    leave(other)
    game.wait('Spin', to_tap=True)
    other.kill()
    game.tap('Spin')


def spin(game, key):
    game.click(key)
    time.sleep(SECONDS_OF_SPIN)
