"""A walk through all screens outside a game. It buys and collects nothing, so it can be made again and again."""
from collections import namedtuple

from playing import decline_until, go, go_home, sign_in

# The key that leads there, and a name that stands on the screen once it is up. A step without a screen only leads on.
Step = namedtuple('Step', 'screen key sign')

IN_THE_ROOM = 'Seat of {0}'
LEAGUE_IS_LOCKED = '{0}League unlocks at level 4!'

# Each begins at home.
WALKS = [
    [Step('set-up', '2 Players', 'Raise the bet')],
    [Step('dice shop', 'Dice', '{0}, selected'), Step('dice preview', '{0}, locked', 'Next')],
    [
        Step('rewards', 'Rewards', 'Level rewards'),
        Step('level rewards', 'Level rewards', 'Back'),
        Step(None, 'Back', 'Daily videos'),
        Step('daily videos', 'Daily videos', 'Back'),
        Step(None, 'Back', 'Level rewards'),
        Step('invite and earn', 'Invite and earn', 'Copy'),
    ],
    [
        Step('store: gems', 'Buy gems', '{0} Gems'),
        Step('store: coins', 'Coins', '{0} Coins'),
        Step('store: boosters', 'Boosters', 'An XP booster doubles the XP that you earn.'),
        Step('store: video', 'Video', 'With video credits you see and hear the others at the table.'),
        Step('store: membership', 'VIP', 'Restore'),
    ],
    [Step('profile', 'My profile, level {0}', 'Change picture'), Step('flags', 'Change flag: {0}', 'Confirm')],
    [Step('settings', 'Settings', 'Sound effects')],
    [
        Step(None, 'Social', 'Game buddies'),
        Step('friends', 'Friends', 'Invite and earn'),
        Step('messages', 'Messages', 'System'),
        Step('game buddies', 'Game buddies', 'Invite and earn'),
        Step(None, 'Messages', 'System'),
        Step('conversation', 'System', 'Delete the messages'),
    ],
    [
        Step('rankings', 'Rankings', 'League of Legends'),
        Step('a ranking', 'Global Expert', '1. '),
        Step(None, 'Back', 'Billionaire'),
        Step('legends', 'League of Legends', '1. '),
    ],
    [Step('vip rooms', 'VIP rooms', 'Take a seat in room {0}')],
    [Step('cash dashboard', 'Points', 'FAQ')],
    [
        Step('clubs', 'Clubs', 'Hot'),
        Step('hot clubs', 'Hot', '1. '),
        Step('my clubs', 'My clubs', 'Recent'),
        Step(None, 'Explore', 'Random join'),
        Step('club room', 'Tea and Sixes', IN_THE_ROOM),
        Step('club store', 'Club store', 'Themes'),
        Step(None, 'Back', IN_THE_ROOM),
        Step('club profile', 'Club profile', 'Mic seats'),
        Step(None, 'Back', IN_THE_ROOM),
        Step('club ranking', 'Top contributors', '24 hours'),
        Step(None, 'Back', IN_THE_ROOM),
        Step('club gifts', 'Gifts', 'How many'),
    ],
]


def every_screen_opens_and_leads_home_again(desk):
    game = desk.open('walk')
    sign_in(game)
    walk_all_screens(game)


def walk_all_screens(game, visit=lambda screen: None):
    """Calls `visit` with the name of each screen once it is up; it may still be sliding in. Ends at home."""
    go_home(game)
    visit('home')
    for walk in WALKS:
        for step in walk:
            go(game, step.key, step.sign)
            if step.screen:
                visit(step.screen)
        go_home(game)
    _visit_season(game, visit)
    _visit_league(game, visit)


def open_season(game):
    """Some kinds of season first ask for a team. India plays in all of them."""
    go(game, 'Rewards', 'Level rewards')
    go(game, 'Season', 'Back')
    game.wait('Select your Team', 'Rules')
    if game.sees('Select your Team'):
        game.tap('India')
        game.tap_until('Confirm', 'Rules')


def _visit_season(game, visit):
    open_season(game)
    visit('season')
    go_home(game)


def _visit_league(game, visit):
    """A player below level 4 has none."""
    decline_until(game, 'Team Up')
    if not game.sees(LEAGUE_IS_LOCKED):
        go(game, 'League', 'Back')
        visit('league')
        go_home(game)
