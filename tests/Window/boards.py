"""Games at the board, through kills and a change of the server."""
import signal
import socket
from urllib.parse import urlsplit

from desk import find
from playing import PAWNS, ROLL, decline_until, go, leave, meet_by_code, play, sign_in, start_game


def a_guest_plays_is_killed_and_plays_on(desk):
    game = play_kill_and_return(desk)
    leave(game)
    decline_until(game, 'Team Up', 'Start')


def a_guest_plays_is_killed_and_plays_to_the_end(desk):
    game = play_kill_and_return(desk)
    play(game, until=lambda things, _: find(things, 'Play again'), seconds=1800)
    game.tap('Home')
    decline_until(game, 'Team Up', 'Start')


def play_kill_and_return(desk):
    game = desk.open('alone')
    sign_in(game)
    start_game(game, '2 Players', 'Quick')
    play(game, until=lambda things, rolls: rolls >= 2 and find(things, ROLL, to_tap=True), seconds=90)
    pawns = pawns_of(game)
    game.kill()

    game = desk.open('alone')
    game.wait(ROLL, to_tap=True)
    assert pawns_of(game) == pawns, f'{pawns} came back as {pawns_of(game)}'
    return game


def two_meet_by_code_and_the_second_takes_the_server_over(desk):
    first = desk.open('together')
    sign_in(first)
    second = desk.open('together', player=2)
    sign_in(second)
    # A quick game can be over after a few lucky turns.
    meet_by_code(first, second, 'Classic')
    at_start = pawns_of(first)

    def agree_after(count):
        return lambda things, rolls: rolls >= count and find(things, ROLL, to_tap=True) and at_start != pawns_of(first) == pawns_of(second)

    play(second, beside=first, until=agree_after(3), seconds=240)
    first.kill()
    play(second, until=lambda _, rolls: rolls >= 4, seconds=240)

    # Now the first one is the guest of the other's server.
    first = desk.open('together')
    first.wait('Leave the game', seconds=60)
    play(second, beside=first, until=agree_after(1), seconds=240)
    leave(first)
    decline_until(first, 'Team Up')
    second.wait('You Won')


def a_player_follows_the_server_to_another_port_and_then_takes_it_over(desk):
    first = desk.serve('moving')
    game = desk.open('moving')
    sign_in(game)

    # The game is held, so that it is not the quickest to take over.
    game.process.send_signal(signal.SIGSTOP)
    end(first)
    second = desk.serve('moving')
    game.process.send_signal(signal.SIGCONT)
    go(game, '2 Players', 'Start')
    go(game, 'Start', 'Leave the game')

    game.process.send_signal(signal.SIGSTOP)
    end(second)
    with socket.create_server(('127.0.0.1', urlsplit(second.address).port)):
        game.process.send_signal(signal.SIGCONT)
        play(game, until=lambda _, rolls: rolls >= 3, seconds=120)


def end(server):
    server.process.terminate()
    server.process.wait(timeout=20)


def pawns_of(game):
    return sorted(thing.name for thing in game.things() if thing.name.startswith(PAWNS))
