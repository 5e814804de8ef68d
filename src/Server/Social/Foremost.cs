namespace Server;

/// <summary>Whom a list of acquaintances names first when it can't name all.</summary>
static class Foremost
{
    /// <summary>
    /// The ids of all who are here, then of the others with whom the player has had to do last. Those who are both come first: thousands
    /// may be here. Some may be strangers.
    /// </summary>
    public static IEnumerable<string> For(GameServer server, Account player)
    {
        var partners = server.Feature<Mailboxes>().LatestPartnersOf(player);
        foreach (string partner in partners.Where(server.Main.IsOnline))
            yield return partner;
        foreach (var session in server.Main.Sessions)
            yield return session.Account.Id;
        foreach (var resident in server.Residents.All.Where(server.Feature<ResidentHours>().IsHere))
            yield return resident.Id;
        foreach (string partner in partners)
            yield return partner;
    }
}
