"""Rankings, league and season, over the end of a week."""
import time

from playing import decline_until, decline_until_true, go, go_home, restart, sign_in
from purse import collect, expect_purse_of_server
from screens import open_season

MORE_THAN_ANY_RESIDENT = 3000
SECONDS_AT_THE_LISTS = 300
SECONDS_A_DAY = 24 * 60 * 60


def the_best_of_a_week_leads_the_lists_and_collects_the_prizes(desk):
    server = desk.serve('ranks')
    server.do('event worldcup')
    game = desk.open('ranks')
    sign_in(game)
    name = server.player()
    open_season(game)
    go_home(game)
    keep_clear_of_midnight()
    server.do(f'win {name} {MORE_THAN_ANY_RESIDENT} xp')

    # The lists are asked for when the lobby opens.
    game = restart(desk, game, 'ranks')
    open_season(game)
    game.wait(f'1. {name}')
    go_home(game)
    go(game, 'Rankings', 'League of Legends')
    go(game, 'Global Expert', f'1. {name}')
    report_the_second(game, server)

    server.do('date 7')
    game = restart(desk, game, 'ranks')
    collect_prizes(game, {'Global Expert', 'Ramadan Ranks Daily Reward'})
    expect_purse_of_server(game, server)
    go(game, 'League', 'Back')
    game.wait(name.upper())


def keep_clear_of_midnight():
    """UTC, when the lists begin anew and the prizes come by themselves. They must not do so before the play moves the date."""
    left = SECONDS_A_DAY - time.time() % SECONDS_A_DAY
    if left < SECONDS_AT_THE_LISTS:
        time.sleep(left + 1)


def collect_prizes(game, titles):
    """In whatever order their popups come."""
    while titles:
        decline_until(game, *titles, to_tap=False)
        titles.remove(game.wait(*titles).name)
        collect(game, 'Collect')


def report_the_second(game, server):
    second = game.wait('2. ').name.split('. ')[1].rpartition(' ')[0]
    game.tap_until('2. ', 'Report')
    game.tap_until('Report', 'Abuse')
    game.tap('Abuse')
    game.tap_until('Submit', 'Games played')
    decline_until_true(game, lambda _: f'reports {second}' in server.ask('reported'), 'The server has no report')
