"""Measures the program and prints each figure beside the last run. Usage: bench.py PROGRAM RULES_BENCH [--hour]"""
import os
import statistics
import subprocess
import sys
import time
from collections import namedtuple

from calling import allow_and_call
from calls import measure_voice_delay
from chat import measure_chat
from clubbing import with_disk_sound
from desk import Desk, find
from footprint import FIRST_FRAME_GOAL, HOME_GOAL, STARTS, measure_memory, measure_month, most_memory, start_timed
from load import measure_load
from pace import measure_pace
from playing import sign_in, start_game
from room import measure_room
from smooth import MOST_AT_REST, measure_frames, measure_rest

LAST_RUN = os.path.join(os.path.dirname(__file__), 'last-run.tsv')
MOST_POPUPS = 4

Frame = namedtuple('Frame', 'seconds processor is_walking follows_rest')


def open_clubs_timed(game):
    """The milliseconds from the click on the home screen until the first clubs are drawn."""
    for _ in range(MOST_POPUPS):
        if not find(game.things(), 'Clubs', to_tap=True):
            game.press('Escape')
            time.sleep(2)
    key = game.wait('Clubs', to_tap=True)
    began = time.monotonic()
    game.click(key)
    while next(game.process.stdout).strip() != 'clubs':
        pass
    return (time.monotonic() - began) * 1000


def frames(game, seconds):
    end, seen, before = time.monotonic() + seconds, [], None
    while time.monotonic() < end:
        words = next(game.process.stdout).split()
        if words[0] == 'frame':
            if before is not None:
                seen.append(Frame(float(words[1]), float(words[2]) - before, words[3] == 'True', words[4] == 'True'))
            before = float(words[2])
    return seen


def processor_share(seen):
    return 100 * sum(frame.processor for frame in seen) / sum(frame.seconds for frame in seen)


def processor_of_a_frame(seen):
    return statistics.median(frame.processor * 1000 for frame in seen)


def measure(desk):
    game = desk.open('bench')
    sign_in(game)
    starts = []
    for _ in range(STARTS):
        time.sleep(.5)
        game.kill()
        game, *moments = start_timed(desk, 'bench')
        starts.append(moments)
    yield 'start to first frame, ms', statistics.median(first for first, _ in starts), FIRST_FRAME_GOAL
    yield 'start to a usable home screen, ms', statistics.median(home for _, home in starts), HOME_GOAL

    frames(game, 4)
    yield 'processor at home, idle, % of a core', processor_share(frames(game, 10)), MOST_AT_REST
    yield 'memory at home, MB', most_memory(game), 100
    yield 'home to the first clubs on screen, ms', open_clubs_timed(game), 1000
    game.kill()

    # One pawn, on a board of its own: at a real one chance decides how much moves.
    game = desk.open('bench', '--timings', stdout=subprocess.PIPE, env=dict(os.environ, ZOZI_BENCH='walk'))
    frames(game, 20)
    walking = frames(game, 30)
    times = statistics.quantiles([frame.seconds * 1000 for frame in walking], n=100)
    yield 'processor for a frame while a pawn walks, ms', processor_of_a_frame(walking), 4
    yield 'frame while a pawn walks, median, ms', times[49], 17.5
    yield 'frame while a pawn walks, 95 of 100 within, ms', times[94], 20
    game.kill()

    # Reading the window costs the game memory, so the board is watched from a new start, with the server playing every seat.
    game = desk.open('bench')
    start_game(game, '4 Players', 'Quick')
    game.kill()
    game = desk.open('bench', '--timings', stdout=subprocess.PIPE)
    frames(game, 60)
    yield 'memory at the board, MB', most_memory(game), 140
    game.kill()
    yield from measure_chat(desk)


def measure_ranking(desk):
    """The document is there already, so the longest frame after the tap is what building the list of 100 takes."""
    game = desk.open('ranks')
    sign_in(game)
    game.kill()
    game = desk.open('ranks', '--timings', stdout=subprocess.PIPE)
    game.tap('Rankings')
    key = game.wait('Global Expert', to_tap=True)
    frames(game, 3)
    game.click(key)
    longest = max(frame.seconds for frame in frames(game, 2) if not frame.follows_rest)
    yield 'a ranking of 100 opens, longest frame, ms', longest * 1000, 100
    game.kill()
    yield 'lists for 10,000 hold a board up, ms', float(subprocess.check_output([sys.argv[2], 'ranks'])), 50


def measure_call(desk):
    """With a resident who hums, and a tone in the own microphone. The server plays both seats."""
    game = desk.open('caller')
    sign_in(game)
    start_game(game, '2 Players', 'Quick')
    game.kill()
    game = desk.open('caller', '--timings', stdout=subprocess.PIPE, env=with_disk_sound(desk, 'caller', 400)[0])
    allow_and_call(game)
    game.wait('Silence')
    frames(game, 10)
    walking = [frame for frame in frames(game, 45) if frame.is_walking]
    yield 'processor for a frame in a call, pawns walk, ms', processor_of_a_frame(walking), 8
    yield 'frame in a call, 95 of 100 within, ms', statistics.quantiles([frame.seconds * 1000 for frame in walking], n=100)[94], 20
    game.kill()
    yield from measure_voice_delay(desk)


def last_run():
    if not os.path.exists(LAST_RUN):
        return {}
    with open(LAST_RUN) as file:
        return dict(line.rstrip('\n').split('\t') for line in file)


def report(name, value, goal, holds):
    print(f'{name:46}{value:9.1f}{figures.get(name, "-"):>10}  {goal}{"" if holds else "  MISSED"}', flush=True)
    figures[name] = f'{value:.1f}'


# Words choose parts of the bench. The figures of the others stay as they were.
PARTS = {
    'game': measure,
    'rest': measure_rest,
    'frames': measure_frames,
    'pace': measure_pace,
    'ranks': measure_ranking,
    'calls': measure_call,
    'room': lambda desk: measure_room(desk, '--hour' in sys.argv),
    'month': lambda desk: measure_month(desk, sys.argv[2]),
    'memory': measure_memory,
    'load': lambda desk: measure_load(desk, sys.argv[2]),
}
figures = last_run()
print(f'{"":46}{"now":>9}{"last run":>10}  goal', flush=True)
with Desk(sys.argv[1]) as the_desk:
    for part in [word for word in sys.argv[3:] if word in PARTS] or PARTS:
        for name, value, most in PARTS[part](the_desk):
            report(name, value, f'at most {most}', value <= most)
games = int(subprocess.check_output([sys.argv[2]]))
report('whole games a second by the rules', games, 'at least 10000', games >= 10000)

with open(LAST_RUN, 'w') as file:
    file.writelines(f'{name}\t{value}\n' for name, value in figures.items())
