"""Real windows in a club room. Their sound goes to files, and their microphones hear one."""
import array
import math
import os
import time

from playing import decline_until

MICROPHONE_RATE = 44100
SPEAKER_RATE = 48000
SECONDS_OF_TONE = 120
SECONDS_LISTENED = 1
BLOCK = 960


def with_disk_sound(desk, name, hertz=0):
    """The environment of a game whose microphone hears this tone, and the file into which it plays."""
    heard, played = (os.path.join(desk.folder, f'{name}.{kind}') for kind in ('in', 'out'))
    second = array.array('h', (int(9000 * math.sin(math.tau * hertz * i / MICROPHONE_RATE)) for i in range(MICROPHONE_RATE)))
    with open(heard, 'wb') as file:
        file.write(second.tobytes() * SECONDS_OF_TONE)
    return dict(os.environ, SDL_AUDIO_DRIVER='disk', SDL_AUDIO_DISK_INPUT_FILE=heard, SDL_AUDIO_DISK_OUTPUT_FILE=played), played


def enter_room(game, club):
    decline_until(game, 'Clubs')
    game.tap_until('Clubs', club)
    game.tap_until(club, 'Leave the room')


def take_seat(game):
    """The last free one: residents like the front rows."""
    free = [thing.name for thing in game.things() if thing.name.startswith('Seat ') and thing.name[5:].isdigit()]
    game.tap_until(free[-1], 'Mute my microphone')


def loudness_of(played, hertz):
    """The amplitude of one tone in the next second of the left channel, block by block: a late packet shifts its phase."""
    start = os.path.getsize(played) // 8 * 8
    time.sleep(SECONDS_LISTENED)
    with open(played, 'rb') as file:
        file.seek(start)
        data = file.read()
    left = array.array('f', data[:len(data) // 8 * 8])[::2]
    turns = [complex(math.cos(angle), math.sin(angle)) for angle in (math.tau * hertz * i / SPEAKER_RATE for i in range(BLOCK))]
    blocks = [left[at:at + BLOCK] for at in range(0, len(left) - BLOCK, BLOCK)]
    assert blocks, 'The loudspeaker plays nothing at all.'
    return sum(abs(sum(sample * turn for sample, turn in zip(block, turns))) * 2 / BLOCK for block in blocks) / len(blocks)


def wait_for_tone(played, hertz, is_heard, seconds=15):
    end = time.monotonic() + seconds
    while ((loudness := loudness_of(played, hertz)) > .03) != is_heard:
        assert time.monotonic() < end, f'The tone is {"missing" if is_heard else "still there"}: {loudness:.3f}'
