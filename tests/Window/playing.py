"""What a player does in the window, by the names that a screen reader speaks."""
import re
import time
from contextlib import suppress

from desk import find
from words import words_in

ROLL = 'Roll the dice'
PAWNS = ('Blue pawn', 'Red pawn', 'Green pawn', 'Yellow pawn')

# Past every popup and offer leads one of these. What can't be refused is taken.
REFUSALS = ('No thanks', 'GOT IT', 'Later', 'Skip', 'Close', 'Collect', 'Claim', 'Get reward', 'OK')
NO_TO_THE_DEVICE = 'Not now'
WAYS_HOME = (*REFUSALS, 'Back', 'Leave the room', 'Home')
TRIES = 4
SECONDS_TO_OPEN = 10
SECONDS_TO_CLOSE = .3


def choose_language(game, language):
    """On the login page."""
    game.tap_until('Language', 'Confirm')
    game.tap(language)
    say = words_in(language)
    game.tap_until('Confirm', say('Play as guest'))
    game.say = say


def sign_in(game):
    """As a new guest who knows the game already."""
    game.tap_until('Play as guest', 'Collect')
    pass_welcome(game)


def pass_welcome(game):
    go(game, 'Skip', 'Your first game')
    go_home(game)


def restart(desk, game, data):
    game.kill()
    return desk.open(data)


def decline_until(game, *names, seconds=60, to_tap=True):
    """Says no to each gift and offer that lies in the way, until one of the names can be tapped, or is just there."""
    decline_until_true(game, lambda things: game.find(things, *names, to_tap=to_tap), f'{names} did not come', seconds)


def decline_until_true(game, holds, complaint, seconds=60):
    _tap_through(game, REFUSALS, holds, complaint, seconds)


def go(game, key, sign):
    """Taps the key until the sign of its screen is there. Popups and offers may come at any time: they are declined."""
    decline_until(game, key)
    for _ in range(TRIES):
        with suppress(AssertionError):
            game.tap(key, seconds=1)
            return game.wait(sign, seconds=SECONDS_TO_OPEN)
        decline_until_true(game, lambda things: game.find(things, sign) or game.find(things, key, to_tap=True), f'"{sign}" did not come')
        if thing := game.sees(sign):
            return thing
    return game.wait(sign)


def go_home(game):
    """From anywhere outside a game."""
    _tap_through(game, WAYS_HOME, lambda things: game.find(things, 'Team Up', to_tap=True), 'No way leads home', seconds=90)


def watch_ad(game, key):
    game.tap_until(key, 'Sponsor break')
    game.tap('Get reward')


def _tap_through(game, keys, has_arrived, complaint, seconds):
    """Of the keys within reach the first is tapped, once it rests. A question of the device lies over all else."""
    end = time.monotonic() + seconds
    before = None
    while True:
        things = game.things()
        question = game.find(things, NO_TO_THE_DEVICE, to_tap=True)
        if not question and has_arrived(things):
            return
        assert time.monotonic() < end, f'{complaint}. On the screen: {[thing.name for thing in things]}'
        key = question or next((thing for name in keys for thing in things if thing.can_tap and thing.name == game.say(name)), None)
        if key and key == before:
            game.click(key)
            time.sleep(SECONDS_TO_CLOSE)
            key = None
        before = key
        time.sleep(.15)


def start_game(game, players, mode):
    go(game, players, 'Raise the bet')
    game.tap(mode)
    game.tap('Start')
    decline_until(game, 'Leave the game')


def meet_by_code(host, guest, mode, further_guests=()):
    go(host, 'Private', 'Join with a code')
    host.tap(mode)
    host.tap('Start')
    decline_until(host, 'Copy the code')
    code = next(thing.name for thing in host.things_at_rest() if re.fullmatch(r'\d{6}', thing.name))
    for game in (*further_guests, guest):
        go(game, 'Private', 'Join with a code')
        game.tap_until('Join with a code', 'Game code')
        game.fill_in('Game code', code)
        game.press('Return')
        game.wait('Copy the code')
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
