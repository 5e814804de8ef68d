using Rules;

namespace Server;

/// <summary>An account on one seat of one board.</summary>
public sealed class Player(Account account, int seat, Extras extras)
{
    public Account Account => account;

    public int Seat { get; internal set; } = seat;

    public Extras Extras => extras;

    public bool HasExtras => extras != new Extras();

    /// <summary>From which the seat was asked for.</summary>
    internal string DeviceHash { get; set; } = "";

    public bool IsPerson => !account.IsResident;

    /// <summary>A resident whom nobody invited: it gives up its seat in a waiting room when a person comes.</summary>
    public bool IsStandIn { get; internal set; }

    /// <summary>As <see cref="Session.FollowsSeat"/>, of the client with which they came last: they may be away when the game starts.</summary>
    internal bool FollowsSeat { get; set; }

    public int UndoCount { get; internal set; } = extras.FreeUndo ? Dice.FreeUndo : 0;

    public bool HasFreeSix { get; internal set; } = extras.FreeSix;

    /// <summary>The person let a clock run out, and the server plays for them until they switch that off.</summary>
    public bool IsAutoPlay { get; internal set; }

    /// <summary>The game is counted and paid: nothing is at stake for this player any more.</summary>
    public bool IsSettled { get; internal set; }

    /// <summary>Gave the search up before anybody had rolled, and has the bet back.</summary>
    public bool HasWithdrawn { get; internal set; }

    /// <summary>Finished early and was told so. The board is closed on their screen.</summary>
    public bool HasSeenResult { get; internal set; }

    /// <summary>How long the game took until this player's place was decided. Points are paid by it, and it is what the player is told.</summary>
    internal int? SecondsPlayed { get; set; }

    /// <summary>What the cash programme has paid for the place, to be named in the result.</summary>
    internal (int Place, int Points) PointsWon { get; set; }

    /// <summary>A request to leave has been refused because it may have crossed the start.</summary>
    internal bool IsWarnedOfStart { get; set; }

    /// <summary>What the mystery box has paid at the start.</summary>
    internal Reward? MysteryPaid { get; set; }

    /// <summary>What the last accepted roll or move of this player's latest turn looked like, to know a second delivery of it.</summary>
    internal string? LastRequest { get; set; }
}
