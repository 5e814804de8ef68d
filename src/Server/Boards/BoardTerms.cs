using Rules;

namespace Server;

/// <summary>What a board is played for and by how many at most.</summary>
public sealed record BoardTerms(Mode Mode, int Bet, int SeatCount, bool IsTeam = false, bool IsPrivate = false, bool IsVip = false)
{
    /// <summary>Strangers are being matched for it: there is no code and no waiting room.</summary>
    public bool IsSearch => !IsTeam && !IsPrivate;

    /// <summary>A VIP room is private only by name: strangers meet there.</summary>
    public bool IsAmongFriends => IsPrivate && !IsVip;
}
