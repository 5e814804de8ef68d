"""How long a voice takes from one window's microphone to the other's loudspeaker."""
import array
import os
import statistics
import time

from calling import HERTZ, two_in_a_call
from clubbing import with_disk_sound

# The disk driver reads ahead by blocks. A beep begins with a block, so it is heard when its block is read.
BLOCK_BYTES = 4096
BEEP_BYTES = 4 * BLOCK_BYTES
PERIOD_BYTES = 20 * BLOCK_BYTES
BEEPS = 15
LOUD = .1


def measure_voice_delay(desk):
    beeping = with_disk_sound(desk, 'beeps', HERTZ)[0]
    heard = beeping['SDL_AUDIO_DISK_INPUT_FILE']
    with open(heard, 'r+b') as file:
        period = file.read(BEEP_BYTES) + bytes(PERIOD_BYTES - BEEP_BYTES)
        file.seek(0)
        file.write(period * 300)
    environment, played = with_disk_sound(desk, 'ear')
    speaker, listener = two_in_a_call(desk, beeping, environment)
    for game in (speaker, listener):
        game.tap_until('Settings', 'Sound effects')
        game.tap('Sound effects')
        game.press('Escape')
    delays = [delay_of_next_beep(speaker, heard, played) for _ in range(BEEPS)]
    yield 'microphone to loudspeaker, median, ms', statistics.median(delays) * 1000, 150
    speaker.kill()
    listener.kill()


def delay_of_next_beep(speaker, heard, played):
    end = time.monotonic() + 10
    for is_in_beep in (False, True):
        while (0 < bytes_read(speaker, heard) % PERIOD_BYTES <= BEEP_BYTES) != is_in_beep:
            assert time.monotonic() < end, 'The microphone hears nothing.'
            time.sleep(.002)
    began = time.monotonic()
    with open(played, 'rb') as file:
        file.seek(os.path.getsize(played) // 8 * 8)
        while max(array.array('f', file.read((os.path.getsize(played) - file.tell()) // 8 * 8)), default=0) < LOUD:
            assert time.monotonic() < end, 'The beep does not arrive.'
            time.sleep(.002)
    return time.monotonic() - began


def bytes_read(game, path):
    folder = f'/proc/{game.process.pid}'
    for number in os.listdir(f'{folder}/fd'):
        try:
            if os.readlink(f'{folder}/fd/{number}') == path:
                with open(f'{folder}/fdinfo/{number}') as info:
                    return int(info.readline().split()[1])
        except FileNotFoundError:
            pass  # It has just been closed.
    return 0
