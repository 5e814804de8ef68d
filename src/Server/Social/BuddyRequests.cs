/*
 * Carries a buddy request from asking to its end; while it is open it has a row in buddy_requests.
 * Ask, reached from a board or called by other code, stores the row, or accepts at once if the
 * other has already asked. Accept swaps the row for a friendship in Buddies and introduces the two
 * to each other, while Reject deletes it and tells the inviter. Asked, Accepted and Rejected are
 * raised after the table has been changed.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A request is made at a board, and stays open until it is answered there or in the lobby.</summary>
public sealed class BuddyRequests
{
    /// <summary>The newest. The others follow as these are answered.</summary>
    const int MostListed = 100;

    readonly GameServer _server;
    readonly Buddies _buddies;
    readonly Acquaintances _acquaintances;

    /// <summary>For each pair. A client offers its key three times.</summary>
    readonly Allowance _asking;

    internal BuddyRequests(GameServer server)
    {
        _server = server;
        // The key is an ordered pair, so A asking B uses up nothing of B asking A.
        _asking = new(server.Time, times: 3, seconds: 60);
        _buddies = server.Feature<Buddies>();
        _acquaintances = server.Feature<Acquaintances>();
        // AUTOINCREMENT keeps SQLite from giving a deleted row's id to a later request, so an id
        // from an old list can't reject a newer one.
        server.Database.Upgrade("buddyRequests",
            """
            CREATE TABLE buddy_requests (
                id INTEGER PRIMARY KEY AUTOINCREMENT, invitee TEXT NOT NULL, inviter TEXT NOT NULL, at INTEGER NOT NULL,
                UNIQUE (invitee, inviter))
            """,
            "CREATE INDEX buddy_requests_of_inviter ON buddy_requests (inviter)",
            "CREATE INDEX buddy_requests_by_age ON buddy_requests (invitee, id)");
        server.Accounts.DeleteAlong("buddy_requests", "invitee", "inviter");
        server.Boards.On("isFriendBuddy", TellWhetherKnown);
        server.Boards.OnClaim("requestGameBuddy", AskAtBoard);
        server.Main.On("acceptGameBuddy", OnAccept);
        server.Main.On("rejectGameBuddy", Reject);
        server.Chat.On("getFriendRequests", (session, _) => SendList(session));
    }

    /// <summary>Who asks, and who is asked.</summary>
    public event Action<Account, Account>? Asked;

    /// <summary>Who had asked, and who has accepted.</summary>
    public event Action<Account, Account>? Accepted;

    /// <summary>Who has rejected a request.</summary>
    public event Action<Account>? Rejected;

    public int CountFor(Account invitee) =>
        (int)_server.Database.Number("SELECT count(*) FROM buddy_requests WHERE invitee = ?1", invitee.Id);

    public bool IsOpen(Account inviter, Account invitee) =>
        _server.Database.Number("SELECT 1 FROM buddy_requests WHERE invitee = ?1 AND inviter = ?2", invitee.Id, inviter.Id) == 1;

    /// <summary>Two who ask each other have both said yes.</summary>
    public void Ask(Account inviter, Account invitee)
    {
        // The roles are swapped for Accept: if B has asked A and A now asks B, B's request is
        // accepted and no second row is written. Accept stands last because it changes the table.
        if (inviter == invitee || _acquaintances.Know(inviter, invitee) || Accept(inviter: invitee, invitee: inviter))
            return;

        // The pair is unique, so a repeated request is ignored here and keeps its first id and
        // time. The message and the event below still go out.
        _server.Database.Execute(
            "INSERT OR IGNORE INTO buddy_requests (invitee, inviter, at) VALUES (?1, ?2, ?3)",
            invitee.Id, inviter.Id, _server.Now.ToUnixTimeSeconds());
        // The message names the inviter's seat, so it is sent if the inviter sits at the invitee's
        // board. Otherwise the request just waits in the list.
        if (_server.Boards.Of(invitee)?.PlayerOf(inviter) is { } asker)
            _server.Main.Send(invitee.Id, "gameBuddyRequested", new JsonObject { ["inviterId"] = inviter.Id, ["locationId"] = asker.Seat });
        _server.Tell(Asked, listener => listener(inviter, invitee));
    }

    /// <summary>False if there is no such request.</summary>
    public bool Accept(Account inviter, Account invitee)
    {
        const string Request = "FROM buddy_requests WHERE invitee = ?1 AND inviter = ?2";
        if (!IsOpen(inviter, invitee))
            return false;

        // In one transaction, so that a failure can't delete the request without making the
        // friendship. An exception in it also stops the messages and the event below.
        _server.Database.Transaction(() =>
        {
            _server.Database.Execute($"DELETE {Request}", invitee.Id, inviter.Id);
            _buddies.Join(inviter, invitee);
        });
        if (_server.Boards.Of(inviter) is not null)
            Introduce(invitee, to: inviter, "gameBuddyAccepted");
        Introduce(invitee, to: inviter);
        Introduce(inviter, to: invitee);
        _server.Tell(Accepted, listener => listener(inviter, invitee));
        return true;
    }

    static Player? Named(Board board, Payload id) => board.Players.FirstOrDefault(player => player.Account.Id == id.Text);

    void TellWhetherKnown(Board board, Player sender, Payload request)
    {
        if (Named(board, request["user"]) is not { } other)
            return;
        // Ask turns pairs away by this same test, so true means that a request would do nothing.
        bool isKnown = _acquaintances.Know(sender.Account, other.Account);
        board.Send(sender, "isFriendBuddySent", new JsonObject { ["isFriendBuddy"] = isKnown, ["locationId"] = other.Seat });
    }

    /// <summary>A seat outlasts the account of one who left and deleted it.</summary>
    void AskAtBoard(Board board, Player sender, Payload request)
    {
        // TryUse comes last, so an id that is not at the board, or whose account is gone, uses up
        // no try.
        if (Named(board, request["inviteeId"]) is { } other
            && _server.Accounts.Find(other.Account.Id) is { } invitee
            && _asking.TryUse((sender.Account.Id, invitee.Id)))
        {
            Ask(sender.Account, invitee);
        }
    }

    void OnAccept(Session session, Payload request)
    {
        var inviter = _server.Accounts.Find(request["inviterId"].Text ?? "");
        // Accepting twice is no error: the second time the row is gone but the two are buddies,
        // and the sender gets the introduction again. An unknown inviter or a request that isn't
        // open gets the error.
        if (inviter is not null && _buddies.Are(session.Account, inviter))
            Introduce(inviter, to: session.Account);
        else if (inviter is null || !Accept(inviter, session.Account))
            session.Send("acceptGameBuddyError", new() { ["message"] = "This request is no longer open." });
    }

    void Reject(Session session, Payload request)
    {
        const string Request = "FROM buddy_requests WHERE invitee = ?1 AND id = ?2";
        // The invitee is part of the condition, so a player can reject only a request addressed to
        // that player.
        object?[] values = [session.Account.Id, request["fId"].Long];
        // The inviter is read before the delete, as the row is the one place that says whom to
        // tell. If no row matches, nobody is told.
        if (_server.Database.Query($"SELECT inviter {Request}", row => row.GetString(0), values) is not [var inviter])
            return;

        _server.Database.Execute($"DELETE {Request}", values);
        _server.Main.Send(inviter, "gameBuddyRequestRejected");
        _server.Tell(Rejected, listener => listener(session.Account));
    }

    /// <summary>
    /// Built by a function of the viewer, because the picture depends on who looks.
    /// </summary>
    void Introduce(Account buddy, Account to, string name = "gameBuddyAcceptedReceiver") => _server.Main.Send(to.Id, name, viewer => new()
    {
        ["inviteeId"] = buddy.Id,
        ["buddyName"] = buddy.Name,
        ["image"] = buddy.PictureFor(viewer),
        ["isOnline"] = _acquaintances.IsOnline(buddy),
    });

    void SendList(Session session)
    {
        // Falling ids with a limit pick the newest 100, and the list is turned round below to run
        // from old to new. With ids 1 to 120 open, 21 to 120 are sent, 21 first.
        var open = _server.Database.Query(
            "SELECT id, inviter, at FROM buddy_requests WHERE invitee = ?1 ORDER BY id DESC LIMIT ?2",
            row => (Id: row.GetInt64(0), Inviter: row.GetString(1), At: StoredTime.Of(row.GetInt64(2))),
            session.Account.Id, MostListed);
        session.Send("friendRequestSent", new()
        {
            ["data"] = _server.List(Enumerable.Reverse(open), request =>
            {
                if (_server.Accounts.Find(request.Inviter) is not { } inviter)
                    return null;

                return new JsonObject
                {
                    ["id"] = $"{request.Id}",
                    ["sender"] = inviter.Name,
                    ["status"] = 0,
                    ["inviter"] = inviter.Id,
                    ["senderImage"] = inviter.PictureFor(session),
                    ["createdAt"] = request.At.ToString("O"),
                };
            }),
        });
    }
}
