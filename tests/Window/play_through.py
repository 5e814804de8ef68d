"""Plays the real program through its window. Usage: play_through.py PROGRAM [--whole-game] [BEGINNING...]

Each play runs in a process of its own, with its own screen and bus. Further words choose the plays whose names begin so.
"""
import os
import shutil
import subprocess
import sys
import time
import traceback
from concurrent.futures import ThreadPoolExecutor

import boards
import calling
import cash
import clubbing
import company
import founding
import gifts
import lessons
import mixing
import moving
import person
import plugging
import ranking
import repainting
import screens
import shopping
import speaking
import starting
import visiting
from desk import Desk

# Most of the time a play waits for the game.
PLAYS_A_CORE = 1.5
HERE = '--here'

STARTS = [
    starting.the_server_alone_is_joined_and_ends_on_quit,
    starting.the_server_alone_ends_in_order_when_its_terminal_is_closed,
    starting.a_logout_ends_the_game_and_the_server_beside_it_in_order,
    starting.a_start_while_the_last_window_is_closing_opens_the_game,
    starting.a_start_whose_address_the_open_window_follows_opens_no_second_one,
    starting.a_server_that_could_save_nothing_says_so_to_its_operator_and_ends_with_a_failure,
    starting.the_list_of_scenes_opens_one,
    starting.what_is_wrong_with_a_start_is_said_in_one_sentence,
    starting.a_second_server_says_at_once_what_it_waits_for,
    starting.the_server_takes_all_connections_that_the_system_grants,
]
SHORT = [boards.a_guest_plays_is_killed_and_plays_on, speaking.a_blind_guest_signs_in_and_learns_by_ear_and_keyboard_alone, *STARTS]

# The longest first, so that the others pass beside them.
WHOLE = [
    boards.two_meet_by_code_and_the_second_takes_the_server_over,
    boards.a_guest_plays_is_killed_and_plays_to_the_end,
    lessons.a_new_guest_learns_the_game,
    lessons.a_new_guest_learns_the_game_in_arabic,
    screens.every_screen_opens_and_leads_home_again,
    company.a_friend_comes_by_a_link_wins_and_spins_and_both_are_rewarded,
    company.two_become_buddies_write_and_meet_by_challenge_and_by_link,
    ranking.the_best_of_a_week_leads_the_lists_and_collects_the_prizes,
    gifts.each_gift_of_two_days_lands_in_the_purse,
    shopping.gems_a_dice_and_a_membership_are_bought_and_open_a_vip_room,
    cash.a_loyal_player_withdraws_points_in_arabic,
    visiting.a_server_that_is_started_again_takes_its_running_game_back_from_the_hosts_window,
    person.a_profile_is_edited_and_opened_on_another_machine_by_its_key,
    repainting.pages_that_slide_and_lists_that_scroll_leave_nothing_behind,
    calling.three_confer_and_each_voice_can_be_muted_at_either_end,
    clubbing.a_voice_is_heard_in_a_club_only_from_a_seat_and_unmuted,
    clubbing.a_seat_is_silent_after_a_sleep_and_when_the_account_is_opened_elsewhere,
    calling.a_voice_is_heard_in_a_call_unless_either_side_mutes_it,
    mixing.who_clicks_while_writing_writes_on_and_space_rolls_after_a_click,
    founding.a_club_is_founded_furnished_and_treated,
    boards.a_player_follows_the_server_to_another_port_and_then_takes_it_over,
    visiting.a_friend_who_has_never_played_follows_the_printed_command_to_the_hosts_board,
    moving.a_server_that_passes_on_what_it_hears_gets_no_token,
    moving.a_friend_has_the_same_coins_wherever_the_server_moves,
    moving.a_host_keeps_the_account_when_the_server_moves_to_another_computer,
    speaking.a_blind_guest_signs_in_and_learns_by_ear_and_keyboard_alone,
    *STARTS,
]

if shutil.which('pulseaudio'):
    WHOLE.append(plugging.a_call_goes_on_while_loudspeaker_and_microphone_come_and_go)


def play_here(program, name):
    play = next(play for play in SHORT + WHOLE if play.__name__ == name)
    with Desk(program) as desk:
        try:
            play(desk)
            assert not desk.has_logged_a_fault(), 'The program logged a fault.'
        except Exception:
            sys.exit(traceback.format_exc() + desk.logs())


def passes(program, play):
    start = time.monotonic()
    command = [sys.executable, '-B', __file__, program, HERE, play.__name__]
    ended = subprocess.run(command, stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True, errors='replace')
    outcome = f'failed\n{ended.stdout}' if ended.returncode else 'passed'
    print(f'{time.monotonic() - start:4.0f} s  {play.__name__} {outcome}', flush=True)
    return ended.returncode == 0


def play_all(program, words):
    beginnings = tuple(word for word in words if not word.startswith('--')) or ('',)
    plays = [play for play in (WHOLE if '--whole-game' in words else SHORT) if play.__name__.startswith(beginnings)]
    with ThreadPoolExecutor(round(len(os.sched_getaffinity(0)) * PLAYS_A_CORE)) as pool:
        results = list(pool.map(lambda play: passes(program, play), plays))
    print(f'Window  Total: {len(results)}, Errors: 0, Failed: {results.count(False)}, Skipped: 0')
    sys.exit(results.count(False))


if HERE in sys.argv:
    play_here(sys.argv[1], sys.argv[-1])
else:
    play_all(sys.argv[1], sys.argv[2:])
