"""The figures of the chat: a message from window to window, and the opening of a long list and a full conversation."""
import os
import sqlite3
import statistics
import time

from company import become_buddies, open_talk, reach_home, write

THREADS = 200
MESSAGES = 99
TRIES = 5


def measure_chat(desk):
    for game in become_buddies(desk, 'chat'):
        game.kill()
    first = Timed(desk, player=1)
    open_talk(first.game)
    second = Timed(desk, player=2)
    open_talk(second.game)
    delays = []
    for number in range(TRIES):
        write(first.game, f'Message {number}')
        time.sleep(1)
        delays.append(second.last('talk') - first.last('entered'))
    yield 'message from window to window, ms', statistics.median(delays), 150
    second.game.kill()
    first.game.kill()

    fill_store(os.path.join(desk.folder, 'chat', 'player-1', 'chat.db'))
    reader = Timed(desk, player=1)
    reach_home(reader.game)
    yield f'social tab with {THREADS} threads, first opening, ms', reader.tap('Social', drawn='tab'), 100
    yield 'conversation at its cap, first opening, ms', reader.tap('Guest', drawn='talk'), 100
    reader.game.kill()


class Timed:
    """A game that writes its moments into a file."""

    def __init__(self, desk, player):
        self._path = os.path.join(desk.folder, f'moments-{len(desk.games)}')
        with open(self._path, 'w') as moments:
            self.game = desk.open('chat', '--timings', player=player, stdout=moments)

    def last(self, moment):
        with open(self._path) as moments:
            return [int(line.split()[1]) for line in moments if line.startswith(moment + ' ')][-1]

    def tap(self, name, drawn):
        self.game.tap(name)
        time.sleep(2)
        return self.last(drawn) - self.last('clicked')


def fill_store(path):
    """The buddy's room stays on top."""
    with sqlite3.connect(path) as store:
        store.executemany(
            'INSERT INTO rooms (serverRoomId, roomName, slug, updatedAt, lastMessage, image, place) VALUES (?, ?, ?, 1, ?, ?, 0)',
            [(f'room{number}', f'Player {number}', f'a_b{number}', 'Good game!', '') for number in range(THREADS - 1)])
        last, = store.execute('SELECT max(id) FROM messages').fetchone()
        for _ in range(MESSAGES - TRIES - 1):
            store.execute("""
                INSERT INTO messages SELECT NULL, creator, room, message, type, status, readAt, createdAt, updatedAt, userId,
                    serverRoomId, creatorId, emoji, '', 0 FROM messages WHERE id = ?""", (last,))
    close_in_order(store, path)


def close_in_order(store, path):
    """Its log goes with the last connection. Without this the killed program would miss that, and get its rooms anew from the server."""
    store.close()
    if os.path.exists(f'{path}.open'):
        os.remove(f'{path}.open')
