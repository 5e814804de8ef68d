"""A server that gets another address keeps its players, and nobody who stands between learns their token."""
import os
import socket
import threading
from contextlib import suppress
from urllib.parse import urlsplit

from boards import end
from company import start_again
from playing import decline_until, sign_in
from visiting import HOST_ADDRESS

STRANGER_ADDRESS = '127.0.0.3'


def a_friend_has_the_same_coins_wherever_the_server_moves(desk):
    server = desk.serve('host', HOST_ADDRESS, '0')
    friend = desk.open('friend', '--server', server.address)
    sign_in(friend)
    server.do(f'win {server.player()} 1234 coins')
    account = server.ask('players')

    # The window of yesterday is still open, and follows.
    end(server)
    server = desk.serve('host', HOST_ADDRESS, '0')
    assert start_again(desk, 'friend', '--server', server.address).returncode == 0
    decline_until(friend, 'Team Up')
    assert server.ask('players') == account
    friend.kill()

    # The name holds also when the server is started without it.
    place = urlsplit(server.address).netloc
    with Passage('127.0.0.1', leads_to=server.address) as proxy:
        name = f'http://localhost:{urlsplit(proxy.address).port}'
        for environment in (dict(os.environ, ZOZI_ADDRESS=name), None):
            end(server)
            server = desk.serve('host', place, env=environment)
            friend = desk.open('friend', '--server', name)
            decline_until(friend, 'Team Up')
            assert server.ask('players') == account
            friend.kill()


def a_host_keeps_the_account_when_the_server_moves_to_another_computer(desk):
    server = desk.serve('host')
    host = desk.open('host')
    sign_in(host)
    account = server.ask('players')
    host.kill()
    end(server)
    os.mkdir(os.path.join(desk.folder, 'other'))
    os.rename(os.path.join(desk.folder, 'host', 'server'), os.path.join(desk.folder, 'other', 'server'))

    # The old computer begins a server of its own, where nobody is known.
    host = desk.open('host')
    host.wait('Welcome gift')
    host.kill()

    server = desk.serve('other', HOST_ADDRESS, '0')
    host = desk.open('host', '--server', server.address)
    decline_until(host, 'Team Up')
    assert server.ask('players') == account


def a_server_that_passes_on_what_it_hears_gets_no_token(desk):
    server = desk.serve('host', HOST_ADDRESS, '0')
    friend = desk.open('friend', '--server', server.address)
    sign_in(friend)
    friend.kill()

    with Passage(STRANGER_ADDRESS, leads_to=server.address) as stranger:
        friend = desk.open('friend', '--server', stranger.address)
        friend.wait('Play as guest', to_tap=True)
        friend.kill()
        expect_no_secret(stranger)

    end(server)
    with Passage(*urlsplit(server.address).netloc.split(':')) as stranger:
        stranger.leads_to = desk.serve('host', HOST_ADDRESS, '0').address
        friend = desk.open('friend', '--server', server.address)
        friend.wait('Another server answers')
        expect_no_secret(stranger)


def expect_no_secret(stranger):
    """Both the token and the request for one are named so."""
    assert b'/recognise' in stranger.heard and b'oken' not in stranger.heard, stranger.heard


class Passage:
    """Passes on to a server whatever it is told, and keeps a copy."""

    def __init__(self, address, port=0, leads_to=None):
        self._door = socket.create_server((address, int(port)))
        self.address = 'http://%s:%d/' % self._door.getsockname()
        self.leads_to = leads_to
        self.heard = b''

    def __enter__(self):
        threading.Thread(target=self._serve, daemon=True).start()
        return self

    def __exit__(self, *_):
        self._door.close()

    def _serve(self):
        with suppress(OSError):  # The door is closed.
            while True:
                guest = self._door.accept()[0]
                host = socket.create_connection(urlsplit(self.leads_to).netloc.split(':'))
                threading.Thread(target=self._pass_on, args=(guest, host, True), daemon=True).start()
                threading.Thread(target=self._pass_on, args=(host, guest, False), daemon=True).start()

    def _pass_on(self, source, target, listens):
        with source, target, suppress(OSError):
            while data := source.recv(65536):
                if listens:
                    self.heard += data
                target.sendall(data)
