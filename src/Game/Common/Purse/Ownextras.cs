namespace Game;

/// <summary>
/// What ads have earned for the next game. It is the player's until a game begins that was asked for with it, and again if that game comes
/// to no end. No detour, maintenance or restart of the program changes that.
/// </summary>
public sealed record Ownextras
{
    public static readonly Ownextras none = new();

    /// <summary>For the next game.</summary>
    public Gameextras free { get; init; } = new();

    /// <summary>What the last request for a seat has named of it.</summary>
    public Gameextras named { get; init; } = new();

    /// <summary>It went with a game whose end the player doesn't know yet.</summary>
    public Gameextras taken { get; init; } = new();

    /// <summary>As <see cref="Users.gamesWithExtras"/>, before that request.</summary>
    public int? gamesBefore { get; init; }

    /// <param name="text">As <see cref="write"/> has it. Older programs have written the first part alone.</param>
    public static Ownextras read(string text)
    {
        string[] parts = [.. text.Split(';'), "", "", ""];
        return new()
        {
            free = Gameextras.read(parts[0]),
            named = Gameextras.read(parts[1]),
            taken = Gameextras.read(parts[2]),
            gamesBefore = int.TryParse(parts[3], out int games) ? games : null,
        };
    }

    public string write() => $"{free.write()};{named.write()};{taken.write()};{gamesBefore}";

    /// <summary>It may be repeated when its game has begun already.</summary>
    public Ownextras request(int? games) =>
        free.isEmpty ? none : new() { free = free, named = free, gamesBefore = named.isEmpty ? games : gamesBefore };

    /// <summary>A game has begun, or was played unheard. It may have been asked for on another computer.</summary>
    /// <param name="games">As <see cref="Users.gamesWithExtras"/>, with this game.</param>
    /// <param name="lacksUndo">The player was led to a board without a free undo. That decides where the server doesn't tell more.</param>
    public Ownextras begin(int? games, bool lacksUndo = false)
    {
        bool isAnother = games is null ? lacksUndo && named.hasUndo : games <= gamesBefore;
        return isAnother ? giveBack() : this with { free = free.without(named), named = new(), taken = taken.and(named) };
    }

    /// <summary>The player knows how the game ended.</summary>
    public Ownextras end() => new() { free = free };

    /// <summary>No game came of the request, or the server has called it off.</summary>
    public Ownextras giveBack() => new() { free = free.and(taken) };
}

public sealed partial class Multiplayersettings
{
    /// <summary>Whose extras these are.</summary>
    string? extrasOwner;

    public Ownextras extras
    {
        get
        {
            if (extrasOwner != connection.getuserId())
            {
                extrasOwner = connection.getuserId();
                field = Ownextras.read(Device.Preferences.GetText(extrasPreference));
            }

            return field;
        }
        set
        {
            if (extras == value)
                return;
            field = value;
            Device.Preferences.SetText(extrasPreference, value.write());
        }
    } = Ownextras.none;

    public bool userHaveFreeUndo { get => extrasHere.hasUndo; set => extrasHere = extrasHere with { hasUndo = value }; }

    public bool userHaveFreeSix { get => extrasHere.hasSix; set => extrasHere = extrasHere with { hasSix = value }; }

    public Rewarditem? mysteryReward { get => extrasHere.mystery; set => extrasHere = extrasHere with { mystery = value }; }

    /// <summary>A search may have died with its line, and its game may have used them up unseen. The profile that is on its way tells.</summary>
    public bool mayLackExtras => awaitsOwnProfile && extras != Ownextras.none;

    static string extrasPreference => "gameextras" + connection.getuserId();

    /// <summary>Those of the game that has begun, or else of the next.</summary>
    Gameextras extrasHere
    {
        get => board.gameStarted ? extras.taken : extras.free;
        set => extras = board.gameStarted ? extras with { taken = value } : extras with { free = value };
    }

    /// <summary>
    /// It has turned out what has become of them. The purse counts a box from its opening until it is paid, so then a profile must tell what
    /// the player has.
    /// </summary>
    public void correctExtras(Ownextras known)
    {
        bool isNews = known.free != extras.free;
        extras = known;
        if (isNews)
            requestOwnProfile();
    }

    /// <summary>Until the game begins no balance counts the box, and none is told when it does. So the purse adds it again.</summary>
    public void countUnpaidBox(Payload balances)
    {
        if (extras.free.mystery is { name: Rewarditem.coins or Rewarditem.diamonds } box && balances.Has(box.name))
            purse.credit(box);
    }
}
