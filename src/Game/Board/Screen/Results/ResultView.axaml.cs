/*
 * Turns a Gameresult into the page that a player sees when a game ends. Resultpage calls show,
 * which rebuilds podium and rows, and then showLevel, which it calls again when a profile has
 * brought new figures. Between the two results of an early finisher, leaveOpenPlaces can blank the
 * rows still marked as playing. The view keeps no fields for this: its state is in the named
 * controls, and describe reads texts that earlier steps of show have written, so their order
 * matters.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>The winners on a podium, everyone else in a row, and the own way to the next level. Only a winner gets the feast.</summary>
public sealed partial class ResultView : UserControl
{
    const int medals = 3;
    const int longestNameInTitle = 12;
    const double widthAlone = 310;
    const double widthInTeam = 226;

    /// <summary>
    /// The podium's position is known only after layout, so the lights are aimed again after each
    /// pass.
    /// </summary>
    public ResultView()
    {
        InitializeComponent();
        LayoutUpdated += (_, _) => aimLights();
    }

    /// <summary>
    /// Needs at least one placing, with the best first, because the title, the prize and the points
    /// read entry 0. An own seat without a placing counts as not won.
    /// </summary>
    public void show(Gameresult result, int ownSeat)
    {
        var first = result.placings[0];
        bool hasWon = result.of(ownSeat)?.place == 1;
        setWinnerCrownAndLoseWinText(result, hasWon);
        showVerdict(result, result.of(ownSeat));
        var best = result.placings.Where(placing => placing.isWinner).ToList();
        winners.Children.Clear();
        // The width follows the number of winners left, not the kind of game: two partners get 226
        // each, but if one has forfeited the other stands alone at 310.
        winners.Children.AddRange(best.Select(placing => winnerOf(placing, ownSeat, best.Count == 1 ? widthAlone : widthInTeam)));
        rows.Children.Clear();
        rows.Children.AddRange(result.placings.Where(placing => !placing.isWinner).Select(placing => rowOf(placing, ownSeat)));
        // A loser sees the winner's prize here, without the plus sign.
        prizeText.Text = (hasWon ? "+" : "") + Matchmaking.getBetAmuntInKM(first.coins);
        showPoints(result, hasWon);
        describe(result);
        setStage(hasWon);
        treasure.IsVisible = hasWon && best.Count == 1;
    }

    public void showLevel(int xps, int earned)
    {
        // The server names the level only in a profile, and the points of this game may have finished it since.
        int level = state.users.number;
        // Climbs past each threshold that the points have reached. If level 1 ended at 100 and
        // level 2 at 250, 120 points on level 1 would give level 2, with the bar at 20 of 150.
        while (xps >= Levelxp.getNextLevelXp(level))
            level++;
        levelStar.Text = $"{level}";
        nextLevelStar.Text = $"{level + 1}";
        levelBar.Minimum = 0;
        levelBar.Maximum = Levelxp.getNextLevelXp(level) - Levelxp.getNextLevelXp(level - 1);
        levelBar.Value = xps - Levelxp.getNextLevelXp(level - 1);
        levelBar.say(Shows.WordsProperty, () => earned > 0 ? Words.of("+{0} XP", earned) : $"{levelBar.Value} / {levelBar.Maximum}");
    }

    /// <summary>Nobody knows any more whether these players are still at it.</summary>
    public void leaveOpenPlaces()
    {
        foreach (var row in rows.Children.OfType<PlaceView>().Where(row => row.inProgressText.IsVisible))
        {
            row.inProgressText.IsVisible = false;
            // The place text stays hidden, since rowOf decided that while the hourglass was
            // showing. The row is left with neither until show builds it anew.
            row.medal.Source = null;
        }
    }

    static WinnerView winnerOf(Placing placing, int ownSeat, double width)
    {
        var winner = new WinnerView();
        winner.figure.Width = width;
        winner.plate.Tone = placing.seat == ownSeat ? Tone.Card : Tone.Night;
        winner.nameText.Text = showFace(winner.face, placing.seat);
        return winner;
    }

    static PlaceView rowOf(Placing placing, int ownSeat)
    {
        var row = new PlaceView();
        bool isOwn = placing.seat == ownSeat;
        row.slab.Tone = isOwn ? Tone.Card : Tone.Night;
        // Comes before the ring, whose tone depends on the VIP flag that showFace hands to the
        // face.
        row.nameText.Text = showFace(row.face, placing.seat);
        row.face.Ring = row.face.IsVip ? Tone.Gold : Palette.ToneOf((Seat)placing.seat);
        // The order of cases counts: a forfeited partner still has place 1 and must meet the door
        // first. Fourth place and team losers get no picture, so the text below shows "4" or the
        // team's letter.
        row.medal.Source = placing.place switch
        {
            null => Art.Picture("hourglass"),
            _ when placing.hasForfeited => Art.Picture("door"),
            <= medals when !state.board.isTeam => Art.Picture($"place-{placing.place}"),
            _ => null,
        };
        row.placeText.IsVisible = row.medal.Source is null;
        row.placeText.Text = state.board.isTeam ? state.board.teamOf(placing.seat) : $"{placing.place}";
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
        var player = state.board.playerAt(seat);
        face.showPlayer(player?.id, player?.picture, player is not null && Uicontroller.isVip(player));
        return player?.name ?? "";
    }

    static string victoryOf(string team) => team == "A" ? "Team A Won" : "Team B Won";

    /// <summary>For who can't see whose the numbers are.</summary>
    void describe(Gameresult result)
    {
        var places = result.placings.Select(placing =>
            Rewarditem.priced(state.board.playerAt(placing.seat)?.name ?? "", placing.coins, isPaidInCoins: true));
        string said = string.Join(". ", places.Prepend(verdictText.IsVisible ? verdictText.Text : null).OfType<string>());
        AutomationProperties.SetName(this, youWinLoseText.Text);
        this.Explain(() => said);
    }

    /// <summary>The podium stands the higher the more rows lie below it.</summary>
    void aimLights()
    {
        // There is no point to aim at while the two controls share no visual tree. Rounding helps
        // the layout settle, as setting an equal margin starts no further pass.
        if (winners.TranslatePoint(new Rect(winners.Bounds.Size).Center, this) is { } middle)
            lights.Margin = new Thickness(0, Math.Round(middle.Y), 0, 0);
    }

    /// <summary>
    /// Each switch is set both ways, so that a second show leaves nothing of the first behind.
    /// </summary>
    void setStage(bool hasWon)
    {
        page.House = hasWon ? House.Honour : House.Play;
        podium.Source = Art.Picture(hasWon ? "podium" : "podium-night");
        glory.IsVisible = hasWon;
        confetti.IsVisible = hasWon;
        plainLight.IsVisible = !hasWon;
        youWinLoseText.Classes.Set("victory", hasWon);
        youWinLoseText.Classes.Set("pot", !hasWon);
        youWinLoseText.Classes.Set("golden", hasWon);
        prizeText.Classes.Set("golden", hasWon);
    }

    /// <summary>The line below the title: what the result means for the player.</summary>
    void showVerdict(Gameresult result, Placing? own)
    {
        // Second and third are praised only if they were paid. The last of three has 0 coins and
        // falls through to the default, as do a losing team and a missing placing.
        string? verdict = own switch
        {
            { place: 1 } => result.winningTeam is { } team ? victoryOf(team) : null,
            { place: 2, coins: > 0 } => "You came second",
            { place: 3, coins: > 0 } => "You came third",
            _ => "Better luck next time",
        };
        verdictText.IsVisible = verdict is not null;
        verdictText.say(verdict ?? "");
    }

    void setWinnerCrownAndLoseWinText(Gameresult result, bool hasWon)
    {
        teamLoseText.IsVisible = result.winningTeam is not null;
        if (result.winningTeam is { } team)
        {
            youWinLoseText.say(hasWon ? "You Won" : victoryOf(team));
            teamLoseText.say(team == "A" ? "Team B Lose" : "Team A Lose");
        }
        else if (hasWon)
        {
            youWinLoseText.say("You Won");
        }
        else
        {
            string name = state.board.playerAt(result.placings[0].seat)?.name ?? "";
            youWinLoseText.say("{0} Won", SeatPanel.shortened(name, longestNameInTitle));
        }
    }

    void showPoints(Gameresult result, bool hasWon)
    {
        bool areShown = Nuzopointsgameend.checkNPFeatureEnable();
        // Without a game time from the server the comparison is false, so no notice appears and
        // the points are shown.
        noPointsText.IsVisible = areShown && Nuzopointsgameend.wasTooShort(result);
        int shortestGame = Withdrawmanager.instance.totalPlayTimeRequiredForNp;
        noPointsText.say("No NuzoPoints rewarded as game lasted less than {0} seconds", shortestGame);
        pointsSlab.IsVisible = areShown && !noPointsText.IsVisible;
        // The first placing is the player's own only after a win; otherwise textOf masks the
        // number.
        pointsText.Text = (hasWon ? "+" : "") + Nuzopointsgameend.textOf(result.placings[0], hasWon);
    }
}
