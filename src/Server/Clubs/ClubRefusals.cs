namespace Server;

/// <summary>On the club line a refusal has no words. The main line carries them.</summary>
static class ClubRefusals
{
    /// <summary>For a request whose answer the client waits for.</summary>
    public static void RefuseInClubs(this GameServer server, Session session, string reason, string? requestId = null)
    {
        session.Send("blocked");
        server.Explain(session, reason, requestId);
    }

    public static void Explain(this GameServer server, Session session, string reason, string? requestId = null) =>
        server.Main.SessionOf(session.Account.Id)?.ShowError(reason, requestId: requestId);
}
