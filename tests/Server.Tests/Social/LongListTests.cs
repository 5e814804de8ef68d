/*
 * Fills lists of referrals, buddies, friends, rooms and tokens beyond what they hold and checks
 * that one particular entry is still kept. The constructor joins the player whose lists are read.
 * A test then adds one special account and a crowd, gives the special one a reason to be listed,
 * asks for the list and looks for its id. AddCrowd writes offline accounts straight into the
 * database and hands each to a callback, which makes it a buddy or a friend.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>Lists with a limit, and one row more. The oldest row is the one that still matters.</summary>
public sealed class LongListTests : WorldTests
{
    /// <summary>
    /// Referrals, Buddies and Rooms are compared with the length of the answers, so they have to
    /// equal the server's limits. A smaller crowd would leave room for everyone and prove nothing.
    /// </summary>
    const int Referrals = 100;
    const int Friends = 100;
    const int Buddies = 300;
    const int Rooms = 200;

    readonly ScriptedPlayer _player;

    public LongListTests()
    {
        // Set before the player joins, so that residents do not stir while a test fills its lists.
        World.Server.Feature<ResidentHours>().KeepStill = true;
        _player = World.Join();
    }

    [Fact]
    public void A_reward_that_waits_is_listed_however_many_friends_came_later()
    {
        var first = World.Join(referralId: _player.Id);
        for (int number = 0; number < Referrals; number++)
            World.WinByDefault(World.Join(referralId: _player.Id).Account);
        // Collects what the hundred later friends have earned. The first friend wins only
        // afterwards, so of 101 referrals the oldest is the one whose reward still waits.
        _player.Emit("collectReferralReward");
        World.WinByDefault(first.Account);

        _player.Emit("sendReferrals");

        var listed = _player.Last("referralsSent")["referrals"].Items;
        Assert.Equal(Referrals, listed.Count);
        Assert.Equal(first.Id, Assert.Single(listed, one => one["hasRewardCollected"].Flag == false)["user"]["_id"].Text);
    }

    [Theory]
    [InlineData("is here")]
    [InlineData("has written")]
    [InlineData("has played")]
    public void The_oldest_buddy_is_listed_who(string deed)
    {
        var oldest = World.Join();
        Befriend(oldest.Account);
        AddCrowd(Buddies, Befriend);
        if (deed == "has written")
            World.Server.Feature<Conversations>().Write(oldest.Account, _player.Account, new("Hello!"));
        if (deed == "has played")
            PlayWith(oldest);
        // After writing or playing the buddy goes offline, so that the deed and not their presence
        // has to bring them onto the list.
        if (deed != "is here")
            oldest.Cut();

        _player.Emit("sendProfile", """{"fields":"friends"}""");

        var listed = _player.Last("profileSent")["friends"]["gameBuddies"].Items;
        Assert.Equal(Buddies, listed.Count);
        Assert.Contains(listed, one => one["_id"].Text == oldest.Id);
    }

    [Theory]
    [InlineData("is here")]
    [InlineData("has written")]
    public void The_oldest_friend_is_listed_who(string deed)
    {
        var oldest = World.Join();
        new ServicePerson(World, "Oldest").SignIn(oldest.DeviceId);
        new ServicePerson(World, "Player").SignIn(_player.DeviceId);
        // A row in identities is enough to make an account a friend, so the hundred need neither a
        // connection nor a sign-in.
        AddCrowd(Friends, one =>
            World.Server.Database.Execute("INSERT INTO identities VALUES (?1, 'FB', 'Crowd', '', ?1, ?1)", one.Id));
        if (deed == "has written")
        {
            World.Server.Feature<Conversations>().Write(oldest.Account, _player.Account, new("Hello!"));
            oldest.Cut();
        }

        _player.Emit("sendProfile", """{"fields":"friends"}""");

        var listed = _player.Last("profileSent")["friends"]["FB"].Items;
        Assert.Contains(listed, one => one["_id"].Text == oldest.Id);
    }

    /// <summary>All who sign in that way are friends, and more of them are here than a list can name.</summary>
    [Theory]
    [InlineData("has written")]
    [InlineData("challenges the player")]
    public void In_a_crowd_of_friends_the_last_to_come_is_listed_who(string deed)
    {
        new ServicePerson(World, "Player").SignIn(_player.DeviceId);
        var last = World.Join();
        for (int number = 0; number < Friends; number++)
            last = World.Join();
        // Takes the connected guests and passes over the player, who is linked already. The
        // sessions hold live account objects, so the identity is set there as well as in the
        // table.
        foreach (var session in World.Server.Main.Sessions.Where(session => session.Account.Identity is null))
        {
            string id = session.Account.Id;
            session.Account.Identity = new(Identity.Facebook, id, "Crowd", "");
            World.Server.Database.Execute("INSERT INTO identities VALUES (?1, 'FB', 'Crowd', '', ?1, ?1)", id);
        }

        if (deed == "has written")
        {
            World.Server.Feature<Conversations>().Write(last.Account, _player.Account, new("Hello!"));
        }
        else
        {
            last.Emit("createPrivateBoard", """{"maxPlayers":4,"modeType":"classic","betAmount":0}""");
            last.Emit("challengeFriend", $$"""{"inviteeId":"{{_player.Id}}"}""");
            // Makes sure that the challenge has arrived; otherwise a failure below could not be
            // told from an invitation that was never sent.
            Assert.Equal(last.Id, _player.Last("invitationSent")["inviter"].Text);
        }

        _player.Emit("sendProfile", """{"fields":"friends"}""");

        Assert.Contains(_player.Last("profileSent")["friends"]["FB"].Items, one => one["_id"].Text == last.Id);
    }

    [Fact]
    public void The_conversation_of_today_is_listed_however_old_its_room_is()
    {
        var oldest = World.Join();
        Befriend(oldest.Account);
        AddCrowd(Rooms, Befriend);
        // Written after all 201 rooms exist, so the oldest room has the newest message. It is
        // expected as the last of the 200 rows.
        World.Server.Feature<Conversations>().Write(oldest.Account, _player.Account, new("Hello!"));

        var chat = _player.On(LineKind.Chat);
        chat.Emit("getRoomsByUser");

        var listed = chat.Last("getRoomsByUserSent")["data"].Items;
        Assert.Equal(Rooms, listed.Count);
        Assert.Contains(oldest.Id, listed[^1].NeedText("slug"));
    }

    [Fact]
    public void A_machine_in_use_stays_signed_in_however_often_others_sign_in()
    {
        const int kept = 8;
        for (int number = 0; number < kept; number++)
        {
            // Each round uses the player's own token before another is issued. With eight others
            // there are nine in the end, one more than kept, and by age alone the player's would
            // be the first to go.
            _player.Connect();
            World.Server.Tokens.Issue(_player.Account);
        }

        _player.Connect();

        Assert.True(_player.IsSignedIn);
    }

    /// <summary>They have accounts, and never come.</summary>
    void AddCrowd(int count, Action<Account> add)
    {
        // The numbers start at 1 in every call, so a second call in the same test would insert the
        // same ids again. Find comes after the insert because it has to read the row just written.
        foreach (int number in Enumerable.Range(1, count))
        {
            string id = LongHistory.IdOf(number);
            var record = new JsonObject { ["Id"] = id, ["Username"] = id, ["Name"] = "Crowd", ["HasConnected"] = true };
            World.Server.Database.Execute("INSERT INTO accounts VALUES (?1, ?1, ?1, ?2)", id, record.ToJsonString());
            add(World.Server.Accounts.Find(id)!);
        }
    }

    /// <summary>
    /// The asker comes first in both calls. Here that is the other account, so it is the player who
    /// accepts.
    /// </summary>
    void Befriend(Account other)
    {
        var requests = World.Server.Feature<BuddyRequests>();
        requests.Ask(other, _player.Account);
        requests.Accept(other, _player.Account);
    }

    /// <summary>
    /// The opponent leaves once the board has started, so the two have played together without a
    /// single move.
    /// </summary>
    void PlayWith(ScriptedPlayer other)
    {
        var board = World.Server.Boards.Open(new(Rules.Mode.Quick, Bet: 0, SeatCount: 2));
        board.Seat(_player.Account);
        var opponent = board.Seat(other.Account);
        board.Start();
        board.Leave(opponent);
    }
}
