"""The tutorial as a pupil goes through it. It waits for the player at every step, so nothing here depends on time."""
import time

from desk import find
from playing import ROLL, choose_language
from words import ARABIC, ENGLISH

PATIENCE = 120

PAWN = ('Blue pawn {0}', 1)
SIX = ('Move {0}', 6)
FIELD = ('Message',)

# Each sentence that asks for something, with all that may react while it stands: the first within reach is tapped.
STEPS = [
    ('Tap dice to roll it', (ROLL,)),
    ('Great ! you have got six . Now roll it again', (ROLL,)),
    ('Tap the token to move out of nest', SIX, PAWN, ('Move {0}', 5)),
    ('Tap the token to move along the path', PAWN),
    ('Look there is an opponents token. Go kill it to earn xps', (ROLL,)),
    ('Tap your Token', PAWN),
    ("You can roll it again after Killing other player'S token", (ROLL,), PAWN),
    ('Lets Move to the end to Win', (ROLL,), SIX, PAWN, ('Move {0}', 2)),
    ('Tap emoji button to choose animated emoji', ('Emojis',)),
    ('Now Tap on tongue emoji to show', ('Tongue emoji',)),
    ('You can turn off AutoPlay mode after your turn', ('Auto play',), (ROLL,)),
    ('Tap your Token', PAWN),
    ('Tap on video button to start Video Chat', ('Video call',)),
    ("Opponent'S call request can be accepted by tapping on accept button", ('Accept',)),
    ('Click on chat button to start text chat', ('Chat',)),
    ('Enter text in input field to send opponent', FIELD),
    ('Now Press the send button', ('Send',), FIELD),
    ('Well done!', ("Let's play",)),
]


def a_new_guest_learns_the_game(desk):
    learn_in(desk, ENGLISH)


def a_new_guest_learns_the_game_in_arabic(desk):
    learn_in(desk, ARABIC)


def learn_in(desk, language):
    game = desk.open('pupil')
    choose_language(game, language)
    game.tap_until('Play as guest', 'Collect')
    game.tap_until('Collect', 'Show me')
    game.tap_until('Show me', ROLL)
    follow_lessons(game, game.say)
    game.wait('Your first game')


def follow_lessons(game, say):
    for sentence, *keys in STEPS:
        game.wait(say(sentence), seconds=PATIENCE)
        _obey(game, say(sentence), [say(*key) for key in keys], say('Skip'))


def _obey(game, sentence, keys, skip):
    """Taps for as long as the sentence stands, so a click that missed is made again."""
    end, before = time.monotonic() + PATIENCE, None
    while True:
        things = game.things()
        assert time.monotonic() < end, f'The lesson does not go on. On the screen: {[thing.name for thing in things]}'

        # The screen is read piece by piece while it changes: only what is read twice alike is believed.
        if things and things == before:
            if not find(things, sentence):
                return
            others = [thing.name for thing in things if thing.can_tap and not thing.name.startswith((skip, *keys))]
            assert not others, f'{others} can be tapped at "{sentence}"'
            if key := next(filter(None, (find(things, name, to_tap=True) for name in keys)), None):
                game.click(key)
                things = None
        before = things
        time.sleep(.2)
