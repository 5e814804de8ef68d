/*
 * Lets a player delete their own account by either of two messages on the main line; both delete
 * it and dismiss the session, and only "deleteAccount" is answered.
 */
using Wire;

namespace Server;

public sealed class AccountDeletion
{
    readonly GameServer _server;

    public AccountDeletion(GameServer server)
    {
        _server = server;
        server.Main.On("deleteAccount", DeleteAndTell);
        server.Main.On("deleteUserInformation", (session, _) => Delete(session));
    }

    void DeleteAndTell(Session session, Payload request)
    {
        Delete(session);
        session.Send("accountDeleted");
    }

    void Delete(Session session)
    {
        _server.Accounts.Delete(session.Account);
        _server.Main.Dismiss(session);
    }
}
