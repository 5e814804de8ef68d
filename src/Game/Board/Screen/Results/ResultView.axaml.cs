using Avalonia.Controls;
using Rules;

namespace Game;

/// <summary>The winners large, everyone else in a row, and the own way to the next level.</summary>
public sealed partial class ResultView : UserControl
{
    const int medals = 3;
    const int longestNameInTitle = 12;
    const double usualFace = 160;
    const double faceGrowthPerFreeRow = 25;

    public ResultView() => InitializeComponent();

    public void show(Gameresult result, int ownSeat)
    {
        var first = result.placings[0];
        bool hasWon = result.of(ownSeat)?.place == 1;
        setWinnerCrownAndLoseWinText(result, hasWon);
        double faceSize = usualFace + faceGrowthPerFreeRow * (Seats.Count - result.placings.Count);
        winners.Children.Clear();
        winners.Children.AddRange(result.placings.Where(placing => placing.isWinner).Select(placing => winnerOf(placing, faceSize)));
        rows.Children.Clear();
        rows.Children.AddRange(result.placings.Where(placing => !placing.isWinner).Select(placing => rowOf(placing, ownSeat)));
        prizeText.Text = "+" + Matchmaking.getBetAmuntInKM(first.coins);
        showPoints(result, hasWon);
        confetti.IsVisible = hasWon;
    }

    public void showLevel(int xps, int earned)
    {
        // The server names the level only in a profile, and the points of this game may have finished it since.
        int level = state.users.number;
        while (xps >= Levelxp.getNextLevelXp(level))
            level++;
        levelStar.Text = $"{level}";
        nextLevelStar.Text = $"{level + 1}";
        levelBar.Minimum = 0;
        levelBar.Maximum = Levelxp.getNextLevelXp(level) - Levelxp.getNextLevelXp(level - 1);
        levelBar.Value = xps - Levelxp.getNextLevelXp(level - 1);
        levelBar.say(Shows.WordsProperty, () => earned > 0 ? Words.of("+{0} XP", earned) : $"{levelBar.Value} / {levelBar.Maximum}");
    }

    static WinnerView winnerOf(Placing placing, double faceSize)
    {
        var winner = new WinnerView();
        winner.face.Width = faceSize;
        winner.nameText.Text = showFace(winner.face, placing.seat);
        return winner;
    }

    static PlaceView rowOf(Placing placing, int ownSeat)
    {
        var row = new PlaceView();
        bool isOwn = placing.seat == ownSeat;
        row.slab.Classes.Set("own", isOwn);
        row.nameText.Text = showFace(row.face, placing.seat);
        row.face.Ring = row.face.IsVip ? Tone.Gold : Palette.ToneOf((Seat)placing.seat);
        row.medal.Source = placing.place switch
        {
            null => Art.Picture("hourglass"),
            _ when placing.hasForfeited => Art.Picture("door"),
            <= medals when !state.isTeam => Art.Picture($"place-{placing.place}"),
            _ => null,
        };
        row.placeText.IsVisible = row.medal.Source is null;
        row.placeText.Text = state.isTeam ? state.teamOf(placing.seat) : $"{placing.place}";
        row.inProgressText.IsVisible = placing.place is null;
        row.amounts.IsVisible = placing.place is not null;
        row.coins.Text = Matchmaking.getBetAmuntInKM(placing.coins);
        row.points.Text = Nuzopointsgameend.textOf(placing, isOwn);
        row.pointsCell.IsVisible = Nuzopointsgameend.checkNPFeatureEnable();
        return row;
    }

    /// <summary>Returns the player's name.</summary>
    static string showFace(Face face, int seat)
    {
        var player = state.playerAt(seat);
        face.showPlayer(player?.id, player?.picture, player is not null && Uicontroller.isVip(player));
        return player?.name ?? "";
    }

    void setWinnerCrownAndLoseWinText(Gameresult result, bool hasWon)
    {
        teamLoseText.IsVisible = result.winningTeam is not null;
        if (result.winningTeam is { } team)
        {
            youWinLoseText.say(team == "A" ? "Team A Won" : "Team B Won");
            teamLoseText.say(team == "A" ? "Team B Lose" : "Team A Lose");
        }
        else if (hasWon)
        {
            youWinLoseText.say("You Won");
        }
        else
        {
            string name = state.playerAt(result.placings[0].seat)?.name ?? "";
            youWinLoseText.say("{0} Won", Uicontroller.seatName(name, longestNameInTitle));
        }
    }

    void showPoints(Gameresult result, bool hasWon)
    {
        bool areShown = Nuzopointsgameend.checkNPFeatureEnable();
        noPointsText.IsVisible = areShown && Nuzopointsgameend.wasTooShort(result);
        noPointsText.say("No NuzoPoints rewarded as game lasted less than {0} seconds", state.cashProgramme.totalPlayTimeRequiredForNp);
        pointsSlab.IsVisible = areShown && !noPointsText.IsVisible;
        pointsText.Text = (hasWon ? "+" : "") + Nuzopointsgameend.textOf(result.placings[0], hasWon);
    }
}
