"""Signing in, and the own profile."""
import re

from playing import go, sign_in

WAY = 'Continue with Facebook'
PROFILE = 'My profile, level {0}'
EDITED = ('Change name: Layla', 'Change bio: Tea first', 'Change gender: female', 'Change flag: Egypt')


def a_profile_is_edited_and_opened_on_another_machine_by_its_key(desk):
    game = desk.open('person')
    sign_in(game)
    key = create_a_person(game)
    go(game, PROFILE, 'Change picture')
    edit_profile(game)
    game.kill()

    game = desk.open('person', player=2)
    open_by_key(game, key)
    go(game, PROFILE, 'Change picture')
    for name in EDITED:
        game.wait(name)
    game.tap_until('Change picture', 'Next Free Upload')


def create_a_person(game):
    go(game, 'Settings', WAY)
    game.tap_until(WAY, 'Your name')
    game.fill_in('Your name', 'Noor')
    game.tap_until('Create', 'Copy key')
    key = next(thing.name for thing in game.things_at_rest() if re.fullmatch(r'(\w{5}-){3}\w{5}', thing.name))
    game.tap_until('Continue', 'Welcome gift')
    return key


def open_by_key(game, key):
    """On the login page."""
    game.tap_until(WAY, 'Your sign-in key')
    game.fill_in('Your sign-in key', key)
    game.tap('Open')


def edit_profile(game):
    name, bio, gender, flag = EDITED
    game.tap_until('Change name', 'Save')
    game.fill_in('Your name', 'Layla')
    game.tap_until('Save', name)
    game.tap_until('Change bio', 'Save')
    game.fill_in('Enter your bio', 'Tea first')
    game.tap_until('Save', bio)
    game.tap_until('Change gender', 'Save')
    game.tap('female')
    game.tap_until('Save', gender)
    game.tap_until('Change flag', 'Find a country')
    game.fill_in('Find a country', 'Egy')
    game.things_at_rest()
    game.tap('Egypt')
    game.tap_until('Confirm', flag)
    game.tap_until('Change picture', 'Avatar 3')
    game.tap_until('Avatar 3', 'Upload Free')
    game.tap_until('Upload Free', name)
