using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>Follows what the player sees of the own coins and gems.</summary>
sealed class PurseWatch(Life life)
{
    /// <summary>So long a purse may count up to its new amount.</summary>
    const double SecondsOfCounting = 2;

    /// <summary>What is gone again sooner nobody has read.</summary>
    static readonly TimeSpan TimeToRead = TimeSpan.FromSeconds(.3);

    static readonly (string Kind, string Picture)[] Kinds = [(Rewarditem.coins, "coin"), (Rewarditem.diamonds, "gem")];

    readonly Dictionary<string, (long Amount, DateTimeOffset Since)> _latest = [];
    readonly Dictionary<string, long> _read = [];
    readonly Dictionary<string, long> _fallen = [];
    readonly Dictionary<string, long> _paidBefore = [];
    GameLoop? _program;

    /// <summary>The purses on the screen, and the figure by which all are drawn.</summary>
    public string? Difference
    {
        get
        {
            for (double waited = 0; CompareDrawn(State.ownPurse.shown) is { } difference; waited += life.Game.FrameSeconds)
            {
                if (waited > SecondsOfCounting)
                    return difference;
                life.Wait(life.Game.FrameSeconds);
            }

            return null;
        }
    }

    /// <summary>Only what a popup will hand over on this page may be missing.</summary>
    public string? DifferenceFromServer => life.Account is not { } account ? null : CompareDrawn(kind =>
    {
        long owned = kind == Rewarditem.coins ? account.Coins : account.Diamonds;
        return Scenemanager.inLobby ? owned - State.ownPurse.balance(kind) + State.ownPurse.shown(kind) : owned;
    });

    public string? Vanished
    {
        get
        {
            foreach (var (kind, _) in Kinds)
            {
                long gone = _fallen.GetValueOrDefault(kind) - (Paid(kind) - _paidBefore.GetValueOrDefault(kind));
                if (gone > 0)
                    return $"{gone} {kind} left the purse, and nobody took them.";
            }

            return null;
        }
    }

    public void Watch()
    {
        if (!Connection.isLobbyLoaded || Adstep.isOnScreen)
            return;
        if (_program != GameLoop.Current)
            BeginAnew();
        var now = life.Game.Time.GetUtcNow();
        foreach (var (kind, _) in Kinds)
        {
            long amount = State.ownPurse.shown(kind);
            if (amount != _latest.GetValueOrDefault(kind).Amount)
                _latest[kind] = (amount, now);
            if (now - _latest[kind].Since >= TimeToRead)
                NoteRead(kind, amount);
        }
    }

    /// <summary>A program that has just started shows what it has.</summary>
    void BeginAnew()
    {
        _program = GameLoop.Current;
        foreach (var (kind, _) in Kinds)
        {
            _read.Remove(kind);
            _fallen.Remove(kind);
            _paidBefore[kind] = Paid(kind);
        }
    }

    void NoteRead(string kind, long amount)
    {
        long before = _read.GetValueOrDefault(kind, amount);
        _read[kind] = amount;
        if (amount >= before)
            return;
        _fallen[kind] = _fallen.GetValueOrDefault(kind) + before - amount;
        life.Note($"sees {before - amount} {kind} go: {amount}");
    }

    long Paid(string kind) => life.Account is not { } account ? 0 : -life.Game.World.Server.Ledger.RowsOf(account)
        .Where(row => row.Change.Name == kind && row.Change.Quantity < 0)
        .Sum(row => row.Change.Quantity);

    string? CompareDrawn(Func<string, long> rightAmountOf)
    {
        if (!Connection.isLobbyLoaded || Adstep.isOnScreen)
            return null;
        foreach (var (kind, picture) in Kinds)
        {
            string right = Matchmaking.getBetAmuntInKM(rightAmountOf(kind));
            var drawn = life.Game.Window.GetVisualDescendants().OfType<Purse>()
                .Where(purse => purse.IsEffectivelyVisible && !Idle.GetIsPaused(purse) && purse.Picture == Art.Picture(picture));
            var wrong = drawn.FirstOrDefault(purse => purse.Text != right);
            if (wrong is not null)
                return $"{wrong.Name} shows {wrong.Text} {kind}, and not {right}.";
        }

        return null;
    }
}
