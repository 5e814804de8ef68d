/*
 * Dresses the reward card for the cash programme and makes the prize tiles that go with it. A
 * caller starts with of, chains withMainKey to give the card its action, and fills a row through
 * showTiles with balances or waysToEarn.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The reward card's stage, for the programme's three great moments: the invitation, a withdrawal, and what comes back.</summary>
static class Cashstage
{
    public static RewardcardView of(string picture, string title, string sentence)
    {
        var view = new RewardcardView();
        view.picture.Source = Art.Picture(picture);
        view.title.say(title);
        view.sentence.say(sentence);
        // The card's double key serves as the main key here, so it loses its icon; the collect key
        // is styled as the quiet one and stays hidden until a caller shows it.
        view.doubleKey.Icon = null;
        view.doubleKey.Tone = Tone.Go;
        view.collectKey.Classes.Add("quiet");
        view.collectKey.IsVisible = false;
        return view;
    }

    public static RewardcardView withMainKey(this RewardcardView view, string english, Action action)
    {
        view.doubleKey.say(english);
        view.doubleKey.onTap(action);
        return view;
    }

    public static void showTiles(this Panel row, params IEnumerable<Prize> prizes)
    {
        // Emptied first, so a repeated call replaces the tiles instead of adding to them.
        row.Children.Clear();
        row.Children.AddRange(prizes.Select(PrizeTile.Of));
    }

    public static Prize[] balances(long coins, long gems) =>
    [
        new(Art.Picture("stacks-2"), Withdrawmanager.getNPInKM(coins), Tone.Rose) { Name = Words.of("Coins") },
        new(Art.Picture("gems-2"), Withdrawmanager.getNPInKM(gems), Tone.Blue) { Name = Words.of("Gems") },
    ];

    /// <summary>
    /// The words are translated when this is called, so a change of language needs a new call.
    /// </summary>
    public static Prize[] waysToEarn() =>
    [
        new(Art.Picture("cup"), Words.of("Win games"), Tone.Blue),
        new(Art.Picture("mystery-box"), Words.of("Daily gifts"), Tone.Rose),
        new(Art.Picture("two-friends"), Words.of("Invite friends"), Tone.Teal),
    ];
}
