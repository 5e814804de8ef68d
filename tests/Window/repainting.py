"""Only what has changed is drawn anew, and much is kept as a picture. What then stands in the window must be the whole truth."""
import time

from playing import choose_language, go, sign_in
from words import ARABIC

# A kept picture is a little softer than the thing itself.
UNNOTICED_SHADES = 30
MOST_DIFFERING_BYTES = 100
SECONDS_TO_STAND_STILL = 20


def pages_that_slide_and_lists_that_scroll_leave_nothing_behind(desk):
    game = desk.open('repainting')
    choose_language(game, ARABIC)
    sign_in(game)
    go(game, 'Rewards', 'Level rewards')
    expect_true_picture(game, 'a tab slid in')

    go(game, 'Level rewards', 'Back')
    game.scroll_down()
    expect_true_picture(game, 'a list was scrolled')
    game.press('Escape')
    game.wait('Daily videos')
    expect_true_picture(game, 'a room slid out')

    go(game, 'Home', 'Team Up')
    go(game, 'Rankings', 'League of Legends')
    go(game, 'Global Expert', '1. ')
    game.press('Escape')
    game.wait('Billionaire')
    expect_true_picture(game, 'a room slid off another')
    game.press('Escape')
    game.wait('Team Up')
    expect_true_picture(game, 'a room that had been hidden slid out')


def expect_true_picture(game, after):
    shown = still_picture(game)
    game.repaint()
    end = time.monotonic() + SECONDS_TO_STAND_STILL
    while (differing := count_differences(shown, still_picture(game))) > MOST_DIFFERING_BYTES:
        assert time.monotonic() < end, f'After {after}, {differing} bytes of the window differ from its complete repaint.'


def still_picture(game):
    end = time.monotonic() + SECONDS_TO_STAND_STILL
    before = None
    while (rows := game.pixels()) != before:
        assert time.monotonic() < end, 'The picture does not stand still.'
        before = rows
        time.sleep(1)
    return rows


def count_differences(rows, other_rows):
    changed_rows = [(row, other) for row, other in zip(rows, other_rows) if row != other]
    return sum(abs(shade - other_shade) > UNNOTICED_SHADES for row, other in changed_rows for shade, other_shade in zip(row, other))
