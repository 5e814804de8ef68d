"""The figures of a club room with 15 voices, for a listener: processor, the delay of a voice, and memory over an hour."""
import bisect
import os
import statistics
import subprocess
import time

from calls import bytes_read
from clubbing import AUDIBLE, BLOCK, SAMPLE_BYTES, amplitudes, end_of, enter_room, take_first_seat, tone, with_disk_sound
from playing import sign_in

CLUB = "Poets' Garden"
SECONDS_MEASURED = 20

# Above all that residents hum. A call and its pause fill whole blocks of the file, so its first sample is read just when it is due.
HERTZ = 3000
CALL_BYTES = 16 * 4096
CALLS = 400
QUIET_BLOCKS = 10

HOUR = 3600
HURRY = 20
SECONDS_TO_FILL_THE_CHAT = 40


def measure_room(desk, stays_a_real_hour):
    """The server runs apart, so that only the listener is counted. One person calls, and fourteen residents hum."""
    server = desk.start([desk.program, '--data', os.path.join(desk.folder, 'choir'), '--serve', '0'],
                        stdin=subprocess.PIPE, stdout=subprocess.PIPE)
    address = server.stdout.readline().strip()
    server.stdout.readline()  # The console's greeting.
    ears, played = with_disk_sound(desk, 'listener')
    mouth, _ = with_disk_sound(desk, 'speaker', sound=(tone(HERTZ, CALL_BYTES // 2) + bytes(CALL_BYTES)) * CALLS)
    listener = open_in_room(desk, 'listener', address, ears, player=1)
    speaker = open_in_room(desk, 'speaker', address, mouth, player=2)
    take_first_seat(speaker)
    command(server, 'choir')
    time.sleep(5)
    yield 'processor among 15 voices, % of a core', processor_share(listener), 40
    yield 'a voice among 15 arrives, median, ms', voice_delay(speaker, mouth['SDL_AUDIO_DISK_INPUT_FILE'], played), 200

    speaker.kill()
    time.sleep(2)
    command(server, 'choir')
    command(server, f'hurry {HURRY}')
    time.sleep(SECONDS_TO_FILL_THE_CHAT)
    hurry = 1 if stays_a_real_hour else HURRY
    command(server, f'hurry {hurry}')
    name = 'an hour in the room' if stays_a_real_hour else "an hour's talk in 3 minutes"
    yield f'memory grows by {name}, MB', memory_growth(listener, played, HOUR // hurry), 10
    listener.kill()


def open_in_room(desk, name, address, environment, player):
    game = desk.open(name, '--server', address, player=player, env=environment)
    sign_in(game)
    enter_room(game, CLUB)
    return game


def command(server, words):
    """Each answer begins with how many residents or rooms have followed it."""
    print(words, file=server.stdin, flush=True)
    answer = server.stdout.readline()
    assert answer[0] in '123456789', f'{words}: {answer}'


def processor_share(game):
    before = processor_seconds(game)
    time.sleep(SECONDS_MEASURED)
    return 100 * (processor_seconds(game) - before) / SECONDS_MEASURED


def processor_seconds(game):
    with open(f'/proc/{game.process.pid}/stat') as stat:
        return sum(map(int, stat.read().rpartition(')')[2].split()[11:13])) / os.sysconf('SC_CLK_TCK')


def voice_delay(speaker, heard, played):
    """From the moment at which the speaker's microphone reads a call until the listener's loudspeaker has written it."""
    start = end_of(played)
    calls, moments, sizes = [], [], []
    was_calling = True
    end = time.monotonic() + SECONDS_MEASURED
    while (now := time.monotonic()) < end:
        is_calling = 0 < bytes_read(speaker, heard) % (2 * CALL_BYTES) <= CALL_BYTES
        if is_calling and not was_calling:
            calls.append(now)
        was_calling = is_calling
        moments.append(now)
        sizes.append(os.path.getsize(played))
        time.sleep(.002)

    arrivals = [moments[bisect.bisect(sizes, place)] for place in beginnings(played, start) if place < sizes[-1]]
    delays = [arrival - calls[bisect.bisect(calls, arrival) - 1] for arrival in arrivals if calls and arrival > calls[0]]
    assert len(delays) > len(calls) / 2, f'Only {len(delays)} of {len(calls)} calls were heard.'
    return 1000 * statistics.median(delays)


def beginnings(played, start):
    """The places in the file at which the tone is heard after a pause: the middle of its first block."""
    is_loud = [amplitude > AUDIBLE for amplitude in amplitudes(played, start, HERTZ)]
    firsts = [at for at in range(QUIET_BLOCKS, len(is_loud)) if is_loud[at] and not any(is_loud[at - QUIET_BLOCKS:at])]
    return [start + (at * BLOCK + BLOCK // 2) * SAMPLE_BYTES for at in firsts]


def memory_growth(game, played, seconds):
    """The last quarter of the stay against the first. Memory rises and falls with each collection, so their middles count."""
    sizes = []
    for _ in range(seconds):
        time.sleep(1)
        os.truncate(played, 0)  # An hour of sound would be more than a gigabyte.
        with open(f'/proc/{game.process.pid}/status') as status:
            sizes.append(next(int(line.split()[1]) for line in status if line.startswith('VmRSS')) / 1024)
    quarter = seconds // 4
    return statistics.median(sizes[-quarter:]) - statistics.median(sizes[:quarter])
