"""Real windows in a video call or a conference. Their sound goes to files, and their microphones hear one."""
from clubbing import wait_for_tone, with_disk_sound
from playing import leave, meet_by_code, sign_in

HERTZ = 1500  # Above all that residents hum.
OTHER_HERTZ = 2100


def allow_and_call(game):
    game.tap_until('Video call', 'May Zozi Nuzo use')
    game.tap_until('Allow', 'End the call')


def two_in_a_call(desk, speakers_environment, listeners_environment):
    server = desk.serve('call')
    speaker = desk.open('call', env=speakers_environment)
    sign_in(speaker)
    server.do(f'member {server.player()} 1')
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


def three_confer_and_each_voice_can_be_muted_at_either_end(desk):
    environment, played = with_disk_sound(desk, 'listener')
    environments = [environment, with_disk_sound(desk, 'low', HERTZ)[0], with_disk_sound(desk, 'high', OTHER_HERTZ)[0]]
    listener, low, high = games = [join_in(desk, player, env) for player, env in enumerate(environments, start=1)]
    meet_by_code(listener, low, 'Classic', further_guests=[high])
    for game in games:
        game.tap_until('Unmute my microphone', 'May Zozi Nuzo use')
        game.tap_until('Allow', 'Mute my microphone')
    hear_only(played, HERTZ, OTHER_HERTZ)

    low.tap_until('Mute my microphone', 'Unmute my microphone')
    hear_only(played, OTHER_HERTZ)
    low.tap_until('Unmute my microphone', 'Mute my microphone')
    hear_only(played, HERTZ, OTHER_HERTZ)

    leave(high)
    hear_only(played, HERTZ)
    listener.tap_until('Silence {0}', 'Hear {0} again')
    hear_only(played)


def join_in(desk, player, environment):
    game = desk.open('conference', player=player, env=environment)
    sign_in(game)
    return game


def hear_only(played, *tones):
    for hertz in (HERTZ, OTHER_HERTZ):
        wait_for_tone(played, hertz, is_heard=hertz in tones)
