using System.Text.Json.Nodes;
using Rules;

namespace Server;

/// <summary>A place is paid at the moment it is decided; the clients hear of it when their pawns have come to rest.</summary>
public sealed partial class Board
{
    const int Percent = 100;

    readonly List<(Player Player, int Xp)> _unannouncedWins = [];

    /// <summary>The seats by place as far as the places are decided.</summary>
    public IReadOnlyList<int> Places => IsOver ? Match.Ranking() : Terms.IsTeam ? [] : _match?.Finishers ?? [];

    int SecondsPlayed => (int)(_server.Now - _startedAt).TotalSeconds;

    /// <summary>Those whose bets are in the pot.</summary>
    int Stakes => _players.Count(player => !player.HasWithdrawn);

    IReadOnlyList<int> Shares => Tables.PrizeShares(Stakes, Terms.IsTeam);

    /// <summary>
    /// A leaver's place pays nobody. Clients work out the prizes that they show from the shares, and from the bets of all who sat there.
    /// </summary>
    int AnnouncedShare(int place) =>
        !Terms.IsTeam && place < Places.Count && Match.Leavers.Contains(Places[place])
            ? 0
            : Shares.ElementAtOrDefault(place) * Stakes / _players.Count;

    /// <summary>Of a player, who may share it with a partner.</summary>
    long PrizeOf(int place) => (long)Terms.Bet * Stakes * Shares.ElementAtOrDefault(place) / Percent / (Terms.IsTeam ? 2 : 1);

    void Finish(Player mover, double landed)
    {
        if (IsOver)
            SettleAll();
        if (IsOver || Terms.IsTeam)
            return;
        Settle(mover, Match.Finishers.Count - 1);
        After(landed + Pace.Moment, () => AnnounceFinish(mover));
    }

    void Forfeit(Player leaver)
    {
        var before = Turn;
        Match.Leave(leaver.Seat);
        _hall.Exit(leaver.Account, this);
        Settle(leaver, place: null);
        if (IsOver)
            SettleAll();
        if (IsOver || leaver == OnTurn || Turn != before)
            GoOn(Pace.AfterLeaving);
        else
            Save();
    }

    /// <summary>
    /// Somebody gives a search up, and nobody has rolled yet: their bet leaves the pot with them, and the others play for the rest. Who
    /// would be left alone, or without a partner, has no game, and gets the own bet back too.
    /// </summary>
    void Withdraw(Player leaver)
    {
        SendToAll("userLeft", UserLeft(leaver));
        _hall.Exit(leaver.Account, this);
        leaver.HasWithdrawn = leaver.IsSettled = true;
        ReturnBet(leaver);
        Match.Leave(leaver.Seat);
        if (!IsOver && !Terms.IsTeam && People.Count > 0)
        {
            GoOn(Pace.AfterLeaving, Pace.FirstStep);
            return;
        }

        SendToAll("notInGame", new JsonObject { ["isCalledOff"] = true });
        Close();
    }

    /// <summary>The box was for a game that is not played, and will be named again for the next one.</summary>
    void TakeMysteryBack(Player player)
    {
        if (player.MysteryPaid is { } paid)
        {
            Change(player, account =>
            {
                if (_server.Wallets.Book(account, Reasons.Mystery, take: [paid]) == Booking.Done)
                    account.NextMystery = default;
            });
        }

        player.MysteryPaid = null;
    }

    void SettleAll()
    {
        foreach (var (place, seat) in Match.Ranking().Index())
        {
            if (PlayerAt(seat) is { IsSettled: false } player)
                Settle(player, Terms.IsTeam ? place / 2 : place);
        }
    }

    /// <param name="place">From 0; partners share one. Who leaves has none.</param>
    void Settle(Player player, int? place)
    {
        player.IsSettled = true;
        player.SecondsPlayed = SecondsPlayed;
        Book(player, Reasons.Prize, give: Reward.Coins(place is { } paid ? PrizeOf(paid) : 0));
        Change(player, account => account.Stake = 0);
        Change(player, account => Count(account.Stats, isWon: place == 0));
        Change(player, _ => _hall.OnSettled(this, player, place));
        if (place == 0)
            _unannouncedWins.Add((player, GiveXp(player, Tables.XpForWin)));
    }

    void Count(Stats stats, bool isWon)
    {
        stats.GamesPlayed++;
        stats.WinStreak = isWon ? stats.WinStreak + 1 : 0;
        if (!isWon)
            return;
        stats.GamesWon++;
        stats.TeamWon += Terms.IsTeam ? 1 : 0;
        stats.PrivateWon += Terms.IsPrivate ? 1 : 0;
        stats.TwoPlayerWon += Terms.IsSearch && _players.Count == 2 ? 1 : 0;
        stats.FourPlayerWon += Terms.IsSearch && _players.Count == Seats.Count ? 1 : 0;
    }

    void AnnounceFinish(Player finisher)
    {
        if (IsOver)
            return;
        AnnounceWins();
        Send(finisher, "gameEndedForWinner", Result(finisher));
        finisher.HasSeenResult = true;
    }

    void AnnounceEnd()
    {
        AnnounceWins();
        _players.ForEach(player => Send(player, "gameEnded", Result(player)));
        Close();
    }

    void AnnounceWins()
    {
        _unannouncedWins.ForEach(win => SendToAll("xpsUpdated", XpsUpdated(win.Player, win.Xp)));
        _unannouncedWins.Clear();
    }
}
