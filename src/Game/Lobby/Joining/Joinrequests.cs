namespace Game;

// What a player brings to a board besides the bet: a free undo, a free six, a mystery reward. Every request ends with them.

public sealed record Joinpublicboard(
    int playerType,
    int locationId,
    string modeType,
    int betAmount,
    List<string> players,
    bool freeUndo,
    bool freeSix,
    string mysteryRewardName = "",
    int mysteryRewardQuantity = 0);

public sealed record Team(
    string accessType,
    string modeType,
    int betAmount,
    string code,
    bool freeUndo,
    bool freeSix,
    string mysteryRewardName = "",
    int mysteryRewardQuantity = 0);

public sealed record PrivateGame(
    string modeType,
    int betAmount,
    string code,
    string inviteeId,
    bool freeUndo,
    bool freeSix,
    string mysteryRewardName = "",
    int mysteryRewardQuantity = 0,
    bool isVipBoard = false);

/// <summary>The one form in which a request of any kind is repeated.</summary>
public sealed record Gamejoinrequest(
    int playerType,
    int locationId,
    string modeType,
    int betAmount,
    string accessType,
    string inviteeId,
    List<string> players,
    bool freeUndo,
    bool freeSix,
    string mysteryRewardName = "",
    int mysteryRewardQuantity = 0);
