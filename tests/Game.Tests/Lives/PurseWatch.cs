using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>Follows what the player reads of the own coins and gems.</summary>
sealed class PurseWatch(Life life)
{
    /// <summary>What is gone again sooner nobody has read.</summary>
    static readonly TimeSpan TimeToRead = TimeSpan.FromSeconds(.4);

    static readonly (string Kind, string Picture)[] Kinds = [(Rewarditem.coins, "coin"), (Rewarditem.diamonds, "gem")];

    readonly Dictionary<string, (long Amount, DateTimeOffset Since)> _latest = [];
    readonly Dictionary<string, long> _read = [];
    readonly Dictionary<string, long> _fallen = [];
    readonly Dictionary<string, long> _paidBefore = [];

    /// <summary>What levels had brought when the player came to the board.</summary>
    readonly Dictionary<string, long> _giftsBefore = [];

    GameLoop? _program;
    bool _isOnBoard;

    /// <summary>The purses on this page, against the figure by which all are drawn.</summary>
    public string? Difference => Compare((kind, _) => [State.ownPurse.shown(kind)]);

    /// <summary>Against what the server has booked.</summary>
    public string? DifferenceFromServer => life.Account is { } account ? Compare((kind, purse) => RightAmounts(account, kind, purse)) : null;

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
        if (_isOnBoard != Scenemanager.onBoard)
            ChangeScene();
        var now = life.Game.Time.GetUtcNow();
        foreach (var (kind, _) in Kinds)
        {
            long amount = State.ownPurse.shown(kind);
            if (amount != _latest.GetValueOrDefault(kind).Amount)
                _latest[kind] = (amount, now);
            bool isNews = amount != _read.GetValueOrDefault(kind, -1) && now - _latest[kind].Since >= TimeToRead;
            if (isNews && Drawn(kind).Any())
                Read(kind, amount);
        }
    }

    /// <summary>All of it, or less what a popup is about to hand over: on this page, or at home after a first purchase.</summary>
    IEnumerable<long> RightAmounts(Server.Account account, string kind, Purse purse)
    {
        // A mystery box is the player's from its opening, and paid with the next game.
        long unpaid = State.extras.free.mystery is { } box && box.name == kind ? box.quantity : 0;
        long owned = (kind == Rewarditem.coins ? account.Coins : account.Diamonds) + unpaid;
        bool isHandedOverHere = purse.FindAncestorOfType<RewardcardView>() is not null
            || (Scenemanager.inLobby ? !life.IsHome : State.checkPanelExisInPanelQueue(Popup.firstinappreward));
        long heldBack = isHandedOverHere ? State.ownPurse.balance(kind) - State.ownPurse.shown(kind) : 0;

        // Of a level that a game brings the board hears nothing.
        long untold = Scenemanager.onBoard ? GiftsOfLevels(kind) - _giftsBefore.GetValueOrDefault(kind) : 0;
        return [owned, owned - heldBack, owned - untold, owned - heldBack - untold];
    }

    string? Compare(Func<string, Purse, IEnumerable<long>> rightAmountsOn)
    {
        if (!Connection.isLobbyLoaded || Adstep.isOnScreen)
            return null;
        return Kinds.SelectMany(row => Drawn(row.Kind), (row, purse) =>
        {
            string[] right = [.. rightAmountsOn(row.Kind, purse).Select(amount => Matchmaking.getBetAmuntInKM(amount))];
            return right.Contains(purse.Text) ? null : $"{purse.Name} shows {purse.Text} {row.Kind}, and not {right[0]}.";
        }).FirstOrDefault(difference => difference is not null);
    }

    /// <summary>What lies behind a tray nobody reads.</summary>
    IEnumerable<Purse> Drawn(string kind)
    {
        var picture = Art.Picture(Kinds.First(row => row.Kind == kind).Picture);
        return life.Game.Window.GetVisualDescendants().OfType<Purse>()
            .Where(purse => purse.IsEffectivelyVisible && !Idle.GetIsPaused(purse) && purse.Picture == picture);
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

    void ChangeScene()
    {
        _isOnBoard = Scenemanager.onBoard;
        foreach (var (kind, _) in Kinds)
            _giftsBefore[kind] = GiftsOfLevels(kind);
    }

    void Read(string kind, long amount)
    {
        long before = _read.GetValueOrDefault(kind, amount);
        _read[kind] = amount;
        if (amount >= before)
            return;
        _fallen[kind] = _fallen.GetValueOrDefault(kind) + before - amount;
        life.Note($"sees {before - amount} {kind} go: {amount}");
    }

    long GiftsOfLevels(string kind) =>
        life.Account is { } account ? life.Game.World.Server.Ledger.Sum(account, kind, Server.Reasons.Level) : 0;

    long Paid(string kind) => life.Account is not { } account ? 0 : -life.Game.World.Server.Ledger.RowsOf(account)
        .Where(row => row.Change.Name == kind && row.Change.Quantity < 0)
        .Sum(row => row.Change.Quantity);
}
