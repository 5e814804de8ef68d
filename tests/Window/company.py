"""Two windows that become game buddies, write to each other, and meet by challenge and by link."""
import subprocess
import time

from playing import decline_until, sign_in

SECONDS_OF_POPUP = 2


def two_become_buddies_write_and_meet_by_challenge_and_by_link(desk):
    first, second = become_buddies(desk, 'buddies')
    open_talk(first)
    write(first, 'Shall we')
    open_talk(second)
    second.wait('Shall we')
    write(second, 'Gladly')
    first.wait('Gladly')

    first.tap_until('Challenge', 'Start')
    first.tap('Start')
    second.tap('Accept')
    second.wait('Copy the code')
    assert start_again(desk, 'buddies').returncode == 0


def become_buddies(desk, data):
    """The second is given the link of the first one's board while its window is open. Both end at home."""
    first = desk.open(data)
    sign_in(first)
    second = desk.open(data, player=2)
    sign_in(second)
    first.tap_until('Private', 'Join with a code')
    first.tap('Start')
    first.tap_until('Share', 'http')
    link = first.wait('http').name
    first.tap('Done')
    assert start_again(desk, data, '--player', '2', link).returncode == 0
    second.wait('Copy the code')

    host = next(thing.name for thing in second.things() if thing.can_tap and thing.name.startswith('Guest'))
    second.tap('Start')
    second.tap_until(host, 'Add game buddy')
    second.tap('Add game buddy')
    first.tap('Accept')
    second.tap('Close')
    second.tap_until('Leave the game', 'Stay')
    second.tap('Leave')
    decline_until(first, 'Home')
    first.tap('Home')
    for game in (first, second):
        decline_until(game, 'Social')
    return first, second


def start_again(desk, data, *words):
    return subprocess.run([desk.program, '--data', f'{desk.folder}/{data}', *words], capture_output=True, timeout=30)


def reach_home(game):
    """A popup may come a moment after the page."""
    for _ in range(2):
        decline_until(game, 'Social')
        time.sleep(SECONDS_OF_POPUP)
    decline_until(game, 'Social')


def open_talk(game):
    reach_home(game)
    game.tap_until('Social', 'System')
    game.tap_until('Guest', 'Send')


def write(game, text):
    game.type(text)
    game.press('Return')
