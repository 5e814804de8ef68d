using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>What a purse held at the end of an evening, and the highest bet of that evening.</summary>
sealed record Evening(long Coins, long Gems, long Points, long Level, long HighestBet);

/// <summary>A new player on a server of their own, who plays whole games against the residents and buys nothing.</summary>
sealed partial class Newcomer : IDisposable
{
    const int EveningHour = 18;
    const int SecondsBetweenLooks = 10;
    const int SecondsBeforeBadLuck = 180;
    const int EveryNthIsFair = 3;

    static readonly (string Mode, int Players)[] Boards = [("classic", 2), ("quick", 2), ("arrow", 2), ("quick", 4)];

    readonly ServerWorld _world;
    readonly ScriptedPlayer _player;
    readonly Habit _habit;
    readonly Random _chance;

    public Newcomer(Habit habit, int seed)
    {
        _habit = habit;
        _chance = new(seed);
        _world = new(seed);
        _player = _world.Join();
        _player.Seat.PlayByItself();
        if (habit.WatchesAds)
            _player.Emit("sendDoubleSignupReward");
        if (habit.EarnsPoints)
            _player.Emit("joinNuzoProgram");
    }

    /// <summary>How often the purse held less than the smallest bet.</summary>
    public int TimesBroke { get; private set; }

    Account Account => _player.Account;

    public void Dispose() => _world.Dispose();

    public long CoinsFrom(params string[] reasons) => reasons.Sum(reason => _world.Server.Ledger.Sum(Account, Reward.CoinsName, reason));

    public Evening PlayEvening()
    {
        _player.Emit("sendRules");
        int highestBet = 0;
        for (int game = 0; game < _habit.Games; game++)
        {
            highestBet = Math.Max(highestBet, PlayGame());
            if (game == 0)
                TakeGiftsOfDay();
            TakeWhatWasEarned();
        }

        var evening = new Evening(Account.Coins, Account.Diamonds, Account.Points, Account.Level, highestBet);
        _player.Disconnect();
        _world.Time.Advance(_world.Server.Calendar.Today.End.AddHours(EveningHour) - _world.Server.Now);
        _player.Connect();
        Assert.Empty(_world.Faults);
        return evening;
    }

    /// <summary>Tells the bet. The faster modes begin at the second one, so a thin purse plays classic.</summary>
    int PlayGame()
    {
        if (Account.Coins < Tables.Bets[0])
        {
            TimesBroke++;
            PickCard();
        }

        int number = Account.Stats.GamesPlayed;
        int bet = Tables.Bets.LastOrDefault(step => step <= Account.Coins * _habit.Daring, Tables.Bets[0]);
        var (mode, players) = Boards[bet == Tables.Bets[0] ? 0 : number % Boards.Length];
        Assert.True(Account.Coins >= bet, $"The {_habit.Name} player is stuck with {Account.Coins} coins.");
        _player.Forget();
        _player.Wire.Forget();
        _player.Seek(mode, players, bet);
        PlayToEnd(isLost: _habit.IsUnlucky && (number + 1) % EveryNthIsFair != 0);
        if (_habit.WatchesAds)
            WatchAfterGame();
        return bet;
    }

    void PlayToEnd(bool isLost)
    {
        int played = Account.Stats.GamesPlayed;
        for (int seconds = 0; Account.Stats.GamesPlayed == played; seconds += SecondsBetweenLooks)
        {
            Assert.InRange(seconds, 0, QuickGames.LongestSeconds);
            if (isLost && seconds == SecondsBeforeBadLuck)
                _player.Emit("leaveBoard");
            if (_habit.WatchesAds && seconds % Tables.SecondsBetweenCardAds == SecondsBetweenLooks)
                _player.Emit("collectRewardedInterstitialAdReward", Tables.CardReward.ToJson());
            _world.Pass(SecondsBetweenLooks);
        }

        // Who has a place at a board for four need not wait for the others.
        _world.Pass(SecondsBetweenLooks);
        _player.Emit("leaveBoard");
    }

    JsonObject Doubled() => new() { ["hasVideoWatched"] = _habit.WatchesAds };
}
