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

    end(server)
    with Passage('127.0.0.1', leads_to=server.address) as proxy:
        name = f'http://localhost:{urlsplit(proxy.address).port}'
        server = desk.serve('host', urlsplit(server.address).netloc, env=dict(os.environ, ZOZI_ADDRESS=name))
        friend = desk.open('friend', '--server', name)
        decline_until(friend, 'Team Up')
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
