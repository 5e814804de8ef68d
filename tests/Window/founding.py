"""A club of one's own."""
from playing import go, sign_in
from purse import amount_before, expect_purse, expect_purse_of_server, purse_of
from screens import IN_THE_ROOM


def a_club_is_founded_furnished_and_treated(desk):
    server = desk.serve('club')
    game = desk.open('club')
    sign_in(game)
    server.do(f'win {server.player()} 1000 gems')
    expect_purse_of_server(game, server)
    before = purse_of(game)
    go(game, 'Clubs', 'My clubs')
    go(game, 'My clubs', 'Create your club')
    game.tap_until('Create your club', 'Delete my club')
    game.tap_until('Enter', 'Leave the room')

    game.fill_in('Message', 'Tea is ready')
    game.press('Return')
    game.wait('Tea is ready')
    price = buy_a_theme(game, 'Coral Reef')

    # Residents come by themselves.
    game.wait(IN_THE_ROOM, seconds=120)
    go(game, IN_THE_ROOM, 'View profile')
    go(game, 'Gifts', 'How many')
    expect_purse(game, before.coins, before.gems - price)
    game.tap('Rose')
    game.tap('All')
    game.tap_until('Send', 'to All members')
    expect_purse_of_server(game, server)
    assert purse_of(game).coins < before.coins, 'The roses cost nothing.'


def buy_a_theme(game, name):
    game.tap_until('Club store', name)
    game.tap_until(name, 'Purchase')
    price = amount_before(game, 'Purchase')
    game.tap_until('Purchase', 'Select')
    game.tap_until('Select', 'Selected')
    go(game, 'Back', 'Leave the room')
    return price
