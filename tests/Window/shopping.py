"""The store, and what its goods open."""
from playing import decline_until, go, go_home, leave, restart, sign_in
from purse import amount, amount_before, collect, expect_purse, expect_purse_of_server, purse_of


def gems_a_dice_and_a_membership_are_bought_and_open_a_vip_room(desk):
    server = desk.serve('store')
    server.do('ads start app_default')
    game = desk.open('store')
    sign_in(game)
    buy_gems(game)
    server.do(f'win {server.player()} 50000 coins')
    expect_purse_of_server(game, server)
    buy_dice(game, 'Wood')
    become_a_member(game)

    game = restart(desk, game, 'store')
    go(game, 'Dice', 'Wood, selected')
    expect_purse_of_server(game, server)
    sit_down_in_a_vip_room(game)
    open_a_card_at_the_board(game)
    leave(game)
    expect_purse_of_server(game, server)


def buy_gems(game):
    package = go(game, 'Buy gems', '{0} Gems').name
    before = purse_of(game)
    go(game, f'{package},', 'Pay {0}')
    game.tap_until('Pay {0}', 'Thank you! It is all yours.')
    expect_purse(game, before.coins, before.gems + amount(package))
    decline_until(game, 'A bonus, with our thanks!', to_tap=False)
    collect(game, 'Collect')


def buy_dice(game, name):
    before = purse_of(game)
    go(game, 'Dice', f'{name}, locked')
    go(game, f'{name}, locked', 'Purchase')
    price = amount_before(game, 'Purchase')
    game.tap_until('Purchase', 'Cancel')
    game.tap_until('Buy', 'Select')
    game.tap('Select')
    decline_until(game, f'{name}, selected')
    expect_purse(game, before.coins - price, before.gems)
    go_home(game)


def become_a_member(game):
    go(game, 'Go VIP', 'Try it free')
    go(game, 'Try it free', 'Start the free trial')
    game.tap_until('Start the free trial', 'Welcome! The VIP rooms are open to you.')
    decline_until(game, 'Subscribed!', to_tap=False)


def sit_down_in_a_vip_room(game):
    go(game, 'VIP rooms', 'Take a seat in room {0}')
    game.tap('Take any seat')
    game.wait('A gift for {0}', seconds=120)


def open_a_card_at_the_board(game):
    opponent = game.wait('A gift for {0}').name.removeprefix('A gift for ')
    go(game, opponent, 'Games played')
    decline_until(game, 'Leave the game')
