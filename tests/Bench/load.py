"""What one account's worst costs the others, and what a thousand players cost the server's machine."""
import os
import subprocess
import time

from footprint import memory_now, most_memory

SECONDS_OF_TROUBLE = 60
SECONDS_OF_GREED = 20
SECONDS_UNTIL_LINES_ARE_FULL = 15
SECONDS_TO_TIDY = 60


def slowest(desk, bench_program, deed, trouble, seconds):
    """The milliseconds within which 99 of 100 answers come while somebody makes trouble."""
    server = desk.serve(trouble)
    # Whoever troubles a real server has a machine of their own.
    maker = desk.start([bench_program, trouble, server.address], preexec_fn=lambda: os.nice(10))
    time.sleep(3)
    delay = subprocess.check_output([bench_program, deed, server.address, str(seconds)])
    maker.kill()
    server.process.kill()
    return float(delay)


def measure_load(desk, bench_program):
    yield 'answers while one does their worst, 99%, ms', slowest(desk, bench_program, 'answers', 'trouble', SECONDS_OF_TROUBLE), 50
    yield 'a document while one pulls them all, 99%, ms', slowest(desk, bench_program, 'documents', 'greed', SECONDS_OF_GREED), 50

    server = desk.serve('crowd')
    crowd = desk.start([bench_program, 'crowd', server.address], stdin=subprocess.PIPE, stdout=subprocess.PIPE)
    crowd.stdout.readline()
    time.sleep(SECONDS_UNTIL_LINES_ARE_FULL)
    yield 'server of 1,000, where 100 never read, MB', most_memory(server), 400
    crowd.kill()
    time.sleep(SECONDS_TO_TIDY)
    yield 'the same a minute after they have left, MB', memory_now(server), 150
    server.process.kill()
