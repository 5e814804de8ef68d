namespace Game;

/// <summary>Asks for a profile. <c>fields</c> names the wanted parts, with blanks between them.</summary>
public sealed record Fetchprofile(string id, string fields)
{
    static string ownFields =>
        "FB.id assets stats apple hasPurchased levelUpReward Level imageUpdatePendingTime timeBasedAssets timeBasedRewards rankReward "
        + (state.enableRamdanRanks ? "ramadanRankReward " : "") + "dailyReward dailyMembershipReward countryId";

    /// <summary>The request for the own profile, as it travels.</summary>
    public static string own(bool withFriends = false) =>
        Json.write(new Fetchprofile(connection.getuserId(), withFriends ? ownFields + " friends" : ownFields));
}
