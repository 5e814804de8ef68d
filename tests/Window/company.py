"""Two windows that become game buddies, write to each other, and meet by challenge and by link; and a friend's referral."""
import subprocess
import time

from playing import decline_until, go, go_home, leave, meet_by_code, pass_welcome, sign_in, watch_ad
from purse import Purse, amounts, collect, expect_gain, expect_purse_of_server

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
    decline_until(first, 'Copy the code')
    second.tap('Accept')
    second.wait('Copy the code')
    assert start_again(desk, 'buddies').returncode == 0


def a_friend_comes_by_a_link_wins_and_spins_and_both_are_rewarded(desk):
    server = desk.serve('referral')
    server.do('ads end variantB')
    inviter = desk.open('referral')
    sign_in(inviter)
    go(inviter, 'Rewards', 'Level rewards')
    link = go(inviter, 'Invite and earn', 'http').name
    go_home(inviter)

    friend = desk.open('referral', link, player=2)
    friend.tap_until('Play as guest', 'Collect')
    decline_until(friend, 'A gift for you', to_tap=False)
    collect(friend, 'Collect')
    pass_welcome(friend)
    meet_by_code(inviter, friend, 'Quick')
    leave(inviter)

    spin_the_wheel(friend, server)
    decline_until(inviter, 'Your reward is ready', to_tap=False)
    inviter.tap_until('Collect', 'Next Invite')
    inviter.tap_until('Collect', 'Reward added')
    coins, gems, reward = amounts(inviter.things_at_rest())
    go_home(inviter)
    expect_gain(inviter, Purse(coins, gems), [reward])


def spin_the_wheel(game, server):
    watch_ad(game, 'Spin')
    game.wait('Your rewards')
    game.wait('Claim', to_tap=True)
    coins, gems, *prizes = amounts(game.things_at_rest())
    game.tap_until('Claim', 'Play again')
    game.tap('Home')

    # The first game of an invited friend brings another gift.
    decline_until(game, 'A gift for you', to_tap=False)
    expect_gain(game, Purse(coins, gems), prizes)
    collect(game, 'Collect')
    expect_purse_of_server(game, server)


def become_buddies(desk, data):
    """The second is given the link of the first one's board while its window is open. Both end at home."""
    first = desk.open(data)
    sign_in(first)
    second = desk.open(data, player=2)
    sign_in(second)
    go(first, 'Private', 'Join with a code')
    first.tap('Start')
    decline_until(first, 'Share')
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
    go(game, 'Social', 'System')
    go(game, 'Guest', 'Send')


def write(game, text):
    game.type(text)
    game.press('Return')
