/*
 * Turns a path of the game into a short key kept per account, and answers on the web for short and
 * long links. Shorten stores the path and hands out the key; Lookup finds the path by its key, and
 * then Resolve gives the full link as JSON or Explain gives a text for a browser. Apart from the
 * web, TermsOf tells a session the mode and bet of a waiting board whose code it names.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Rules;
using Wire;

namespace Server;

/// <summary>Short links, and what a link's board would cost. Only the game's own paths are kept, so no link can lead elsewhere.</summary>
sealed partial class Links
{
    const int KeyLength = 16;

    readonly GameServer _server;
    readonly Allowance _shortening;

    public Links(GameServer server)
    {
        _server = server;
        _shortening = new(server.Time, times: 30, seconds: 3600);
        server.Database.Upgrade("links",
            "CREATE TABLE links (key TEXT PRIMARY KEY, account TEXT NOT NULL, path TEXT NOT NULL, UNIQUE (account, path))");
        server.Accounts.DeleteAlong("links");
        server.Web.Post("/shortLinks", Shorten);
        server.Web.Get("/shortLinks/*", call => Lookup(call, path => Resolve(call, path)));
        // The stored path goes unused here: Lookup just proves that the key exists, and Explain
        // shows the path that was called.
        server.Web.Get("/l/*", call => Lookup(call, _ => Explain(call)));
        server.Web.Get("/deepLinks/*", call => OwnPath().IsMatch(call.Address.AbsolutePath) ? Explain(call) : WebAnswer.NotFound);
        server.Main.OnAsked("sendBoardTerms", TermsOf);
        server.Rules.Writing += (reader, rules) =>
        {
            rules["tellsBoardTerms"] = true;
            rules["addressForOthers"] = new Uri(reader.Link("/")).LinkForOthers(server.Settings, "");
        };
    }

    /// <summary>The website that a link names may be a folder of its host.</summary>
    [GeneratedRegex(@"/deepLinks/(id[0-9a-f]{24}|(team|game)[0-9]{1,9})\z")]
    private static partial Regex OwnPath();

    static WebAnswer Resolve(WebCall call, string path) => WebAnswer.Json(new JsonObject { ["link"] = call.Address.Link(path) });

    /// <summary>For somebody who opens a link in a browser.</summary>
    WebAnswer Explain(WebCall call)
    {
        string link = call.Address.LinkForOthers(_server.Settings, call.Address.AbsolutePath);
        return WebAnswer.Text($"Zozi Nuzo\n\n./play {link}\n\nWindows, macOS:\ndotnet run --project src/Start -c Release -- {link}\n");
    }

    WebAnswer Shorten(WebCall call)
    {
        if (_server.Tokens.Owner(call.Bearer) is not { } account)
            return WebAnswer.Failure(401, "Only a player can make a link.");

        // The pattern is bound to the end of the path but not to its start, so
        // /folder/deepLinks/team42 passes, and /deepLinks/team42 is what gets stored.
        if (!Uri.TryCreate(Payload.Parse(call.Body)["link"].Text, UriKind.Absolute, out var link)
            || OwnPath().Match(link.AbsolutePath) is not { Success: true, Value: var path })
        {
            return WebAnswer.Failure(400, "This is no link of the game.");
        }

        // Counted after the checks above, so a request refused there costs nothing. Asking again
        // for a link that already has a key does count.
        if (!_shortening.TryUse(account.Id))
            return WebAnswer.Failure(429, "Too many links. Try again later.");

        object[] row = [account.Id, path];
        // The key is the third value but the first column, hence ?3, ?1, ?2. If the account has
        // shortened this path before, the insert is ignored and the new key is dropped, so the
        // query below must fetch the one that is stored.
        _server.Database.Execute("INSERT OR IGNORE INTO links VALUES (?3, ?1, ?2)", [.. row, Secrets.NewId()[..KeyLength]]);
        string key = _server.Database.Query("SELECT key FROM links WHERE account = ?1 AND path = ?2", found => found.GetString(0), row)[0];
        return WebAnswer.Json(new JsonObject { ["shortLink"] = call.Address.LinkForOthers(_server.Settings, $"/l/{key}") });
    }

    WebAnswer Lookup(WebCall call, Func<string, WebAnswer> answer) =>
        _server.Database.Query("SELECT path FROM links WHERE key = ?1", row => row.GetString(0), call.File) is [var path]
            ? answer(path)
            : WebAnswer.NotFound;

    /// <summary>Asking is no cheaper way to guess a code than joining.</summary>
    JsonObject TermsOf(Session session, Payload request)
    {
        var board = _server.Boards.WithCode(request["code"].Int);
        // MayTryCode stands first so that right and wrong codes both pass through it. The code of
        // a board that no longer waits counts as right, yet gets the same answer as a wrong one.
        if (!_server.Boards.MayTryCode(session, isRight: board is not null) || board is not { IsWaiting: true })
            return new() { ["isOpen"] = false };
        return new() { ["isOpen"] = true, ["modeType"] = board.Terms.Mode.Name(), ["betAmount"] = board.Terms.Bet };
    }
}
