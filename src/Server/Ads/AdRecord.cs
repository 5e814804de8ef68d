using System.Text.Json.Serialization;

namespace Server;

/// <summary>What one account may still be paid for ads.</summary>
sealed class AdRecord
{
    /// <summary>The ads that the last finished game has left to watch, one entry for each. The offer is counted apart.</summary>
    public List<Reward> OnResult { get; set; } = [];

    public List<Reward> InLobby { get; set; } = [];

    public int OfferAdsLeft { get; set; }

    /// <summary>What the offer's first ad has paid. The second can only pay the same again.</summary>
    public List<Reward>? OfferWon { get; set; }

    /// <summary>From here on the card of a board pays again. Null before the first game.</summary>
    public DateTimeOffset? NextCard { get; set; }

    /// <summary>Null while the game runs.</summary>
    public DateTimeOffset? GameEnd { get; set; }

    /// <summary>The rungs that have been paid since the rules were last read.</summary>
    public List<Reward> Climbed { get; set; } = [];

    /// <summary>Those before that. A ladder that is open goes on where it stood: the rules are read anew at midnight too.</summary>
    public List<Reward> ClimbedBefore { get; set; } = [];

    public string Day { get; set; } = "";

    public int AdsOfDay { get; set; }
}

[JsonSerializable(typeof(AdRecord))]
sealed partial class AdRecords : JsonSerializerContext;
