namespace Server;

/// <summary>Whom a list of acquaintances names first when it can't name all.</summary>
static class Foremost
{
    /// <summary>The ids of all who are here, then of those with whom the player has written or played last. Some may be strangers.</summary>
    public static IEnumerable<string> For(GameServer server, Account player)
    {
        foreach (var session in server.Main.Sessions)
            yield return session.Account.Id;
        foreach (var resident in server.Residents.All.Where(server.Feature<ResidentHours>().IsHere))
            yield return resident.Id;
        foreach (string partner in server.Feature<Mailboxes>().LatestPartnersOf(player))
            yield return partner;
    }
}
