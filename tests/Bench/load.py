"""What one account's worst costs the others, and what a thousand players cost the server's machine."""
import os
import subprocess
import time

from footprint import memory_now, most_memory

SECONDS_OF_TROUBLE = 60
SECONDS_UNTIL_LINES_ARE_FULL = 15
SECONDS_TO_TIDY = 60


def measure_load(desk, bench_program):
    server = desk.serve('trouble')
    # Whoever troubles a real server has a machine of their own.
    trouble = desk.start([bench_program, 'trouble', server.address], preexec_fn=lambda: os.nice(10))
    time.sleep(3)
    delay = subprocess.check_output([bench_program, 'answers', server.address, str(SECONDS_OF_TROUBLE)])
    yield 'answers while one does their worst, 99%, ms', float(delay), 50
    trouble.kill()
    server.process.kill()

    server = desk.serve('crowd')
    crowd = desk.start([bench_program, 'crowd', server.address], stdin=subprocess.PIPE, stdout=subprocess.PIPE)
    crowd.stdout.readline()
    time.sleep(SECONDS_UNTIL_LINES_ARE_FULL)
    yield 'server of 1,000, where 100 never read, MB', most_memory(server), 400
    crowd.kill()
    time.sleep(SECONDS_TO_TIDY)
    yield 'the same a minute after they have left, MB', memory_now(server), 150
    server.process.kill()
