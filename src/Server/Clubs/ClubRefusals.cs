namespace Server;

/// <summary>On the club line a refusal has no words. The main line carries them.</summary>
static class ClubRefusals
{
    /// <summary>For a request whose answer the client waits for.</summary>
    public static void RefuseInClubs(this GameServer server, Session session, string reason)
    {
        session.Send("blocked");
        server.Explain(session, reason);
    }

    public static void Explain(this GameServer server, Session session, string reason) =>
        server.Main.SessionOf(session.Account.Id)?.ShowError(reason);
}
