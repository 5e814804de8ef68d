"""Plays the real program through its window. Usage: play_through.py PROGRAM [--whole-game] [BEGINNING...]"""
import os
import signal
import socket
import subprocess
import sys
import traceback
from urllib.parse import urlsplit

from calling import a_voice_is_heard_in_a_call_unless_either_side_mutes_it
from company import two_become_buddies_write_and_meet_by_challenge_and_by_link
from clubbing import allow_microphone, enter_room, lose_seat_to, take_seat, wait_for_tone, with_disk_sound
from desk import Desk, find
from lessons import LANGUAGES, follow_lessons
from playing import PAWNS, ROLL, decline_until, leave, meet_by_code, play, sign_in, start_game
from words import words_in

PLAYS_TO_THE_END = '--whole-game' in sys.argv


def a_guest_plays_is_killed_and_plays_on(desk):
    game = desk.open('alone')
    sign_in(game)
    start_game(game, '2 Players', 'Quick')
    play(game, until=lambda things, rolls: rolls >= 2 and find(things, ROLL), seconds=90)
    pawns = pawns_of(game)
    game.kill()

    game = desk.open('alone')
    game.wait(ROLL, to_tap=True)
    assert pawns_of(game) == pawns, f'{pawns} came back as {pawns_of(game)}'
    if PLAYS_TO_THE_END:
        play(game, until=lambda things, _: find(things, 'Play again'), seconds=1800)
        game.tap('Home')
    else:
        leave(game)
    decline_until(game, 'Team Up', 'Start')
    game.kill()


def a_new_guest_learns_the_game_in_each_language(desk):
    for language in LANGUAGES:
        say = words_in(language)
        game = desk.open(f'pupil-{LANGUAGES.index(language)}')
        game.tap_until('Language', 'Confirm')
        game.tap(language)
        game.tap_until('Confirm', say('Play as guest'))
        game.tap_until(say('Play as guest'), say('No thanks'))
        game.tap_until(say('No thanks'), say('Show me'))
        game.tap_until(say('Show me'), say(ROLL))
        follow_lessons(game, say)
        game.wait(say('Your first game'))
        game.kill()


def two_meet_by_code_and_the_second_takes_the_server_over(desk):
    first = desk.open('together')
    sign_in(first)
    second = desk.open('together', player=2)
    sign_in(second)
    meet_by_code(first, second, 'Quick')

    def agree_after(count):
        return lambda things, rolls: rolls >= count and find(things, ROLL) and pawns_of(first) == pawns_of(second)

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


def a_voice_is_heard_in_a_club_only_from_a_seat_and_unmuted(desk):
    hertz = 1500  # Above all that residents hum.
    environment, played = with_disk_sound(desk, 'listener')
    listener = desk.open('club', env=environment)
    sign_in(listener)
    enter_room(listener, 'Tea and Sixes')
    allow_microphone(listener)
    speaker = desk.open('club', player=2, env=with_disk_sound(desk, 'speaker', hertz)[0])
    sign_in(speaker)
    enter_room(speaker, 'Tea and Sixes')
    wait_for_tone(played, hertz, is_heard=False, seconds=0)
    allow_microphone(speaker)
    lose_seat_to(speaker, listener)
    wait_for_tone(played, hertz, is_heard=False, seconds=0)

    take_seat(speaker)
    wait_for_tone(played, hertz, is_heard=True)
    speaker.tap_until('Mute my microphone', 'Unmute my microphone')
    wait_for_tone(played, hertz, is_heard=False)
    speaker.tap_until('Unmute my microphone', 'Mute my microphone')
    wait_for_tone(played, hertz, is_heard=True)
    speaker.tap_until('Seat of Guest', 'Stay')
    speaker.tap('Leave')
    wait_for_tone(played, hertz, is_heard=False)
    speaker.kill()
    listener.kill()


