namespace Game;

/// <summary>What a game is, and what it is played for.</summary>
/// <param name="players">The number of seats; 0 while it is not known.</param>
/// <param name="isVip">It began in the members' rooms.</param>
public sealed record Gameterms(
    string modeType, int betAmount, int players = 0, bool isPrivate = false, bool isTeam = false, bool isVip = false)
{
    public const int usualBet = 500;

    public static readonly Gameterms usual = new(Gametype.classic, usualBet);

    /// <summary>Two partners who look for two others.</summary>
    public bool isTeamUp => isTeam && !isPrivate;
}
