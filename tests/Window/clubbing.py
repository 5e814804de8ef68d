"""Real windows in a club room. Their sound goes to files, and their microphones hear one."""
import array
import math
import os
import signal
import statistics
import time

from person import create_a_person, open_by_key
from playing import go, sign_in

MICROPHONE_RATE = 44100
SPEAKER_RATE = 48000
SECONDS_OF_TONE = 120
SECONDS_LISTENED = 1
SECONDS_TO_FOLLOW = 30
BLOCK = 960
SAMPLE_BYTES = 8
AUDIBLE = .03
MUTES_BEFORE_THE_WISH = 8
SECONDS_ASLEEP = 7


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
    leave_seat(listener)

    take_seat(speaker)
    wait_for_tone(played, hertz, is_heard=True)
    speaker.tap_until('Mute my microphone', 'Unmute my microphone')
    wait_for_tone(played, hertz, is_heard=False)
    speaker.tap_until('Unmute my microphone', 'Mute my microphone')
    wait_for_tone(played, hertz, is_heard=True)
    speaker.tap_until('Seat of Guest', 'Stay')
    speaker.tap('Leave')
    wait_for_tone(played, hertz, is_heard=False)


def a_seat_is_silent_after_a_sleep_and_when_the_account_is_opened_elsewhere(desk):
    hertz = 1500
    environment, played = with_disk_sound(desk, 'listener')
    listener = desk.open('club', env=environment)
    sign_in(listener)
    enter_room(listener, 'Tea and Sixes')
    speaker = desk.open('club', player=2, env=with_disk_sound(desk, 'speaker', hertz)[0])
    sign_in(speaker)
    key = create_a_person(speaker)
    enter_room(speaker, 'Tea and Sixes')
    take_first_seat(speaker)
    wait_for_tone(played, hertz, is_heard=True)

    speaker.process.send_signal(signal.SIGSTOP)
    time.sleep(SECONDS_ASLEEP)
    speaker.process.send_signal(signal.SIGCONT)
    speaker.wait('Unmute my microphone')
    wait_for_tone(played, hertz, is_heard=False)
    speaker.tap_until('Unmute my microphone', 'Mute my microphone')
    wait_for_tone(played, hertz, is_heard=True)

    open_by_key(desk.open('club', player=3), key)
    speaker.wait('Your account is now in use on another device.')
    wait_for_tone(played, hertz, is_heard=False)


def tone(hertz, samples):
    return array.array('h', (int(9000 * math.sin(math.tau * hertz * i / MICROPHONE_RATE)) for i in range(samples))).tobytes()


def with_disk_sound(desk, name, hertz=0, sound=None):
    """The environment of a game whose microphone hears this tone, or else this sound, and the file into which it plays."""
    heard, played = (os.path.join(desk.folder, f'{name}.{kind}') for kind in ('in', 'out'))
    with open(heard, 'wb') as file:
        file.write(sound or tone(hertz, MICROPHONE_RATE) * SECONDS_OF_TONE)
    return dict(os.environ, SDL_AUDIO_DRIVER='disk', SDL_AUDIO_DISK_INPUT_FILE=heard, SDL_AUDIO_DISK_OUTPUT_FILE=played), played


def enter_room(game, club):
    go(game, 'Clubs', club)
    game.tap_until(club, 'Leave the room')


def free_seat(game):
    """The name of the last one: residents like the front rows."""
    end = time.monotonic() + SECONDS_TO_FOLLOW
    while not (seats := [thing.name for thing in game.things() if thing.name.startswith('Seat ') and thing.name[5:].isdigit()]):
        assert time.monotonic() < end, f'No seat is free: {[thing.name for thing in game.things()]}'
        time.sleep(.1)
    return seats[-1]


def take_first_seat(game):
    """The first wish for a seat asks for the microphone."""
    game.tap_until(free_seat(game), 'May Zozi Nuzo use')
    game.tap_until('Allow', 'Mute my microphone')


def allow_microphone(game):
    take_first_seat(game)
    leave_seat(game)


def leave_seat(game):
    """While no other guest sits, since one seat of a guest is named like the next."""
    game.tap_until('Seat of Guest', 'Stay')
    game.tap('Leave')
    end = time.monotonic() + SECONDS_TO_FOLLOW
    while any(thing.name == 'Stay' or thing.name.startswith('Seat of Guest') for thing in game.things()):
        assert time.monotonic() < end, 'The seat was not given back.'
        time.sleep(.1)


def take_seat(game):
    game.tap_until(free_seat(game), 'Mute my microphone')


def lose_seat_to(loser, winner):
    """Requests leave more than a second apart, so the loser's wish waits behind a row of mutes while the winner sits down."""
    name = free_seat(loser)
    wanted, taken = loser.wait(name, to_tap=True), winner.wait(name, to_tap=True)
    loser.tap_until('Seat of', 'Tag in chat')
    mute = loser.wait('Mute Mic', to_tap=True)
    for _ in range(MUTES_BEFORE_THE_WISH):
        loser.click(mute)
    loser.press('Escape')
    time.sleep(1.5)
    loser.click(wanted)
    time.sleep(1)
    winner.click(taken)
    loser.wait('Mic Palce not avaialble.')


def amplitudes(played, start, hertz):
    """Of one tone in the left channel from this byte on, block by block: a late packet shifts its phase. At rest nothing is played."""
    with open(played, 'rb') as file:
        file.seek(start)
        data = file.read()
    left = array.array('f', data[:len(data) // SAMPLE_BYTES * SAMPLE_BYTES])[::2]
    turns = [complex(math.cos(angle), math.sin(angle)) for angle in (math.tau * hertz * i / SPEAKER_RATE for i in range(BLOCK))]
    blocks = [left[at:at + BLOCK] for at in range(0, len(left) - BLOCK, BLOCK)]
    return [abs(sum(sample * turn for sample, turn in zip(block, turns))) * 2 / BLOCK for block in blocks] or [0]


def end_of(played):
    return os.path.getsize(played) // SAMPLE_BYTES * SAMPLE_BYTES


def loudness_of(played, hertz):
    """In the next second."""
    start = end_of(played)
    time.sleep(SECONDS_LISTENED)
    return statistics.mean(amplitudes(played, start, hertz))


def wait_for_tone(played, hertz, is_heard, seconds=15):
    end = time.monotonic() + seconds
    while ((loudness := loudness_of(played, hertz)) > AUDIBLE) != is_heard:
        assert time.monotonic() < end, f'The tone is {"missing" if is_heard else "still there"}: {loudness:.3f}'