def what_is_wrong_with_a_start_is_said_in_one_sentence(desk):
    with socket.create_server(('127.0.0.1', 0)) as taken:
        for words, display, sentence in [
            (['--colour'], True, 'does not know "--colour"'),
            (['--player', 'two'], True, 'needs a number'),
            (['--server', 'ftp://example'], True, 'needs an address'),
            (['--serve', str(taken.getsockname()[1])], True, 'another program uses that port'),
            ([], False, "can't open a window"),
        ]:
            environment = {key: value for key, value in os.environ.items() if display or key != 'DISPLAY'}
            command = [desk.program, '--data', os.path.join(desk.folder, 'wrong'), *words]
            ended = subprocess.run(command, env=environment, capture_output=True, text=True, timeout=30)
            assert ended.returncode != 0 and sentence in ended.stderr and ended.stderr.count('\n') == 1, (words, ended)


def the_server_alone_is_joined_and_ends_on_quit(desk):
    server = desk.start([desk.program, '--data', os.path.join(desk.folder, 'lone'), '--serve', '0'],
                        stdin=subprocess.PIPE, stdout=subprocess.PIPE)
    sign_in(desk.open('visitor', '--server', server.stdout.readline().strip()))
    server.communicate('quit\n', timeout=20)
    assert server.returncode == 0


def a_player_follows_the_server_to_another_port_and_then_takes_it_over(desk):
    def serve():
        server = desk.start([desk.program, '--data', os.path.join(desk.folder, 'moving'), '--serve', '0'], stdout=subprocess.PIPE)
        return server, urlsplit(server.stdout.readline().strip()).port

    first, _ = serve()
    game = desk.open('moving')
    sign_in(game)

    # The game is held, so that it is not the quickest to take over.
    game.process.send_signal(signal.SIGSTOP)
    end(first)
    second, port = serve()
    game.process.send_signal(signal.SIGCONT)
    game.tap_until('2 Players', 'Start')
    game.tap_until('Start', 'Leave the game')

    game.process.send_signal(signal.SIGSTOP)
    end(second)
    with socket.create_server(('127.0.0.1', port)):
        game.process.send_signal(signal.SIGCONT)
        play(game, until=lambda _, rolls: rolls >= 3, seconds=120)


def end(process):
    process.terminate()
    process.wait(timeout=20)


def pawns_of(game):
    return sorted(thing.name for thing in game.things() if thing.name.startswith(PAWNS))


def passes(test, desk):
    desk.games.clear()
    try:
        test(desk)
        faults = ('A step failed', 'server failed')
        assert not any(fault in game.log() for game in desk.games for fault in faults), 'The game logged a fault.'
        return True
    except Exception:
        print(f'{test.__name__} failed', traceback.format_exc(), *(game.log() for game in desk.games), sep='\n')
        return False
    finally:
        for game in desk.games:
            game.kill()


TESTS = [
    what_is_wrong_with_a_start_is_said_in_one_sentence,
    a_guest_plays_is_killed_and_plays_on,
    the_server_alone_is_joined_and_ends_on_quit,
]
if PLAYS_TO_THE_END:
    TESTS += [a_voice_is_heard_in_a_club_only_from_a_seat_and_unmuted, a_voice_is_heard_in_a_call_unless_either_side_mutes_it]
    TESTS += [a_new_guest_learns_the_game_in_each_language, two_meet_by_code_and_the_second_takes_the_server_over,
              a_player_follows_the_server_to_another_port_and_then_takes_it_over,
              two_become_buddies_write_and_meet_by_challenge_and_by_link]

# Further words choose the tests whose names begin so.
if beginnings := tuple(word for word in sys.argv[2:] if not word.startswith('--')):
    TESTS = [test for test in TESTS if test.__name__.startswith(beginnings)]

with Desk(sys.argv[1]) as the_desk:
    failed = sum(not passes(test, the_desk) for test in TESTS)
print(f'Window  Total: {len(TESTS)}, Errors: 0, Failed: {failed}, Skipped: 0')
sys.exit(failed)
