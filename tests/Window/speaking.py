"""What a screen reader is told by itself. Nothing here looks at the screen, since the window tells more to those who have looked."""
TABS = 12


def a_blind_guest_signs_in_and_learns_by_ear_and_keyboard_alone(desk):
    ears = desk.listen()
    game = desk.open('blind')
    game.place_window()
    ears.wait('Zozi Nuzo. Press Enter to play as guest')
    _press(game, ears, 'Return', 'Welcome gift')
    _press(game, ears, 'Escape', 'New here?')
    _tab_to(game, ears, 'Show me')
    _press(game, ears, 'Return', 'Your turn')
    _press(game, ears, 'space', 'You rolled 6')
    # The keyboard follows the turn, also from another key.
    ears.wait('Roll the dice')
    _tab_to(game, ears, 'Skip')
    _press(game, ears, 'Return', 'Skip the tutorial?')


def _press(game, ears, key, name):
    game.press(key)
    ears.wait(name)


def _tab_to(game, ears, name):
    for _ in range(TABS):
        game.press('Tab')
        if ears.next().startswith(name):
            return
    raise AssertionError(f'Tab does not lead to "{name}", but to {ears.said[-TABS:]}')
