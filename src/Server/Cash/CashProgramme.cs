namespace Server;

/// <summary>Tells every client that the programme is closed.</summary>
public sealed class CashProgramme
{
    public CashProgramme(GameServer server)
    {
        server.Rules.Writing += (_, rules) =>
        {
            rules["cashWithDraw"] = false;
            rules.Section("promotionPanel")["cashWithDraw"] = false;
        };
        server.Profiles.WritingOwn += (_, profile, _) =>
        {
            profile.Section("stats")["withDraw"] = false;
            profile.Section("stats")["nuzoProgramJoined"] = false;
        };
    }
}
