/*
 * Puts a player's counts into the named parts of the view and rebuilds the two groups of small
 * wells at each show. The share of wins is handed in, so the caller chooses between a stored rate
 * and the one from shareOfWins.
 */
using System.Globalization;
using Avalonia;
using Avalonia.Controls;

namespace Game;

/// <summary>What a player has played and won.</summary>
public sealed partial class StatsView : UserControl
{
    const double wholePercent = 100;

    public StatsView() => InitializeComponent();

    /// <summary>
    /// In percent: 3 won of 8 gives 37.5, and no games give 0. The constant is a double and comes
    /// first, so nothing is cut off by whole-number division.
    /// </summary>
    public static double shareOfWins(Users users) => users.gamePlayed <= 0 ? 0 : wholePercent * users.gameWon / users.gamePlayed;

    public void show(Users users, double percentWon)
    {
        gamePlayed.Text = $"{users.gamePlayed}";
        gameWon.Text = $"{users.gameWon}";
        winRing.Value = percentWon;
        // At most two decimals and a point in any language: 66.666 becomes "66.67%", 50 becomes
        // "50%".
        winRate.Text = percentWon.ToString("0.##", CultureInfo.InvariantCulture) + "%";
        // The same view is filled repeatedly; without clearing, the wells would pile up.
        wins.Children.Clear();
        wins.Children.Add(well("pawn-blue", users.twoPlayerWon, "2 Players"));
        wins.Children.Add(well("pawn-red", users.fourPlayerWon, "4 Players"));
        wins.Children.Add(well("handshake", users.teamWon, "Team"));
        wins.Children.Add(well("key", users.privateWon, "Private"));
        feats.Children.Clear();
        feats.Children.Add(well("trophy", users.tournamentWon, "Tournament"));
        feats.Children.Add(well("swords", users.pawnKilled, "Captures"));
        feats.Children.Add(well("fire", users.winStreak, "Win streak"));
    }

    /// <summary>
    /// The picture docks at the left by default, and the words, as the last child, take the rest.
    /// </summary>
    static Border well(string picture, int count, string english)
    {
        var number = new Lettering { Classes = { "amount" }, Text = $"{count}" };
        var label = new Lettering { FontSize = 13, Foreground = Inks.Soft, Text = Words.of(english) };
        var words = new StackPanel { Classes = { "words" }, Spacing = 3, Children = { number, label } };
        var image = new Image { Width = 34, Height = 38, Source = Art.Picture(picture) };
        return new()
        {
            Classes = { "well" },
            Height = 54,
            Padding = new Thickness(6, 0),
            CornerRadius = new CornerRadius(18),
            Child = new DockPanel { HorizontalSpacing = 5, Children = { image, words } },
        };
    }
}
