namespace Game;

/// <summary>What a game is, and what it is played for.</summary>
/// <param name="players">The number of seats; 0 while it is not known.</param>
public sealed record Gameterms(string modeType, int betAmount, int players = 0, bool isPrivate = false, bool isTeam = false)
{
    public static readonly Gameterms usual = new(Gametype.classic, Multiplayersettings.usualBet);

    /// <summary>Two partners who look for two others.</summary>
    public bool isTeamUp => isTeam && !isPrivate;
}
