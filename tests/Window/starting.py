"""The ways to start the program."""
import fcntl
import os
import re
import resource
import signal
import socket
import subprocess
import time

from playing import sign_in


def what_is_wrong_with_a_start_is_said_in_one_sentence(desk):
    with socket.create_server(('127.0.0.1', 0)) as taken:
        for words, display, sentence in [
            (['--colour'], True, 'does not know "--colour"'),
            (['--player', 'two'], True, 'needs a number'),
            (['--server', 'ftp://example'], True, 'needs an address'),
            (['--serve', str(taken.getsockname()[1])], True, 'another program uses that port'),
            (['--serve', '127.0.0.1:99999'], True, 'does not know "127.0.0.1:99999"'),
            (['--serve', '[::1]:99999'], True, 'does not know "[::1]:99999"'),
            (['http://127.0.0.1:4580/'], True, '--server http://127.0.0.1:4580/ joins it'),
            ([], False, "can't open a window"),
        ]:
            environment = {key: value for key, value in os.environ.items() if display or key != 'DISPLAY'}
            command = [desk.program, '--data', os.path.join(desk.folder, 'wrong'), *words]
            ended = subprocess.run(command, env=environment, capture_output=True, text=True, timeout=30)
            assert ended.returncode != 0 and sentence in ended.stderr and ended.stderr.count('\n') == 1, (words, ended)
    assert not os.path.exists(mark_of_server(desk, 'wrong')), 'The server beside the game was cut off.'


def the_list_of_scenes_opens_one(desk):
    scenes = desk.show(['artifacts/bin/Scenes/release/Scenes'])
    scenes.fill_in('Find a scene', 'home')
    scenes.tap('home')
    scenes.wait('2 Players')


def a_second_server_says_at_once_what_it_waits_for(desk):
    desk.serve('served')
    command = [desk.program, '--data', os.path.join(desk.folder, 'served'), '--serve', '0']
    second = desk.start(command, stderr=subprocess.PIPE)
    assert second.stderr.readline().startswith('Waiting for the server that runs here already.')
    assert second.poll() is None
    assert 'end that one first' in second.stderr.read() and second.wait() != 0


def the_server_takes_all_connections_that_the_system_grants(desk):
    _, most = resource.getrlimit(resource.RLIMIT_NOFILE)
    server = desk.serve('few', preexec_fn=lambda: resource.setrlimit(resource.RLIMIT_NOFILE, (300, most)))
    room = int(re.search(r'room for (\d+) players', server.greeting)[1])
    assert room >= min(most, 20000) / 10, server.greeting


def the_server_alone_is_joined_and_ends_on_quit(desk):
    # A Swedish minus is no minus to a database.
    server = desk.serve('lone', env=dict(os.environ, LC_ALL='sv_SE.UTF-8'))
    sign_in(desk.open('visitor', '--server', server.address))
    server.process.communicate('quit\n', timeout=20)
    assert server.process.returncode == 0


def the_server_alone_ends_in_order_when_its_terminal_is_closed(desk):
    server = desk.serve('closed')
    server.process.send_signal(signal.SIGHUP)
    assert server.process.wait(timeout=20) == 0


def a_logout_ends_the_game_and_the_server_beside_it_in_order(desk):
    game = desk.open('leaving')
    game.wait('Play as guest')
    mark = mark_of_server(desk, 'leaving')
    assert os.path.exists(mark)
    game.process.terminate()
    assert game.process.wait(timeout=20) == 0
    assert not os.path.exists(mark), 'The server was cut off.'


def a_start_while_the_last_window_is_closing_opens_the_game(desk):
    for pause in (0, .05, .1, .2):
        closing = desk.open('again')
        closing.wait('Play as guest')
        closing.process.terminate()
        time.sleep(pause)
        desk.open('again').wait('Play as guest')
        desk.games[-1].process.kill()


def a_start_whose_address_the_open_window_follows_opens_no_second_one(desk):
    folder = os.path.join(desk.folder, 'followed', 'player-1')
    os.makedirs(folder)

    # The window closes to open again for the other server, and leaves its folder for that moment.
    with open(os.path.join(folder, 'lock'), 'w') as window:
        fcntl.flock(window, fcntl.LOCK_EX)
        second = desk.start([desk.program, '--data', os.path.dirname(folder)])
        note = os.path.join(folder, 'second-start')
        while not os.path.exists(note):
            time.sleep(.01)
        os.remove(note)
    assert second.wait(timeout=10) == 0


def a_server_that_could_save_nothing_says_so_to_its_operator_and_ends_with_a_failure(desk):
    no_folder = os.path.join(desk.folder, 'file')
    open(no_folder, 'w').close()
    ended = subprocess.run([desk.program, '--data', no_folder, '--serve', '0'], input='quit\n', capture_output=True, text=True, timeout=60)
    assert ended.returncode != 0 and 'is lost' in ended.stderr and 'you can play' not in ended.stderr, ended


def mark_of_server(desk, data):
    """It lies there until the server has ended in order."""
    return os.path.join(desk.folder, data, 'server', 'server.db.open')
