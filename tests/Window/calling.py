"""Real windows in a video call. Their sound goes to files, and their microphones hear one."""
from clubbing import wait_for_tone, with_disk_sound
from playing import meet_by_code, sign_in

HERTZ = 1500  # Above all that residents hum.


def allow_and_call(game):
    game.tap_until('Video call', 'May Zozi Nuzo use')
    game.tap_until('Allow', 'End the call')


def two_in_a_call(desk, speakers_environment, listeners_environment):
    speaker = desk.open('call', env=speakers_environment)
    sign_in(speaker)
    listener = desk.open('call', player=2, env=listeners_environment)
    sign_in(listener)
    meet_by_code(speaker, listener, 'Classic')
    allow_and_call(speaker)
    listener.tap_until('Accept', 'May Zozi Nuzo use')
    listener.tap_until('Allow', 'Silence')
    return speaker, listener


def a_voice_is_heard_in_a_call_unless_either_side_mutes_it(desk):
    environment, played = with_disk_sound(desk, 'called')
    speaker, listener = two_in_a_call(desk, with_disk_sound(desk, 'caller', HERTZ)[0], environment)
    wait_for_tone(played, HERTZ, is_heard=True)
    for game, off, on in [(speaker, 'Mute my microphone', 'Unmute my microphone'), (listener, 'Silence', 'Hear')]:
        game.tap_until(off, on)
        wait_for_tone(played, HERTZ, is_heard=False)
        game.tap_until(on, off)
        wait_for_tone(played, HERTZ, is_heard=True)
    listener.tap('End the call')
    wait_for_tone(played, HERTZ, is_heard=False)
    speaker.wait('Video call', to_tap=True)
