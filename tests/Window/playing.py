"""What a player does in the window, by the names that a screen reader speaks."""
import time

from desk import find

ROLL = 'Roll the dice'
PAWNS = ('Blue pawn', 'Red pawn', 'Green pawn', 'Yellow pawn')


def sign_in(game):
    """As a new guest who knows the game already."""
    game.tap('Play as guest')
    game.tap('Skip')
    game.wait('Your first game')
    game.tap('Close')
    game.wait('Team Up', to_tap=True)


def start_game(game, players, mode):
    game.tap(players)
    game.tap(mode)
    game.tap('Start')
    game.wait('Leave the game')


def play(game, until, seconds):
    """Plays the own seat until the condition holds for what is on the screen and the count of own rolls."""
    end, rolls = time.monotonic() + seconds, 0
    while not until(things := game.things(), rolls):
        assert time.monotonic() < end, f'The game does not go on. On the screen: {[thing.name for thing in things]}'
        movable = [thing for thing in things if thing.can_tap and thing.name.startswith(PAWNS)]
        key = find(things, 'Move ', ROLL, 'Auto play', to_tap=True) or next(iter(movable), None)
        if key:
            game.click(key)
            rolls += key.name == ROLL
        time.sleep(.2)
