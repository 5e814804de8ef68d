/*
 * Plays a chat server with other habits by editing, dropping, doubling or holding frames on the
 * wire, and checks that the client still shows and stores each message the right number of times.
 * The wire is usually bent first, then messages are exchanged, and then the line is cut or a new
 * sqliteVersion is announced so that the client must compare its store with what the server sends
 * again. The results are read from the local database, the unread count and the pages.
 */
using System.Text.Json.Nodes;

namespace Game.Tests;

/// <summary>What another server may do with messages and links, and ours never does.</summary>
public sealed class OtherChatServerTests
{
    const string Down = "The chat is out of reach right now.";

    [AvaloniaTheory]
    [InlineData("Friend Requests")]
    [InlineData("System")]
    public void A_line_that_stays_down_is_named_at_once_and_no_list_passes_for_empty(string row)
    {
        using var game = new Testgame();
        // The line goes down before the client ever reaches home, so there is no earlier list to
        // fall back on.
        game.World.Wire.TakeDown(LineKind.Chat);
        game.GoHome().TapEach("Social");
        game.PassUntil(() => game.Sees(Down), atMost: 5);
        game.TapEach(row, "Home");
        Assert.True(game.Sees(Down));

        game.World.Wire.Mend();
        game.TapEach("Social");
        game.PassUntil(() => !game.Sees(Down));
    }

    /// <summary>
    /// The server's list runs three, two, one, and the last two share the time 10. Sorting by time
    /// alone leaves their order open, so the list has to be turned round to get one, two, three.
    /// </summary>
    [AvaloniaFact]
    public void A_history_that_lists_the_newest_first_keeps_its_order_within_a_second()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.World.Wire.Edit("getRoomMessagesSent", frame =>
        {
            JsonObject said(string text, int at) => new() { ["roomId"] = $"{frame["roomId"]}", ["message"] = text, ["createdAt"] = at };
            frame["data"] = new JsonArray(said("three", 20), said("two", 10), said("one", 10));
        });
        game.Receive(omar, "forgotten");
        // Another sqliteVersion makes the client drop its stored messages, so the talk is filled
        // from the edited history; that is why "forgotten" is missing from the result.
        game.Hear("rulesSent", """{"sqliteVersion":"newer"}""").TapEach("Social", "Omar: forgotten");

