"""What a player does in the window, by the names that a screen reader speaks."""
import re
import time

from desk import find

ROLL = 'Roll the dice'
PAWNS = ('Blue pawn', 'Red pawn', 'Green pawn', 'Yellow pawn')
REFUSALS = ('No thanks', 'GOT IT', 'Claim', 'Close')
NO_TO_THE_DEVICE = 'Not now'
WAYS_HOME = (*REFUSALS, 'Back', 'Leave the room', 'Home')
TRIES = 4
SECONDS_TO_OPEN = 10
SECONDS_TO_CLOSE = .3


def sign_in(game):
    """As a new guest who knows the game already."""
    game.tap('Play as guest')
    game.tap_until('No thanks', 'Skip')
    game.tap('Skip')
    game.wait('Your first game')
    game.tap('Close')
    game.wait('Team Up', to_tap=True)


def decline_until(game, *names, seconds=60):
    """Says no to each gift and offer that lies in the way, until one of the names can be tapped."""
    _tap_through(game, REFUSALS, lambda things: game.find(things, *names, to_tap=True), seconds)


def go(game, key, sign):
    """Taps the key until the sign of its screen is there. Popups and offers may come at any time: they are declined."""
    for tries_left in reversed(range(TRIES)):
        decline_until(game, key)
        try:
            game.tap(key, seconds=1)
            return game.wait(sign, seconds=SECONDS_TO_OPEN)
        except AssertionError:
            if not tries_left:
                raise


def go_home(game):
    """From anywhere outside a game."""
    _tap_through(game, WAYS_HOME, lambda things: game.find(things, 'Team Up', to_tap=True), seconds=90)


def _tap_through(game, keys, has_arrived, seconds):
    """Of the keys within reach the first is tapped, once it rests. A question of the device lies over all else."""
    end = time.monotonic() + seconds
    before = None
    while True:
        things = game.things()
        question = game.find(things, NO_TO_THE_DEVICE, to_tap=True)
        if not question and has_arrived(things):
            return
        assert time.monotonic() < end, f'There is no way on. On the screen: {[thing.name for thing in things]}'
        key = question or next((thing for name in keys for thing in things if thing.can_tap and thing.name == game.say(name)), None)
        if key and key == before:
            game.click(key)
            time.sleep(SECONDS_TO_CLOSE)
            key = None
        before = key
        time.sleep(.15)


def start_game(game, players, mode):
    game.tap(players)
    game.tap(mode)
    game.tap('Start')
    decline_until(game, 'Leave the game')


def meet_by_code(host, guest, mode):
    host.tap_until('Private', 'Join with a code')
    host.tap(mode)
    host.tap('Start')
    host.wait('Copy the code')
    code = next(thing.name for thing in host.things() if re.fullmatch(r'\d{6}', thing.name))
    guest.tap_until('Private', 'Join with a code')
    guest.tap_until('Join with a code', 'Game code')
    guest.tap('Game code')
    guest.type(code)
    guest.press('Return')
    guest.wait('Copy the code')
    guest.tap('Start')
    host.wait(ROLL, to_tap=True)


def leave(game):
    game.tap('Leave the game')
    game.wait('Stay')
    game.tap('Leave')


def play(game, until, seconds, beside=None):
    """Plays the own seat, and that of the window beside it, until the condition holds for the screen and the count of own rolls."""
    end, rolls, could_roll = time.monotonic() + seconds, 0, False
    while not until(things := game.things(), rolls):
        assert time.monotonic() < end, f'The game does not go on. On the screen: {[thing.name for thing in things]}'
        # A slow window still offers the dice after the first click.
        can_roll = _take_step(game, things) == ROLL
        rolls += can_roll and not could_roll
        could_roll = can_roll
        if beside:
            _take_step(beside, beside.things())
        time.sleep(.2)


def _take_step(game, things):
    """The name of what was tapped, if anything was to be done."""
    movable = [thing for thing in things if thing.can_tap and thing.name.startswith(PAWNS)]
    key = find(things, 'Move ', ROLL, 'Auto play', 'No thanks', to_tap=True) or next(iter(movable), None)
    if key:
        game.click(key)
    return key and key.name
