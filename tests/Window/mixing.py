"""People at a desk take mouse and keys in turns."""
import time

from clubbing import enter_room
from playing import PAWNS, ROLL, go_home, sign_in, start_game

SECONDS_OF_GAME = 120


def who_clicks_while_writing_writes_on_and_space_rolls_after_a_click(desk):
    game = desk.open('mixed')
    sign_in(game)
    enter_room(game, 'Tea and Sixes')
    game.type('good ')
    game.tap_until('Follow', 'Join')
    game.type('evening ')
    game.tap_until('Gifts', 'Receiver')
    game.tap('Close')
    game.type('everybody')
    game.press('Return')
    game.wait('{0}: good evening everybody')
    game.press('Escape')
    go_home(game)

    start_game(game, '2 Players', 'Quick')
    rolls = 0
    end = time.monotonic() + SECONDS_OF_GAME
    while rolls < 3:
        assert time.monotonic() < end, f'The game does not go on. On the screen: {[thing.name for thing in game.things()]}'
        things = game.things()
        if game.find(things, ROLL, to_tap=True):
            game.tap_until('Emojis', 'Laughing')
            game.tap('Emojis')
            game.press('space')
            while game.sees(ROLL, to_tap=True):
                assert time.monotonic() < end, 'Space does not roll.'
            rolls += 1
        elif pawn := next((thing for thing in things if thing.can_tap and thing.name.startswith(PAWNS)), None):
            game.click(pawn)
        elif key := game.find(things, 'Move ', 'Auto play', to_tap=True):
            game.click(key)
        time.sleep(.2)
