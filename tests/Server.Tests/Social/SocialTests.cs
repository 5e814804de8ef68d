/*
 * Plays out what people do with each other: buddy requests, chat, referrals, presence, short links
 * and the residents who act on their own. Players speak over the main line, and over a second one
 * from On(LineKind.Chat) for rooms and messages; the tests read the answers by name or look into
 * the ledger and the database. Pair makes two buddies with an open room, and MessageIn and TextsIn
 * build and read the chat frames. Time moves with World.Pass, so limits and absences are played
 * through without waiting. The constructor keeps the residents still, and tests about them switch
 * that off first.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

public sealed class SocialTests : WorldTests
{
    public SocialTests() => World.Server.Feature<ResidentHours>().KeepStill = true;

    Buddies Buddies => World.Server.Feature<Buddies>();

    [Fact]
    public void A_request_needs_a_shared_board_and_only_the_one_who_is_asked_can_answer_it()
    {
        var asker = World.Join();
        var asked = World.Join();
        var stranger = World.Join();
        var request = new JsonObject { ["inviteeId"] = asked.Id };
        // This comes before anyone shares a board and must leave no trace. After the asker and the
        // asked have met on one, the asker asks twice, and still a single request may be listed.
        stranger.Emit("requestGameBuddy", request);
        asker.Emit("createPrivateBoard", """{"modeType":"quick","betAmount":0}""");
        asked.Emit("joinPrivateBoard", new JsonObject { ["code"] = asker.Last("privateBoardCreated")["code"].Text });
        asker.Emit("requestGameBuddy", request);
        asker.Emit("requestGameBuddy", request);
        var chat = asked.On(LineKind.Chat);
        chat.Emit("getFriendRequests");
        string id = Assert.Single(chat.Last("friendRequestSent")["data"].Items).NeedText("id");

        // The stranger knows the request's true id and still may not reject it. Had this worked,
        // the acceptance further down would find no request.
        stranger.Emit("rejectGameBuddy", new JsonObject { ["fId"] = id });
        stranger.Emit("acceptGameBuddy", new JsonObject { ["inviterId"] = asker.Id });
        // Here the asker tries to accept their own request by naming the asked as the inviter. The
        // buddy list checked next must still be empty.
        asker.Emit("acceptGameBuddy", new JsonObject { ["inviterId"] = asked.Id });
        Assert.Empty(Buddies.Of(asker.Account));
        asked.Emit("acceptGameBuddy", new JsonObject { ["inviterId"] = asker.Id });
        // Accepting twice must be harmless: one notice to the asker, one new room, and no error
        // for the second try.
        asked.Emit("acceptGameBuddy", new JsonObject { ["inviterId"] = asker.Id });

        Assert.Equal(asked.Id, Assert.Single(asker.All("gameBuddyAccepted"))["inviteeId"].Text);
        Assert.Empty(asked.All("acceptGameBuddyError"));
        Assert.Single(asked.All("roomCreated"));
        Assert.Equal("""{"fbFriends":0,"gameBuddies":1,"friendRequestCount":0}""", chat.Last("socialStats")["data"].Json);
    }

    [Fact]
    public void A_stranger_can_neither_read_a_room_nor_write_into_it_nor_open_one()
    {
        var (one, other, room) = Pair();
        one.Emit("sendNewMessage", MessageIn(room, "private"));
        var stranger = World.Join().On(LineKind.Chat);

        stranger.Emit("sendNewMessage", MessageIn(room, "spam"));
        // The first message went to a room of others, this one to an id that Pair did not hand
        // out. Both must be answered with an error, hence the count of two.
        stranger.Emit("sendNewMessage", MessageIn("64009a1eda0e9cd5987c0c2a", "spam"));
        stranger.Emit("getRoomById", new JsonObject { ["roomId"] = room });
        stranger.Emit("getRoomMessages", new JsonObject { ["roomId"] = room, ["userId"] = one.Id });
        stranger.Emit("markAsRead", new JsonObject { ["roomId"] = room, ["userId"] = other.Id });

        Assert.Equal(2, stranger.All("newMessagesSentErr").Count);
        Assert.Equal("FRIEND_NOT_FOUND", stranger.Last("getRoomMessagesSentErr")["code"].Text);
        Assert.DoesNotContain(stranger.Heard, message => message.Body.Json.Contains("private"));
        // Reconnecting brings the reader what is waiting. Just "private" in it shows that the
        // stranger's messages were refused and not stored, and that the stranger's markAsRead did
        // not use up the real one.
        other.Connect();
        Assert.Equal(["private"], TextsIn(other.Last("newMessagesSent")));
    }

    [Fact]
    public void A_client_that_knows_no_numbers_gets_what_it_missed_once_and_no_echo()
    {
        var (one, other, room) = Pair();
        other.Cut();
        one.Emit("sendNewMessage", MessageIn(room, "first"));
        // 5,000 characters go in and 200 come out, so a long message is shortened and not refused.
        one.Emit("sendNewMessage", MessageIn(room, new string('x', 5000)));
        // The reader has been offline since before the messages were sent, so after the restart
        // they can come only from what was stored.
        World.Restart();
        other.Connect();
        // This confirms the messages. Without it the second connection, half a minute later, could
        // rightly bring them again and Assert.Single would fail.
        other.Emit("markAsRead", new JsonObject { ["roomId"] = room });
        World.Pass(30);
        other.Connect();

        Assert.Equal(["first", new string('x', 200)], TextsIn(Assert.Single(other.All("newMessagesSent"))));
        Assert.Empty(one.All("newMessagesSent"));
    }

    [Fact]
    public void A_client_that_knows_no_numbers_hears_nothing_twice_however_late_it_confirms()
    {
        var (one, other, room) = Pair();
        one.Emit("sendNewMessage", MessageIn(room, "first"));
        one.Emit("sendNewMessage", MessageIn(room, "second"));
        var newBuddy = World.Join().Account;
        World.Server.Feature<BuddyRequests>().Ask(newBuddy, other.Account);
        World.Server.Feature<BuddyRequests>().Accept(newBuddy, other.Account);
        // Forty seconds pass with no markAsRead from the reader, while a new buddy has brought a
        // further room. Neither may cause the two messages to be sent once more.
        World.Pass(40);

        // The welcome has come with the main line's "roomCreated".
        Assert.Equal(["first", "second"], other.All("newMessagesSent").SelectMany(TextsIn));
        Assert.True(World.Server.Chat.IsOnline(other.Id));
    }

    [Fact]
    public void A_room_keeps_the_newest_of_each_writer_so_a_flood_does_not_make_the_reader_say_a_thing_twice()
    {
        var (one, other, room) = Pair();
        var hello = MessageIn(room, "hello");
        // The fixed id lets the server know the message again when it is sent a second time after
        // the flood.
        hello["messageId"] = "first";
        one.Emit("sendNewMessage", hello);
        for (int number = 1; number <= 600; number++)
            World.Server.Feature<Conversations>().Write(other.Account, one.Account, new($"{number}"));

        one.Emit("sendNewMessage", hello);
        other.Emit("getRoomMessages", new JsonObject { ["roomId"] = room, ["userId"] = one.Id });

        // What remains is "hello" and the newest 500 of the 600 numbers, 501 messages with two
        // rows each. Had the flood pushed "hello" out, its repetition would have been taken for
        // new.
        Assert.Equal(2 * 501, World.Server.Database.Number("SELECT count(*) FROM chat_messages"));
        // Range takes a start and a count: 502 and 99 give the numbers 502 to 600, so no second
        // "hello" stands at the end.
        Assert.Equal(Enumerable.Range(502, 99).Select(number => $"{number}"), TextsIn(other.Last("getRoomMessagesSent")));
    }

    [Fact]
    public void Who_writes_without_end_has_to_send_the_rest_again_later()
    {
        var (one, _, room) = Pair();
        var message = MessageIn(room, "hello");
        void Write(int number)
        {
            message["messageId"] = $"{number}";
            one.Emit("sendNewMessage", message);
        }

        // 1,100 messages at .2 seconds take 220 seconds, too short for the allowance to renew
        // itself. The first 1,000 are stored and the last hundred get no confirmation.
        for (int number = 0; number < 1100; number++)
        {
            Write(number);
            World.Pass(.2);
        }

        Assert.Equal(1000, one.All("messageStored").Count);
        World.Pass(900);
        // Number 1099 was among those turned away. Sent again under the same id after 900 seconds
        // it is stored, so a refusal must not mark the id as seen.
        Write(1099);
        Assert.Equal(1001, one.All("messageStored").Count);
    }

    [Fact]
    public void A_referral_pays_once_for_a_new_account_that_has_played_and_never_for_oneself()
    {
        var referrer = World.Join("phone");
        // Each device stands for one case: "phone" names itself as referrer, "older" had its
        // account before the referral, "new" is a true referral, and "idle" is one that never
        // plays. "123456" is not the id of an account and earns nothing.
        World.Join("older");
        World.Join("phone", referralId: referrer.Id);
        var older = World.Join("older", referralId: referrer.Id);
        var friend = World.Join("new", referralId: referrer.Id);
        World.Join("idle", referralId: referrer.Id);
        Assert.False(World.Join("by code", referralId: "123456").TokenAnswer.Has("referralRewards"));
        referrer.Connect();
        // The friend wins twice, and the reward is collected twice below, yet both sides may be
        // paid just once: 10 diamonds for the referrer and 1,000 coins for the friend.
        foreach (var player in new[] { referrer, older, friend, friend })
            World.WinByDefault(player.Account);
        World.Pass(10);

        referrer.Emit("collectReferralReward");
        referrer.Emit("collectReferralReward");
        referrer.Emit("sendReferrals");

        Assert.Equal(10, World.Server.Ledger.Sum(referrer.Account, Reward.DiamondsName, Reasons.Referral));
        Assert.Equal(1_000, World.Server.Ledger.Sum(friend.Account, Reward.CoinsName, Reasons.Referred));
        var overview = referrer.Last("referralsSent");
        // "new" and "idle" both count as referrals, but there is one row, as the idle one has not
        // played.
        Assert.Equal((2, 1), (overview["referralCount"].Int, overview["referrals"].Items.Count));
    }

    [Fact]
    public void A_reward_for_an_invitation_outlasts_the_friends_account_and_is_recalled_once_a_visit()
    {
        var referrer = World.Join();
        var friend = World.Join("new", referralId: referrer.Id);
        World.WinByDefault(friend.Account);
        World.Pass(10);
        referrer.Cut();
        World.Pass(10);
        referrer.Connect();
        Assert.Single(referrer.All("referralRewardReadyToCollect"));

        // The name is read while the account still exists, so that the test can check that neither
        // it nor the id is left in the referral's row.
        string name = friend.Account.Name;
        friend.Emit("deleteAccount");
        // The list is asked for before the reward is collected, so its row must still say that
        // nothing has been collected. The 10 diamonds are paid although the friend is gone.
        referrer.Emit("sendReferrals");
        referrer.Emit("collectReferralReward");

        var entry = Assert.Single(referrer.Last("referralsSent")["referrals"].Items);
        Assert.False(entry["hasRewardCollected"].Flag);
        Assert.DoesNotContain(friend.Id, entry.Json);
        Assert.DoesNotContain(name, entry.Json);
        Assert.Equal(10, World.Server.Ledger.Sum(referrer.Account, Reward.DiamondsName, Reasons.Referral));
    }

    [Fact]
    public void An_invitation_that_has_paid_still_counts_when_the_friends_account_is_gone()
    {
        var referrer = World.Join();
        var friend = World.Join("new", referralId: referrer.Id);
        World.WinByDefault(friend.Account);
        World.Pass(10);
        referrer.Emit("collectReferralReward");

        friend.Emit("deleteAccount");
        referrer.Emit("sendReferrals");

        var overview = referrer.Last("referralsSent");
        Assert.Equal((1, 1), (overview["referralCount"].Int, overview["claimedReferralCount"].Int));
        Assert.True(Assert.Single(overview["referrals"].Items)["hasRewardCollected"].Flag);
        // The device gets a new account after the deletion. It must not count as a new referral,
        // or deleting and joining again would pay each time.
        Assert.False(World.Join("new", referralId: referrer.Id).TokenAnswer.Has("referralRewards"));
    }

    [Theory]
    [InlineData("the line breaks after the news")]
    [InlineData("the line is down at the news")]
    [InlineData("the server starts anew after the news")]
    public void Of_a_reward_that_is_ready_a_player_hears_once(string mishap)
    {
        var referrer = World.Join();
        var friend = World.Join("new", referralId: referrer.Id);
        // Cut before the win, the referrer cannot hear the news when it comes. In the other two
        // cases the news goes out first, and then the line or the server fails.
        if (mishap == "the line is down at the news")
            referrer.Cut();
        World.WinByDefault(friend.Account);
        World.Pass(10);
        if (mishap == "the server starts anew after the news")
            World.Restart();
        else
            referrer.Cut();

        World.Pass(10);
        referrer.Connect();
        // The second connection follows at once, and the news must not be repeated on it.
        referrer.Connect();

        Assert.Single(referrer.All("referralRewardReadyToCollect"));
    }

    /// <summary>
    /// Five seconds away are too few to announce, a hundred are enough, and whoever returns to a
    /// running board is not announced at all.
    /// </summary>
    [Theory]
    [InlineData(5, false, 0)]
    [InlineData(100, true, 0)]
    [InlineData(100, false, 1)]
    public void Only_who_was_away_and_comes_to_the_lobby_is_announced(int secondsAway, bool isPlaying, int announced)
    {
        var (friend, listener) = (World.Join(), World.Join());
        Buddies.Join(friend.Account, listener.Account);
        if (isPlaying)
        {
            // The friend sits on a started board with a resident in the second seat, so
            // reconnecting leads back into the game and not to the lobby.
            var board = World.Server.Boards.Open(new(Rules.Mode.Classic, Bet: 0, SeatCount: 2));
            board.Seat(friend.Account);
            board.SeatResident();
            board.Start();
        }

        World.Pass(100);
        friend.Cut();
        World.Pass(secondsAway);
        friend.Connect();

        Assert.Equal(announced, listener.All("friendOnline").Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_is_announced_because_the_server_was_started_anew_or_another_of_their_machines_took_over(bool wasKilled)
    {
        var (friend, listener) = (World.Join("phone"), World.Join());
        Buddies.Join(friend.Account, listener.Account);
        World.Pass(100);

        // Taken before the restart and put back after it in the killed case, so that the record
        // looks as if the server had written nothing on its way out.
        string visit = World.Server.Database.Query("SELECT record FROM features WHERE feature = 'visit'", row => row.GetString(0))[0];
        World.Restart();
        // Who is killed writes nothing down.
        if (wasKilled)
            World.Server.Database.Execute("UPDATE features SET record = ?1 WHERE feature = 'visit'", visit);
        World.Pass(10);
        listener.Connect();
        friend.Connect();
        World.Pass(100);
        // The same device signs in from another machine, which then leaves, and the first connects
        // again. The player was there nearly all the time, so this is no return to announce.
        World.JoinElsewhere("phone").Cut();
        friend.Connect();

        Assert.Empty(listener.All("friendOnline"));
    }

    [Fact]
    public void A_resident_no_longer_answers_whoever_has_deleted_their_account()
    {
        World.Server.Feature<ResidentHours>().KeepStill = false;
        var person = World.Join();
        new ServicePerson(World, "Sam", Identity.Facebook).SignIn(person.DeviceId);
        // Signing in with Facebook is what gives the person residents as friends, so First would
        // throw without the line before.
        var resident = World.Server.Feature<SignInService>().FriendsOf(person.Account).First(friend => friend.IsResident);
        Assert.True(World.Server.Feature<Conversations>().Write(person.Account, resident, new("Good evening!")));

        person.Emit("deleteAccount");
        // A minute gives the resident time to answer. Zero rows then mean that the person's
        // message went with the account and that no answer was written after it.
        World.Pass(60);

        Assert.Equal(0, World.Server.Database.Number("SELECT count(*) FROM chat_messages"));
    }

    [Fact]
    public void A_deleted_conversation_is_listed_again_only_when_somebody_writes()
    {
        var (one, other, room) = Pair();
        other.Emit("sendNewMessage", MessageIn(room, "first"));
        one.Emit("markAsRead", new JsonObject { ["roomId"] = room });
        one.Emit("recordChatDeleteDate", new JsonObject { ["roomId"] = room });
        Assert.Empty(RoomsOf(one));

        // A new message brings the room back for the one who deleted it; for the other it is
        // listed as well.
        other.Emit("sendNewMessage", MessageIn(room, "second"));
        Assert.Single(RoomsOf(one));
        Assert.Single(RoomsOf(other));
    }

    /// <summary>
    /// Pair opens the room without writing into it, so neither side may see it in the list.
    /// </summary>
    [Fact]
    public void A_conversation_that_was_only_opened_is_an_empty_row_on_no_computer()
    {
        var (one, other, _) = Pair();

        Assert.Empty(RoomsOf(one));
        Assert.Empty(RoomsOf(other));
    }

    /// <summary>
    /// "first" is said at 0 seconds and "second" at 45, and the deletion is told at 90. With 60,000
    /// milliseconds ago it counts from second 30 and takes only "first". Zero takes both; the
    /// largest value lies before everything and takes nothing; the smallest would lie in the future
    /// and works like zero.
    /// </summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(60_000, "second")]
    [InlineData(long.MaxValue, "first second")]
    [InlineData(long.MinValue, "")]
    public void A_deletion_that_is_told_late_spares_what_has_been_said_since(long millisecondsAgo, string left)
    {
        var (one, other, room) = Pair();
        foreach (string text in new[] { "first", "second" })
        {
            other.Emit("sendNewMessage", MessageIn(room, text));
            one.Emit("markAsRead", new JsonObject { ["roomId"] = room });
            World.Pass(45);
        }

        one.Emit("recordChatDeleteDate", new JsonObject { ["roomId"] = room, ["millisecondsAgo"] = millisecondsAgo });

        one.Emit("getRoomMessages", new JsonObject { ["roomId"] = room, ["userId"] = other.Id });
        Assert.Equal(left, string.Join(' ', TextsIn(one.Last("getRoomMessagesSent"))));
    }

    /// <summary>
    /// Connects again before asking, so the list is the one that a returning client gets.
    /// </summary>
    static IReadOnlyList<Payload> RoomsOf(ScriptedPlayer player)
    {
        player.Connect();
        player.Emit("getRoomsByUser");
        return player.Last("getRoomsByUserSent")["data"].Items;
    }

    /// <summary>
    /// The host and any folder before deepLinks do not matter, as the stored link is built anew on
    /// this server's own address. Without a valid token the answer is 401, and a path that is no
    /// deep link gets 400.
    /// </summary>
    [Theory]
    [InlineData("https://elsewhere.test/deepLinks/game123456", true, 200)]
    [InlineData("https://elsewhere.test/a/folder/deepLinks/game123456", true, 200)]
    [InlineData("https://elsewhere.test/deepLinks/game123456", false, 401)]
    [InlineData("https://elsewhere.test/win-a-prize", true, 400)]
    public void A_short_link_is_for_players_and_leads_only_to_this_server(string link, bool isSignedIn, int status)
    {
        string token = isSignedIn ? World.Join().Token : "none";
        string body = new JsonObject { ["link"] = link }.ToJsonString();

        var answer = World.Server.Answer(new("POST", new(World.Address, "/shortLinks"), body, $"Bearer {token}"));

        Assert.Equal(status, answer.Status);
        // Refused requests carry no shortLink and skip this check. For the others the page path
        // /l/ is exchanged for /shortLinks/, which answers with the link as JSON.
        if (Payload.Parse(answer.Body)["shortLink"].Text is { } made)
            Assert.Equal($"{World.Address}deepLinks/game123456", GetJson(made.Replace("/l/", "/shortLinks/"))["link"].Text);
    }

    [Fact]
    public void Residents_come_and_go_and_a_board_that_nobody_takes_up_is_closed()
    {
        World.Server.Feature<ResidentHours>().KeepStill = false;
        var player = World.Join();
        var resident = World.Server.Residents.All[0];
        Buddies.Join(player.Account, resident);
        var chat = player.On(LineKind.Chat);
        chat.Emit("markAsRead", """{"roomId":"64009a1eda0e9cd5987c0c2a"}""");
        // Long enough for the first resident to come online at least once, and for a moment in
        // which no buddy is online.
        World.Pass(1300);
        Assert.Equal(resident.Id, player.Last("friendOnline")["userId"].Text);
        Assert.Contains(chat.All("presenceSent"), presence => presence["online"].Items.Count == 0);

        // The message asks for a game, and the resident answers with an invitation to a board of
        // their own. The player never joins, so half a minute later its code must lead nowhere.
        World.Server.Feature<Conversations>().Write(player.Account, resident, new("نلعب؟"));
        World.Pass(5);
        int code = player.Last("invitationSent").NeedInt("code");
        World.Pass(30);
        Assert.Null(World.Server.Boards.WithCode(code));
    }

    static JsonObject MessageIn(string room, string text) =>
        new() { ["data"] = new JsonObject { ["roomId"] = room, ["message"] = text, ["emoji"] = -1 } };

    static IEnumerable<string?> TextsIn(Payload frame) => frame["data"].Items.Select(message => message["message"].Text);

    (ScriptedPlayer One, ScriptedPlayer Other, string Room) Pair()
    {
        var one = World.Join().On(LineKind.Chat);
        var other = World.Join().On(LineKind.Chat);
        Buddies.Join(one.Account, other.Account);
        // The player's own id stands where the room id belongs, as there is no room yet. The
        // server opens one for the two and tells its real id in roomCreated, which the tests then
        // use.
        one.Emit("getRoomMessages", new JsonObject { ["roomId"] = one.Id, ["userId"] = other.Id });
        return (one, other, one.Last("roomCreated")["data"].NeedText("serverRoomId"));
    }
}
