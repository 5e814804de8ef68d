"""Coins and gems as the screen shows them. The plays take all amounts from there, so the server's tables are free to change."""
import re
from collections import namedtuple

from playing import decline_until_true, go_home

Purse = namedtuple('Purse', 'coins gems')

UNITS = {'': 1, 'K': 1000, 'M': 1000_000}


def amount(text):
    """None for what is neither coins nor gems, such as "15 minutes"."""
    parts = re.fullmatch(r'([\d.]+)([KM]?)( Coins| Gems)?', text)
    return round(float(parts[1]) * UNITS[parts[2]]) if parts else None


def amounts(things):
    return [amount(thing.name) for thing in things if amount(thing.name) is not None]


def amount_before(game, name):
    """What stands before this name, such as the price before the key that pays it."""
    things = game.things_at_rest()
    return amount(things[things.index(game.find(things, name)) - 1].name) or 0


def purse_in(game, things):
    """It stands beside the keys to the shop, or else first on the page."""
    keys = [game.find(things, name) for name in ('Buy coins', 'Buy gems')]
    shown = amounts([things[things.index(key) - 1] for key in keys] if all(keys) else things[:2])
    return Purse(*shown) if len(shown) == 2 else None


def purse_of(game):
    purse = None
    while not purse:
        decline_until_true(game, lambda things: purse_in(game, things), 'No purse is shown')
        purse = purse_in(game, game.things_at_rest())
    return purse


def expect_purse(game, coins, gems):
    decline_until_true(game, lambda things: purse_in(game, things) == (coins, gems), f'The purse never held {coins} and {gems}')


def expect_gain(game, before, prizes):
    """A prize's name doesn't tell coins from gems, so both count together."""
    def has_gained(things):
        purse = purse_in(game, things)
        return purse and sum(purse) == sum(before) + sum(prizes)

    decline_until_true(game, has_gained, f'{before} did not grow by {prizes}')


def collect(game, key):
    """Takes what the open card shows, and expects just that in the purse."""
    game.wait(key, to_tap=True)
    coins, gems, *prizes = amounts(game.things_at_rest())
    game.tap(key)
    expect_gain(game, Purse(coins, gems), prizes)


def expect_purse_of_server(game, server):
    """What the player sees at home is what the server keeps."""
    def agrees(things):
        kept = re.findall(r'(\d+) coins +(\d+) gems', server.ask('players').replace(',', ''))
        return purse_in(game, things) in [Purse(int(coins), int(gems)) for coins, gems in kept]

    go_home(game)
    decline_until_true(game, agrees, 'The server keeps another purse')
