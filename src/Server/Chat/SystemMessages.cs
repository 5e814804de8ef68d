namespace Server;

/// <summary>The game's own words to a player. They wait in the "System" conversation, also for one who is away.</summary>
public sealed class SystemMessages(GameServer server)
{
    /// <param name="lines">A client translates each line that its word list has: names and numbers get lines of their own.</param>
    public void Send(Account account, params string[] lines)
    {
        if (account.IsResident)
            return;

        var room = ChatRoom.SystemOf(account.Id);
        server.Feature<Mailboxes>().Add(room, sender: "", new(string.Join('\n', lines)));
        server.Database.AfterCommit(() => server.Feature<Deliveries>().Deliver(room));
    }
}
