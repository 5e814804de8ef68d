"""What the lobby gives away."""
from playing import decline_until, go, go_home, pass_welcome, restart, watch_ad
from purse import Purse, amount_before, amounts, collect, expect_gain, expect_purse, expect_purse_of_server, purse_of


def each_gift_of_two_days_lands_in_the_purse(desk):
    server = desk.serve('gifts')
    game = desk.open('gifts')
    double_the_sign_up_gift(game)
    pick_a_card(game)
    leave_a_video_and_then_watch_it(game, server)
    server.do(f'win {server.player()} 1 chests')
    open_the_chest(game)
    server.do(f'win {server.player()} 20 xp')
    claim_the_level(game)
    expect_purse_of_server(game, server)

    server.do('date 1')
    game = restart(desk, game, 'gifts')
    decline_until(game, 'Open the gift')
    game.tap_until('Open the gift', 'Double')
    collect(game, 'OK')
    expect_purse_of_server(game, server)


def double_the_sign_up_gift(game):
    game.tap_until('Play as guest', 'Collect')
    _, _, coins, gems = amounts(game.things_at_rest())
    watch_ad(game, 'Double')
    pass_welcome(game)
    expect_purse(game, 2 * coins, 2 * gems)


def pick_a_card(game):
    before = purse_of(game)
    go(game, 'Magic pick', 'Card {0}')
    game.tap_until('Card {0}', 'Collect')
    prizes = amounts(game.things_at_rest())
    game.tap('Collect')
    expect_gain(game, before, prizes)
    if not prizes:
        decline_until(game, 'XP booster {0}')


def leave_a_video_and_then_watch_it(game, server):
    go(game, 'Free Rewards', 'Watch')
    before = purse_of(game)
    prize = amount_before(game, 'Watch')
    game.tap_until('Watch', 'Sponsor break')
    game.press('Escape')
    game.wait('Watch', to_tap=True)
    assert purse_of(game) == before, 'A video that was left has paid.'

    watch_ad(game, 'Watch')
    expect_gain(game, before, [prize])
    expect_purse_of_server(game, server)


def open_the_chest(game):
    go(game, 'Open', 'Tap To Open Chest')
    taps = ('Tap To Open Chest', 'Tap Again To Open Chest')
    while (key := game.wait('Collect', *taps, to_tap=True)).name in taps:
        game.click(key)
        game.things_at_rest()
    collect(game, 'Collect')


def claim_the_level(game):
    decline_until(game, 'Level up!', to_tap=False)
    game.wait('Claim', to_tap=True)
    coins, gems, level, *prizes = amounts(game.things_at_rest())
    game.tap('Claim')
    expect_gain(game, Purse(coins, gems), prizes)
    go_home(game)
    decline_until(game, f'My profile, level {level}')
