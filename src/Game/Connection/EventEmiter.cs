using System.Security.Cryptography;

namespace Game;

/// <summary>How long an event that could not be sent yet is still wanted.</summary>
public enum Lasts
{
    /// <summary>Until the game or the joining is forgotten, or a maintenance begins: sent later, it could stake coins unasked.</summary>
    game,

    /// <summary>For as long as this player stays signed in.</summary>
    signIn,

    /// <summary>Until the server has it, also through a lost line and the end of the program. It may arrive twice.</summary>
    delivery,
}

/// <summary>An event that waits to go to the game server. Two entries are never equal: an answer releases only its own.</summary>
public class EventEmiter(string name, string json, Lasts lasts = Lasts.game)
{
    public readonly string eventName = name;
    public readonly string data = json;
    public readonly Lasts lasts = lasts;

    /// <summary>
    /// It asks for its acknowledgement under this number each time, so that a server can tell a repeat. None where a repeat pays nothing
    /// and nobody else hears of it.
    /// </summary>
    public int? id { get; init; } = lasts == Lasts.delivery || name is "requestGameBuddy" or "challengeFriend" or "ejectVipBoardMember"
        ? RandomNumberGenerator.GetInt32(Packets.FirstClaimId, Packets.LastClaimId)
        : null;

    /// <summary>It is a spaced event that has gone out and waits for its release.</summary>
    public bool isFired;
    public DateTimeOffset firedAt;
    public bool wasSentAgain;
    public bool isAcknowledged;

    /// <summary>None while it waits.</summary>
    public Sending? sending;

    /// <summary>What the server makes of it has been heard. Whoever sends it knows by what.</summary>
    public bool isAnswered;

    /// <summary>How long it has been waiting for its release, or had to.</summary>
    public double secondsOut => isFired ? (GameLoop.Now - firedAt).TotalSeconds : 0;

    /// <summary>The line was lost before the server had acknowledged it, and it doesn't go out again.</summary>
    public Action? onLost { get; set; }

    /// <summary>Gets what the acknowledgement carries, once.</summary>
    public Action<Payload>? onAnswer { get; init; }

    /// <summary>
    /// It pays nothing, and comes to the same however often a server hears it. So it goes out again if the line may have lost it.
    /// A picture can cost gems, and is followed by its <see cref="Upload"/>.
    /// </summary>
    public bool isHarmlessTwice =>
        eventName is "acceptGameBuddy" or "rejectGameBuddy" or "removeGameBuddy" or "requestGameBuddy"
            or "challengeFriend" or "ejectVipBoardMember" or "joinRamadanRank" or "selectDice"
        || (eventName is Profileedit.eventName && !Payload.Parse(data).Has("image"));

    /// <summary>It acts on the player's seat, and is void once that board was left or rebuilt.</summary>
    public bool isGameplay => eventName is "movePawn" or "rollDice" or "leaveBoard" or "updateAutoPlay";

    /// <summary>It keeps a distance to the last of its kind, and holds up all behind it until it is released.</summary>
    public bool isSpaced => isGameplay || eventName is "collectReferralReward";
}
