"""How long a player who is alone with three residents waits for the next turn."""
import os
import statistics
import time
from itertools import pairwise

from playing import sign_in, start_game

SECONDS_PLAYED = 180
SECONDS_BETWEEN_KEYS = .1


def measure_pace(desk):
    path = os.path.join(desk.folder, 'pace-moments')
    with open(path, 'w') as lines:
        game = desk.open('pace', '--timings', stdout=lines)
    sign_in(game)
    start_game(game, '4 Players', 'Classic')
    end = time.monotonic() + SECONDS_PLAYED
    while time.monotonic() < end:
        game.press('space')  # It rolls, and then moves the first pawn that can.
        time.sleep(SECONDS_BETWEEN_KEYS)
    game.kill()

    with open(path) as lines:
        moments = [(words[1], int(words[2]) / 1000) for words in map(str.split, lines) if words[0] == 'board']
    yield 'three residents play their turns, median, s', statistics.median(rounds(moments)), 5
    still = [later - earlier for (moment, earlier), (_, later) in pairwise(moments) if moment == 'stands']
    yield 'nothing moves meanwhile, 95 of 100 within, s', statistics.quantiles(still, n=100)[94], .7


def rounds(moments):
    """From the end of each own turn to the beginning of the next."""
    began = None
    for moment, at in moments:
        if moment != 'own':
            began = began or at
        elif began:
            yield at - began
            began = None
