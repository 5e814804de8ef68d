"""The figures of start and memory: after a month of play, and after all screens."""
import os
import shutil
import statistics
import subprocess
import time

from playing import sign_in
from screens import walk_all_screens

STARTS = 7
ROUNDS = 10
FIRST_FRAME_GOAL = 150
HOME_GOAL = 400
ALL_SCREENS_GOAL = 200


def start_timed(desk, data):
    """A later start: the game, and the milliseconds until its first frame and until its home screen could be used."""
    began, moments = time.monotonic(), {}
    game = desk.open(data, '--timings', stdout=subprocess.PIPE)
    while not {'first-frame', 'home'} <= moments.keys():
        moments[next(game.process.stdout).strip()] = (time.monotonic() - began) * 1000
    return game, moments['first-frame'], moments['home']


def most_memory(game):
    """The most that the program has ever held, with its server."""
    return _memory(game, 'VmHWM')


def memory_now(game):
    return _memory(game, 'VmRSS')


def _memory(game, kind):
    with open(f'/proc/{game.process.pid}/status') as status:
        return next(int(line.split()[1]) for line in status if line.startswith(kind)) / 1024


def measure_month(desk, bench_program):
    """Each start is the first after the thirtieth evening, so the server also has a night to catch up on."""
    month = os.path.join(desk.folder, 'month')
    subprocess.run([bench_program, 'month', month], check=True)
    starts = []
    for number in range(STARTS):
        shutil.copytree(month, f'{month}-{number}')
        time.sleep(.5)
        game, *moments = start_timed(desk, f'month-{number}')
        game.kill()
        starts.append(moments)
    yield 'first frame after a month, ms', statistics.median(first for first, _ in starts), FIRST_FRAME_GOAL
    yield 'usable home screen after a month, ms', statistics.median(home for _, home in starts), HOME_GOAL


def measure_memory(desk):
    """Back at home, while a screen reader reads along."""
    game = desk.open('walker')
    sign_in(game)
    walk_all_screens(game)
    yield 'memory after all screens, MB', _memory(game, 'VmRSS'), ALL_SCREENS_GOAL
    print(f'  the most on the way: {most_memory(game):.1f}')
    for _ in range(ROUNDS - 1):
        walk_all_screens(game)
    yield f'memory after all screens {ROUNDS} times, MB', _memory(game, 'VmRSS'), ALL_SCREENS_GOAL
    print(f'  the most on the way: {most_memory(game):.1f}')
    game.kill()
