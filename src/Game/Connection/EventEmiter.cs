namespace Game;

/// <summary>An event that waits to go to the game server. Two entries are never equal: an answer releases only its own.</summary>
public sealed class EventEmiter(string name, string json)
{
    public readonly string eventName = name;
    public readonly string data = json;

    /// <summary>It is a spaced event that has gone out and waits for its release.</summary>
    public bool isFired;

    public bool wasSentAgain;

    public bool isAcknowledged;

    /// <summary>It acts on the player's seat, and is void once that board was left or rebuilt.</summary>
    public bool isGameplay => eventName is "movePawn" or "rollDice" or "leaveBoard" or "updateAutoPlay";

    /// <summary>It keeps a distance to the last of its kind, and holds up all behind it until it is released.</summary>
    public bool isSpaced => isGameplay || eventName is "collectReferralReward";

    /// <summary>
    /// It is still wanted when a maintenance is over. Nothing about a board is: it would stake coins for a player who has long
    /// walked away. Nor is a deletion, of which the player was told that it has not been answered.
    /// </summary>
    public bool outlivesMaintenance => !concernsBoard && eventName != "deleteAccount";

    bool concernsBoard =>
        isGameplay || eventName is "startGame" or "challengeFriend"
        || eventName.Contains("Board", StringComparison.Ordinal) || eventName.Contains("Team", StringComparison.Ordinal);
}
