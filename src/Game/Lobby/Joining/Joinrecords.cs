using System.Text.Json.Serialization;

namespace Game;

/// <summary>What a player brings to a board besides the bet. Every request ends with it, as it is when the request is made.</summary>
public abstract record Joinextras
{
    [JsonPropertyOrder(1)]
    public bool freeUndo { get; } = state.userHaveFreeUndo;

    [JsonPropertyOrder(1)]
    public bool freeSix { get; } = state.userHaveFreeSix;

    [JsonPropertyOrder(1)]
    public string mysteryRewardName { get; } = state.mysteryReward?.name ?? "";

    [JsonPropertyOrder(1)]
    public int mysteryRewardQuantity { get; } = state.mysteryReward?.quantity ?? 0;
}

/// <summary>The same for the VIP rooms, whose requests name only what there is.</summary>
public abstract record Vipextras
{
    [JsonPropertyOrder(1), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool freeUndo { get; } = state.userHaveFreeUndo;

    [JsonPropertyOrder(1), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool freeSix { get; } = state.userHaveFreeSix;

    [JsonPropertyOrder(1), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public string? mysteryRewardName { get; } = state.mysteryReward?.name;

    [JsonPropertyOrder(1), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public int mysteryRewardQuantity { get; } = state.mysteryReward?.quantity ?? 0;
}

public sealed record Joinpublicboard(int playerType, int locationId, string modeType, int betAmount, List<string> players) : Joinextras;

public sealed record Team(string accessType, string modeType, int betAmount, string code) : Joinextras;

public sealed record PrivateGame(
    string modeType, int betAmount, string code, string inviteeId, [property: JsonPropertyOrder(2)] bool isVipBoard = false) : Joinextras;

/// <summary>The one form in which a request of any kind is repeated.</summary>
public sealed record Gamejoinrequest(
    int playerType, int locationId, string modeType, int betAmount, string accessType, string inviteeId, List<string> players) : Joinextras;
