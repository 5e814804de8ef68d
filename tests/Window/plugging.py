"""Real windows on a real sound server. Its loudspeakers and microphones are virtual, and come and go."""
import os
import subprocess
import time

from calling import HERTZ, two_in_a_call
from clubbing import MICROPHONE_RATE, SECONDS_OF_TONE, tone, wait_for_tone

SECONDS_TO_START = 10


def a_call_goes_on_while_loudspeaker_and_microphone_come_and_go(desk):
    sound = SoundServer(desk)
    speaker, listener = two_in_a_call(desk, os.environ, dict(os.environ, PULSE_SINK='ear'))
    speaker.wait('No microphone was found.')

    played = sound.plug_in_ear()
    microphone = sound.plug_in_mouth()
    listener.tap_until('Mute my microphone', 'Unmute my microphone')
    wait_for_tone(played, HERTZ, is_heard=True)
    sound.tell('unload-module', microphone)
    speaker.wait('No microphone was found.', seconds=3)
    wait_for_tone(played, HERTZ, is_heard=False)
    sound.plug_in_mouth()
    wait_for_tone(played, HERTZ, is_heard=True, seconds=5)
    sound.tell('set-source-mute', 'microphone', 'yes')
    speaker.wait('The microphone is muted', seconds=3)


class SoundServer:
    """At first it has no device at all."""

    def __init__(self, desk):
        self._desk = desk
        place = os.environ['PULSE_SERVER'].removeprefix('unix:')
        desk.start(['pulseaudio', '-n', '--daemonize=no', '--exit-idle-time=-1', '--load', f'module-native-protocol-unix socket={place}'],
                   env=dict(os.environ, HOME=desk.folder), stderr=subprocess.DEVNULL)
        end = time.monotonic() + SECONDS_TO_START
        while not os.path.exists(place):
            assert time.monotonic() < end, 'The sound server does not start.'
            time.sleep(.1)

    def tell(self, *words):
        return subprocess.run(['pactl', *words], check=True, stdout=subprocess.PIPE, text=True, timeout=10).stdout.strip()

    def plug_in_ear(self):
        """A loudspeaker. Returns the file that gets all it plays."""
        pipe, played = (os.path.join(self._desk.folder, f'ear.{kind}') for kind in ('pipe', 'out'))
        self.tell('load-module', 'module-pipe-sink', 'sink_name=ear', f'file={pipe}', 'use_system_clock_for_timing=yes',
                  'format=float32le', 'rate=48000', 'channels=2')
        with open(played, 'wb') as file:
            self._desk.start(['cat', pipe], stdout=file)
        return played

    def plug_in_mouth(self):
        """A microphone that hears a tone. Returns what unplugs it."""
        if 'mouth' not in self.tell('list', 'short', 'sinks'):
            self.tell('load-module', 'module-null-sink', 'sink_name=mouth')
            said = os.path.join(self._desk.folder, 'mouth.in')
            with open(said, 'wb') as file:
                file.write(tone(HERTZ, MICROPHONE_RATE) * SECONDS_OF_TONE)
            self._desk.start(['pacat', '--raw', '--device=mouth', '--format=s16le', f'--rate={MICROPHONE_RATE}', '--channels=1', said])
        return self.tell('load-module', 'module-remap-source', 'master=mouth.monitor', 'source_name=microphone')
