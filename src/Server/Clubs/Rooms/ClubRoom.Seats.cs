namespace Server;

// The mic seats, and the channel in which those who sit there are heard.
public sealed partial class ClubRoom
{
    readonly Account?[] _seats;

    public RelayRoom Voice { get; }

    /// <summary>Null for a free one. Their number stays while the room is open, as no event could tell of more.</summary>
    public IReadOnlyList<Account?> Seats => _seats;

    /// <summary>Whom each visitor has silenced for themselves; their own id if they have muted their microphone.</summary>
    internal HashSet<(Account Listener, Account Speaker)> Mutes { get; } = [];

    /// <summary>The room is told of changed seats only in a while.</summary>
    internal bool ShowsSeatsLater => _seatList.IsPausing;

    /// <summary>A visitor moves here from any other seat. False if the seat is another's, or there is no such seat.</summary>
    public bool Sit(Account visitor, int position)
    {
        if (position < 0 || position >= _seats.Length || (_seats[position] ?? visitor) != visitor)
            return false;

        Free(visitor);
        _seats[position] = visitor;
        ShowSeats();
        return true;
    }

    /// <summary>False if the visitor had no seat.</summary>
    public bool Rise(Account visitor)
    {
        if (!Free(visitor))
            return false;

        ShowSeats();
        return true;
    }

    bool Free(Account visitor)
    {
        Mutes.Remove((visitor, visitor));
        int position = Array.IndexOf(_seats, visitor);
        if (position >= 0)
            _seats[position] = null;
        return position >= 0;
    }

    void ShowSeats()
    {
        Voice.LetSpeak(_seats.OfType<Account>().Select(speaker => speaker.Id));
        _seatList.Spread();
    }
}
