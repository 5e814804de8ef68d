using System.Text.Json.Serialization;

namespace Game;

/// <summary>Asks for a profile. <c>fields</c> names the wanted parts, with blanks between them.</summary>
public sealed record Fetchprofile(string id, string fields)
{
    const double patience = 20;

    /// <summary>An early finisher still waits for the last places. Servers take this question for the sign that the player has gone home.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool isAtBoard { get; } = Scenemanager.onBoard && connection.tellsWhatItHasHandled;

    public static string ownFields =>
        "FB.id assets stats apple hasPurchased levelUpReward Level imageUpdatePendingTime timeBasedAssets timeBasedRewards rankReward "
        + (state.enableRamdanRanks ? "ramadanRankReward " : "") + "dailyReward dailyMembershipReward countryId";

    /// <summary>The own fields don't name the id, and a server may send only what was asked for. Another player's always has it.</summary>
    public static bool isOwn(Payload profile) => profile["id"].Text is { } id ? id == connection.getuserId() : profile.Has("assets");

    /// <summary>Anybody's profile, in any scene; null if it doesn't come in time. Await it in a routine.</summary>
    public static async Task<Payload?> of(Component owner, string id, string fields)
    {
        var asked = new Linerequest("sendProfile", request(id, fields), "profileSent")
        {
            patience = patience,
            isHarmlessTwice = true,
            isAnsweredBy = profile => profile["id"].Text == id,
        }.ask();
        Routine.AtEnd(asked.withdraw);
        await owner.Until(() => !asked.isOpen);
        return asked.answer is null ? null : asked.payload;
    }

    public static string request(string id, string fields) => Json.write(new Fetchprofile(id, fields), Records.Default.Fetchprofile);
}