        var stored = Database.instance.readMessageFromLocalDataBaseAgainstThread(Database.instance.getRoomId(omar.Id)!);
        Assert.Equal(["one", "two", "three"], stored.Select(message => message.message));
    }

    [AvaloniaFact]
    public void A_message_that_only_the_server_has_named_is_there_once_however_often_it_comes()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        foreach (string name in new[] { "newMessagesSent", "getRoomMessagesSent" })
            game.World.Wire.Edit(name, nameByServer);
        // Each push comes twice, on top of the history that lists the same messages again.
        game.World.Wire.Double("newMessagesSent");
        game.Receive(omar, "one");
        game.TalkTo("Omar");
        game.SendMessage("mine");
        game.Hear("rulesSent", """{"sqliteVersion":"1@7"}""").Pass(1);
        game.TapEach("Back", "Write to Omar");

        var stored = Database.instance.readMessageFromLocalDataBaseAgainstThread(Database.instance.getRoomId(omar.Id)!);
        Assert.Equal(["one", "mine"], stored.Select(message => message.message));

        // Takes away the client's own name and number and leaves an _id. It is built from the
        // messageId, so a push and the history give the same message the same name.
        static void nameByServer(JsonObject frame)
        {
            foreach (var message in frame["data"]!.AsArray().Select(message => message!.AsObject()))
            {
                message["_id"] = $"server {message["messageId"]}";
                message.Remove("messageId");
                message.Remove("number");
            }
        }
    }

    /// <summary>
    /// Two equal texts without names are two messages. The repeat after the cut must neither merge
    /// them into one nor raise the count to four.
    /// </summary>
    [AvaloniaFact]
    public void Messages_without_names_are_there_as_often_as_they_were_written_though_no_confirmation_arrives()
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        var omar = game.Buddy("Omar").Account;
        game.World.Wire.Edit("newMessagesSent", frame =>
        {
            foreach (var message in frame["data"]!.AsArray().Select(message => message!.AsObject()))
            {
                message.Remove("messageId");
                message.Remove("number");
            }
        });
        // The server never learns that the messages were read, so it sends them again once the
        // line is back.
        game.World.Wire.Drop("markAsRead");
        game.Receive(omar, "ha");
        game.Receive(omar, "ha");
        Assert.Equal(2, Chatthreadsmanager.instance.myUnreadCount);
        game.World.Wire.Cut(LineKind.Chat);
        game.Pass(3);

        // The last push holds both messages, which proves that the repeat really took place before
        // the count is checked again.
        Assert.Equal(2, game.World.Wire.Sent("newMessagesSent")[^1]["data"].Items.Count);
        Assert.Equal(2, Chatthreadsmanager.instance.myUnreadCount);
    }

    /// <summary>
    /// The first two cases shift the server's clock an hour back or ahead. The third keeps the
    /// clock but loses the room's answers.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(-3600, false)]
    [InlineData(3600, false)]
    [InlineData(0, true)]
    public void A_message_arrives_once_though_the_server_tidies_it_and_has_another_time(int clock, bool isMute)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        var omar = new Penpal(game.Buddy("Omar"));
        var wire = game.World.Wire;
        game.TalkTo("Omar");
        game.SendMessage("first");
        game.Pass(1);
        // Either way the second message gets no normal confirmation, so the client must find out
        // by itself whether it has arrived.
        if (isMute)
            wire.Drop("getRoomByIdSent");
        else
            wire.Hold(message => message.Line == LineKind.Chat);
        // The two spaces come back as one, so comparing the sent text with the history letter by
        // letter would find no match and send the message again.
        game.SendMessage("two  words");
        game.Pass(1);
        if (!isMute)
        {
            wire.Mend();
            wire.Edit("getRoomMessagesSent", history =>
            {
                // Shifts every time in the history, so a match by nearness in time would fail as
                // well.
                foreach (var message in history["data"]!.AsArray())
                    message!["createdAt"] = (long)message["createdAt"]! + clock;
            });
            wire.Cut();
        }

        // Leaves time for needless repeats, which would show up as a third entry with the penpal
        // or in the store.
        game.Pass(25);
        Assert.Equal(["first", "two words"], omar.Read.Select(message => message.Text));
        Assert.Equal(2, Database.instance.getThreadMessageCount(Database.instance.getRoomId(omar.Id)!));
    }

    /// <summary>
    /// In both cases the client lacks a usable answer about the room. If it repeated the deletion
    /// after the cut, it would take "new" away too.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("the answer names no room")]
    [InlineData("the answer is lost")]
    public void A_talk_is_deleted_once_and_what_is_said_afterwards_stays(string mishap)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(omar, "old");
        if (mishap == "the answer is lost")
            game.World.Wire.Drop("getRoomByIdSent");
        else
            game.World.Wire.Edit("getRoomByIdSent", answer => answer["data"] = new JsonArray());
        game.TapEach("Social", "Omar: old", "Delete the messages", "Yes");
        game.Receive(omar, "new");
        game.World.Wire.Cut(LineKind.Chat);
        game.Pass(3);

        // Has the talk read anew from the server, so the check covers what is left there and not
        // only the local copy.
        game.Hear("rulesSent", """{"sqliteVersion":"newer"}""").TapEach("Omar: new");
        Assert.Equal("new", Assert.Single(Database.instance.readMessageFromLocalDataBaseAgainstThread(Database.instance.getRoomId(omar.Id)!)).message);
    }

    [AvaloniaFact]
    public void The_welcome_of_a_room_that_was_made_during_a_game_is_there_once()
    {
        using var game = Testgame.AtHome().Host();
        string slug = $"u2_{game.Account.Id}";
        // These fields are spliced into both frames below, so the room's creation and the later
        // push carry the same welcome, without a message name to compare by.
        const string Welcome = """
            "creator":"Ann","creatorId":"u2","roomId":"r9","room":"Ann","message":"Hello","emoji":-1,"type":1,"status":0,"createdAt":1700000000
            """;
        game.Hear("roomCreated", $$"""{ {{Welcome}}, "serverRoomId":"r9","roomName":"Ann","slug":"{{slug}}" }""").Leave();
        // The push goes over the chat line, which has to be connected again after leaving the
        // board.
        game.PassUntil(() => Websocketconnection.link.connected);
        game.World.Wire.Send("newMessagesSent", $$"""{"slug":"{{slug}}","data":[{ {{Welcome}} }]}""", LineKind.Chat);
        game.Pass(.2);

        Assert.Single(Database.instance.readMessageFromLocalDataBaseAgainstThread("r9"));
    }

    [AvaloniaFact]
    public void A_rooms_plain_picture_stays_when_the_list_of_buddies_has_none()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(omar, "Hello");
        var room = Database.instance.getRoomWith(omar.Id)!;
        game.World.Wire.Send("getRoomByIdSent", $$$"""
            {"data":[{"id":"{{{room.serverRoomId}}}","room":"Omar","slug":"{{{room.slug}}}",
            "userProfile":{"image":"{{{game.World.Address}}}club/art/theme-reef.webp"}}]}
            """, LineKind.Chat);
        game.TapEach("Social");
        game.PassUntil(() => State.friendsAreKnown);
        // The wait lets the list of buddies, which has no picture, take effect first; otherwise
        // the check could pass before anything was able to overwrite the room's picture.
        game.Pass(1);

        game.PassUntil(() => game.Find<ThreadRow>().face.Picture is not null, atMost: 5);
    }

    [AvaloniaFact]
    public void Without_short_links_the_player_is_told_and_gets_the_long_one()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Answer("/shortLinks", 404);
        game.TapEach("Social", "Game buddies", "Invite and earn");

        Assert.True(game.Sees("No short link could be made, so you get the long one."));
        // The address shown is parsed and compared as a link, so it must carry the player's own
        // referral and not merely look like one.
        Assert.Equal(Gamelink.ofReferral(), Gamelink.read(new(game.Find<ReferralView>().link.Text!)));
    }
}
