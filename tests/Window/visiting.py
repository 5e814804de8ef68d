"""Friends on two machines: each has a data folder of its own, and the host's server has the second address of this machine."""
from urllib.parse import urlsplit
from urllib.request import urlopen

from boards import end, pawns_of
from company import start_again
from desk import find
from playing import ROLL, decline_until, go, leave, meet_by_code, play, sign_in

HOST_ADDRESS = '127.0.0.2'


def a_friend_who_has_never_played_follows_the_printed_command_to_the_hosts_board(desk):
    server = desk.serve('host', HOST_ADDRESS, '0')
    host = desk.open('host')
    sign_in(host)
    link = share_board(host)

    friend = desk.open('friend', *words_behind(link), player=2)
    friend.wait(f'This invitation is from {HOST_ADDRESS}:')
    friend.tap('Play')
    decline_until(friend, 'Copy the code')
    assert server.ask('players').count('Guest') == 2

    # The window that is there already takes the next invitation.
    leave(friend)
    decline_until(friend, 'Team Up')
    assert start_again(desk, 'friend', '--player', '2', *words_behind(link)).returncode == 0
    decline_until(friend, 'Copy the code')


def a_server_that_is_started_again_takes_its_running_game_back_from_the_hosts_window(desk):
    server = desk.serve('host', f'{HOST_ADDRESS}:0')
    host = desk.open('host')
    sign_in(host)
    friend = desk.open('friend', '--server', server.address, player=2)
    sign_in(friend)
    meet_by_code(host, friend, 'Classic')

    end(server)
    # The host's window runs the game alone now, where no friend can reach it.
    host.wait('The server for friends on other computers has ended')
    play(host, until=lambda _, rolls: rolls >= 2, seconds=120)
    server = desk.serve('host', urlsplit(server.address).netloc)
    play(friend, beside=host, until=lambda things, rolls: rolls >= 3 and find(things, ROLL, to_tap=True) and pawns_of(host) == pawns_of(friend), seconds=240)
    assert server.ask('players').count('Guest') == 2


def words_behind(link):
    """What the page behind a link tells a friend to type after ./play."""
    page = urlopen(link, timeout=10).read().decode()
    return next(line for line in page.splitlines() if line.startswith('./play ')).split()[1:]


def share_board(host):
    go(host, 'Private', 'Join with a code')
    host.tap('Start')
    decline_until(host, 'Share')
    host.tap_until('Share', 'http')
    link = host.wait('http').name
    host.tap('Done')
    return link
