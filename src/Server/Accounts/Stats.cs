/*
 * Holds an account's game counts, which are stored as they are set, and derives the win percentage
 * from two of them.
 */
using System.Text.Json.Serialization;

namespace Server;

public sealed class Stats
{
    public int GamesPlayed { get; set; }

    public int GamesWon { get; set; }

    public int TwoPlayerWon { get; set; }

    public int FourPlayerWon { get; set; }

    public int PrivateWon { get; set; }

    public int TeamWon { get; set; }

    public int PawnsKilled { get; set; }

    public int WinStreak { get; set; }

    /// <summary>
    /// Rounded down: 2 wins in 3 games give 66.
    /// </summary>
    [JsonIgnore]
    public int WinPercent => GamesPlayed == 0 ? 0 : GamesWon * 100 / GamesPlayed;
}
