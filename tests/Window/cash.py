"""The cash programme, in Arabic."""
import re

from playing import choose_language, go, go_home, sign_in
from purse import amount_before
from words import ARABIC

PACKAGE = '{0} for {1}'
PAID = 'Your withdrawal has been paid, in play money.'


def a_loyal_player_withdraws_points_in_arabic(desk):
    game = desk.open('cash')
    choose_language(game, ARABIC)
    sign_in(game)
    go(game, 'Points', 'Free Join')
    game.tap_until('Free Join', 'Accept')
    game.tap_until('Accept', 'Leave the programme')
    points = amount_before(game, 'NuzoPoints')

    game.tap_until('Withdraw', 'Confirm')
    game.tap_until('Confirm', PACKAGE)
    name_an_account(game)
    verify_the_address(game)
    question = game.tap_until(PACKAGE, 'Would you like to get this package for {0} NuzoPoints')
    price = int(re.search(r'\d+', question.name)[0])
    game.tap('Buy')
    game.wait(PAID, seconds=90)

    go_home(game)
    go(game, 'Points', 'Leave the programme')
    assert amount_before(game, 'NuzoPoints') == points - price


def name_an_account(game):
    game.tap_until(PACKAGE, 'Account title')
    game.fill_in('Account title', 'Layla Noor')
    game.fill_in('Account number', '5550123987')
    game.fill_in('Email', 'layla@example.test')
    game.tap_until('Select Your Bank', 'Terrace Bank')
    game.tap('Terrace Bank')
    game.tap_until('Submit', PACKAGE)


def verify_the_address(game):
    game.tap_until(PACKAGE, 'Get code')
    game.tap_until('Get code', 'You have mail')
    code = next(thing.name for thing in game.things_at_rest() if re.fullmatch(r'\d{4}', thing.name))
    game.tap_until('OK', 'Verification code')
    game.fill_in('Verification code', code)
    game.tap_until('Verify', 'Email verified!')
    game.tap_until('OK', PACKAGE)
