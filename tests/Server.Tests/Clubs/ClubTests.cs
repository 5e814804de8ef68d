/*
 * Checks clubs from end to end: finding, founding and changing them, who is told what in a room,
 * gifts and weekly stars, and what survives a restart or a deletion. Players send events over a
 * club line and the tests count the answers they receive, mostly through Found, Visit and
 * FoundCrowded. Many tests are about limits in a crowd: a first piece of news goes out at once,
 * repeated ones are held back and merged, and World.Pass lets the time go by after which the rest
 * arrives. Counts therefore depend on where a test calls Pass.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

public class ClubTests : WorldTests
{
    const string RowKeys = "_id card name picture visitersAllowed roomTypes roomOwner description countryId";

    readonly ScriptedPlayer _ann;
    readonly ScriptedPlayer _bob;

    /// <summary>
    /// xUnit builds a new instance for each test, so both players start afresh, signed in on a club
    /// line but not yet in a room.
    /// </summary>
    public ClubTests()
    {
        _ann = World.Join().On(LineKind.Club);
        _bob = World.Join().On(LineKind.Club);
    }

    /// <summary>
    /// Looked up at each use, so that after a restart the tests ask the server that is running
    /// then.
    /// </summary>
    ClubRegister Clubs => World.Server.Feature<ClubRegister>();

    [Fact]
    public void A_player_alone_finds_lively_clubs_whose_pictures_themes_and_frames_exist()
    {
        var rows = _ann.Last("tokenAuthenticated")["clubs"].Items;
        Assert.True(rows.Count >= 24 && rows.DistinctBy(row => row["countryId"].Int).Count() >= 10);
        Assert.All(rows, row => AssertHas(row, RowKeys));
        Assert.All(rows, row => Assert.True(row["visiters"].Items.Count >= 3 && Get(row["picture"].Text).Status == 200));

        _ann.Emit("fetchClubStoreTheme");
        _ann.Emit("fetchClubStoreCard");
        var items = _ann.Last("clubStoreTheme").Items.Concat(_ann.Last("clubStoreCard").Items).ToList();
        // Compared by the bytes of the picture, not by address, so two items that share one
        // picture would count as one and the sum would miss 12.
        Assert.Equal(12, items.DistinctBy(item => Convert.ToBase64String(Get(item["image"].Text).Body)).Count());
        string[] ids = ["", .. items.Select(item => item.NeedText("_id"))];
        Assert.All(Clubs.All, club => Assert.True(ids.Contains(club.Theme) && ids.Contains(club.Card)));
        Assert.Equal([5, 10, 15], Clubs.All.Select(Clubs.SeatsOf).Distinct().Order());
        // %2F is an encoded slash: decoded, the path would climb out of the art folder to the
        // database.
        Assert.Equal(404, Get("/club/art/..%2Fserver.db").Status);
    }

    /// <summary>
    /// Spaces around a name and the case of its letters do not matter, and a part of the name is
    /// enough. A name of blanks finds nothing instead of everything. A search by country is
    /// answered with another event than one by name or number.
    /// </summary>
    [Theory]
    [InlineData("""{"name":" nIGHT "}""", "searchedClubs", "Movie Night,Night Beats,Night Owls")]
    [InlineData("""{"name":"48102"}""", "searchedClubs", "Tea and Sixes")]
    [InlineData("""{"name":"    "}""", "searchedClubs", "")]
    [InlineData("""{"countryId":2}""", "allClubs", "Cool Rollers,Tiger Den")]
    [InlineData("""{"countryId":149}""", "allClubs", "")]
    public void Clubs_are_found_by_name_id_and_country(string request, string answer, string names)
    {
        _ann.Emit("fetchAllClubs", request);
        Assert.Equal(names, string.Join(',', _ann.Last(answer)["clubs"].Items.Select(row => row["name"].Text).Order()));
    }

    [Fact]
    public void The_room_hears_who_comes_and_goes_and_a_second_connection_finds_its_way_back()
    {
        var club = Found(_ann);
        Visit(_ann, club);
        Visit(_bob, club);
        AssertHas(_bob.Last("clubVisiter"), "clubCost backgroundId club.micMode club.totalRating club.language club.members");
        Assert.Equal(_bob.Id, _ann.Last("newVisitorArrived")["id"].Text);
        Assert.Equal((1, 0), (_ann.All("clubOwner").Count, _bob.All("clubOwner").Count));

        _bob.Connect();
        Assert.Equal(club.Id, _bob.Last("clubsStateSent")["visitorClubId"].Text);
        Visit(_bob, club);
        // Bob's second visit comes from a new connection while he still counts as present, so Ann
        // hears of his arrival only once.
        Assert.Single(_ann.All("newVisitorArrived"), visitor => visitor["id"].Text == _bob.Id);

        _bob.Cut();
        Assert.DoesNotContain(_ann.Last("onlineUsers")["visiters"].Items, visitor => visitor["id"].Text == _bob.Id);
    }

    [Fact]
    public void Thousands_of_clubs_are_read_at_the_start_and_not_while_the_first_visitor_waits()
    {
        const int Count = 2000;
        Found(_ann);
        // Copies the club just founded 2000 times, giving each copy its own id in the key and
        // inside the JSON record, and its own owner. The recursive part only counts from 1 to ?1.
        World.Server.Database.Execute(
            """
            WITH RECURSIVE clubs_to_be (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM clubs_to_be WHERE n < ?1)
            INSERT INTO clubs SELECT 'club' || n, 'owner' || n, json_set(record, '$.Id', 'club' || n) FROM clubs_to_be, clubs
            """,
            Count);
        World.Restart();
        // With the rows gone after the start, clubs can be found only if the start itself has read
        // them. A register that waited for its first use would come up empty.
        World.Server.Database.Execute("DELETE FROM clubs");

        Assert.InRange(World.Server.Feature<ClubRegister>().All.Count(), Count, int.MaxValue);
    }

    /// <summary>A gift to everybody in a crowded room names them all, to all of them. Each also gets the number of their own last event.</summary>
    [Fact]
    public void What_a_whole_room_hears_is_written_only_once()
    {
        const string AsksForNumbers = "namesLastHandled=yes&";
        var club = Found(_ann);
        var ann = _ann.On(LineKind.Club, AsksForNumbers);
        var bob = _bob.On(LineKind.Club, AsksForNumbers);
        Visit(ann, club);
        Visit(bob, club);
        // Bob sends one request more than Ann on these lines, so the two differ in what they have
        // had handled.
        bob.Emit("clubMicList", Naming(club));
        int written = 0;

        // The function that builds the message counts its own calls. Both players get number 1, so
        // it ran once for the whole room and not once per listener.
        World.Server.Feature<ClubRooms>().RoomOf(club)!.Send("news", _ => new() { ["number"] = ++written });
        World.Settle();

        Assert.Equal((1, 1), (ann.Last("news")["number"].Int, bob.Last("news")["number"].Int));
    }

    [Fact]
    public void When_many_leave_a_room_at_once_the_others_get_one_list_of_who_is_left()
    {
        var club = Found(_ann);
        ScriptedPlayer[] guests = [_bob, .. Enumerable.Range(0, 3).Select(_ => World.Join().On(LineKind.Club))];
        Visit(_ann, club);
        Array.ForEach(guests, guest => Visit(guest, club));

        // The three leave within one posted step, and Ann gets one list naming herself and Bob.
        // Since it is her only one, the arrivals before it brought her none.
        World.Server.Post(() => Array.ForEach(guests[1..], guest => World.Server.Club.Drop(guest.Account)));
        World.Settle();

        var list = Assert.Single(_ann.All("onlineUsers"));
        Assert.Equal([_ann.Id, _bob.Id], list["visiters"].Items.Select(visitor => visitor["id"].Text));
    }

    [Fact]
    public void Whoever_runs_in_and_out_of_a_crowded_room_brings_the_others_a_new_list_only_now_and_then()
    {
        var club = Found(_ann);
        Visit(_ann, club);
        for (int guest = 0; guest < 20; guest++)
            Visit(World.Join().On(LineKind.Club), club);

        for (int time = 0; time < 10; time++)
        {
            Visit(_bob, club);
            _bob.Emit("leaveClub", new JsonObject { ["clubId"] = club.Id });
        }

        // The first time Bob leaves, a list goes out at once; the nine after it are held back. A
        // second later one more list arrives that shows how things stand at the end, without Bob.
        Assert.Single(_ann.All("onlineUsers"));
        // Ten visits leave a single row for Bob, with 1 as its visit.
        Assert.Equal([1], World.Server.Database.Query("SELECT visit FROM club_ties WHERE account = ?1", row => row.GetInt32(0), _bob.Id));
        World.Pass(1);
        Assert.DoesNotContain(_ann.All("onlineUsers")[1]["visiters"].Items, visitor => visitor["id"].Text == _bob.Id);
    }

    [Fact]
    public void In_a_crowd_the_long_list_of_all_follows_the_entry_and_comes_only_now_and_then()
    {
        var club = FoundCrowded();
        var guest = World.Join().On(LineKind.Club);
        Visit(guest, club);
        var named = guest.Last("clubVisiter")["club"]["visiters"].Items;
        // The entry names just some of the more than 40 people, the guest among them, to keep it
        // short. The complete list follows as onlineUsers.
        Assert.InRange(named.Count, 10, 30);
        Assert.Contains(named, visitor => visitor["id"].Text == guest.Id);
        Assert.Equal(World.Server.Feature<ClubRooms>().VisitorsOf(club).Count, guest.Last("onlineUsers")["visiters"].Items.Count);

        for (int time = 0; time < 5; time++)
            guest.Emit("onlineClubUsers", Naming(club));
        World.Pass(1);
        // One list came after the entry, and the five requests together bring just one more.
        Assert.Equal(2, guest.All("onlineUsers").Count);
    }

    /// <summary>
    /// Ann is already in the room, so the first row has to begin with leaving. A deed emits all
    /// three fields, whichever of them it needs.
    /// </summary>
    [Theory]
    [InlineData("newVisitorArrived", "leaveClub", "visitClub")]
    [InlineData("clubMicListSent", "assignMic", "leaveMic")]
    [InlineData("announcementUpdated", "updateClub")]
    public void What_one_does_again_and_again_in_a_crowd_reaches_the_others_only_now_and_then(string news, params string[] deeds)
    {
        var club = FoundCrowded();
        int heardBefore = _bob.All(news).Count;

        for (int time = 0; time < 10; time++)
        {
            foreach (string deed in deeds)
                _ann.Emit(deed, new JsonObject { ["clubId"] = club.Id, ["position"] = 2, ["description"] = $"At {time}" });
        }

        // Of ten rounds Bob hears one piece of news at once, and after a second one more that
        // stands for the rest.
        Assert.Equal(1, _bob.All(news).Count - heardBefore);
        World.Pass(1);
        Assert.Equal(2, _bob.All(news).Count - heardBefore);
    }

    [Fact]
    public void In_a_crowd_s_flood_of_gifts_each_is_paid_and_reaches_its_receiver_and_the_others_see_some()
    {
        const int Givers = 100;
        const int GiftsOfEach = 3;
        var club = FoundCrowded();
        ScriptedPlayer[] givers = [.. Enumerable.Range(0, Givers).Select(_ => World.Join().On(LineKind.Club))];
        Array.ForEach(givers, giver => Visit(giver, club));
        // Added up after everybody has joined and before the first gift, so the difference is the
        // price alone: 300 gifts at 100 coins make 30,000.
        long coins = givers.Sum(giver => giver.Account.Coins);
        int Seen(ScriptedPlayer viewer) => viewer.All("giftReceived").Count;

        for (int time = 0; time < GiftsOfEach; time++)
            Array.ForEach(givers, Give);
        // The receiver is spared the limit and sees all 300 gifts, whereas Ann, who only looks on,
        // sees between 20 and 100.
        Assert.Equal(Givers * GiftsOfEach, Seen(_bob));
        Assert.Equal(Givers * GiftsOfEach * 100, coins - givers.Sum(giver => giver.Account.Coins));
        Assert.InRange(Seen(_ann), 20, 100);

        // A pause ends the flood, after which a single gift is shown to onlookers again.
        World.Pass(2);
        int seenBefore = Seen(_ann);
        Give(givers[0]);
        Assert.Equal(1, Seen(_ann) - seenBefore);

        void Give(ScriptedPlayer giver) => giver.Emit("sendGift", new JsonObject
        {
            ["clubId"] = club.Id,
            ["itemId"] = "gift-rose",
            ["itemCount"] = 1,
            ["receivers"] = Json.List([_bob.Id]),
        });
    }

    [Fact]
    public void The_list_of_a_crowd_reaches_everybody_in_turns_also_while_somebody_runs_in_and_out()
    {
        var club = FoundCrowded();
        ScriptedPlayer[] others = [.. Enumerable.Range(0, 60).Select(_ => World.Join().On(LineKind.Club))];
        Array.ForEach(others, other => Visit(other, club));
        World.Pass(1);
        // Bob was there before these 60 came, so a list without him can only have been sent after
        // he left.
        int Told() => others.Count(other => other.All("onlineUsers").Any(list => list["visiters"].Items.All(one => one["id"].Text != _bob.Id)));

        _bob.Emit("leaveClub", Naming(club));
        int toldFirst = Told();
        // Five rounds of 0.2 seconds make one second. Ann's coming and going in each must not
        // start the turns anew, or those at the end of the queue would never be told.
        for (int time = 0; time < 5; time++)
        {
            Visit(_ann, club);
            _ann.Emit("leaveClub", Naming(club));
            World.Pass(.2);
        }

        // At most 50 of the 60 may be told in the first moment; the others have to wait for their
        // turn.
        Assert.InRange(toldFirst, 0, 50);
        Assert.Equal(others.Length, Told());
    }

    [Theory]
    [InlineData("visitClub", "clubVisiter")]
    [InlineData("onlineClubUsers", "onlineUsers")]
    public void The_long_list_of_who_is_there_can_t_be_had_without_end(string request, string list)
    {
        var club = Found(_ann);
        Visit(_ann, club);
        for (int time = 0; time < 50; time++)
            _ann.Emit(request, Naming(club));
        // Of 50 requests in a row between 10 and 20 are answered. After 20 quiet seconds a request
        // is answered again.
        Assert.InRange(_ann.All(list).Count, 10, 20);

        World.Pass(20);
        int heardBefore = _ann.All(list).Count;
        _ann.Emit(request, Naming(club));
        Assert.Equal(1, _ann.All(list).Count - heardBefore);
    }

    [Fact]
    public void Whoever_takes_a_seat_in_a_crowd_knows_it_at_once()
    {
        var club = FoundCrowded();
        foreach (int seat in new[] { 1, 2 })
            _ann.Emit("assignMic", new JsonObject { ["clubId"] = club.Id, ["position"] = seat });

        // No time passes here, so Ann's own answer is not held back like the news for the others.
        // It shows one position, 2, because taking the second seat gives up the first.
        Assert.Equal(2, Assert.Single(_ann.Last("clubMicListSent")["micPositions"].Items)["position"].Int);
    }

    [Fact]
    public void When_a_club_ends_nobody_waits_until_its_whole_crowd_is_out()
    {
        var club = Found(_ann);
        Visit(_bob, club);
        Visit(World.Join().On(LineKind.Club), club);
        // Fetched before the deletion, so that the test can go on looking at the room of a club
        // that is gone.
        var room = World.Server.Feature<ClubRooms>().RoomOf(club)!;
        int leftAtOnce = 0;

        World.Server.Post(() =>
        {
            Clubs.DeleteClubOf(_ann.Account);
            // Measured within the same step as the deletion: 0 means that both visitors are still
            // in the room when DeleteClubOf returns. They are out once the world has settled.
            leftAtOnce = 2 - room.People.Count;
        });
        World.Settle();

        Assert.Equal((0, 0), (leftAtOnce, room.People.Count));
        Assert.False(_bob.IsSignedIn);
    }

    [Fact]
    public void A_club_and_its_ties_outlive_the_server_and_go_with_their_owner()
    {
        var club = Found(_ann);
        _ann.Emit("updateClub", new JsonObject { ["clubId"] = club.Id, ["name"] = " نادي السهر " });
        // Written straight to the register, without a request from Bob, and before the restart
        // that it has to outlive.
        Clubs.Ties.Put(club, _bob.Account, new(Follows: true, IsMember: true));
        Visit(_bob, Clubs.All.First());
        Visit(_bob, club);

        World.Restart();
        _bob.Connect();
        // The last visited comes first, and the name has lost the spaces around it.
        Assert.Equal(["نادي السهر", "Tea and Sixes"], Listed("fetchRecentClubs", "recentClubs", "recentClubs"));
        Assert.Equal(["نادي السهر"], Listed("fetchMyClub", "myClub", "clubJoined"));
        Assert.Equal(["نادي السهر"], Listed("fetchFollowingClubs", "followingClubs", "clubFollowing"));

        World.Server.Accounts.Delete(_ann.Account);
        Assert.Equal(["Tea and Sixes"], Listed("fetchRecentClubs", "recentClubs", "recentClubs"));
    }

    /// <summary>
    /// The escapes stand in raw strings, so they reach the server as JSON escapes and become a line
    /// break or invisible characters only when it reads them.
    /// </summary>
    [Theory]
    [InlineData(true, """ "name":"Taken over" """)]
    [InlineData(false, """ "name":"A name that is far too long for any card" """)]
    [InlineData(false, """ "name":"two\nlines" """)]
    [InlineData(false, """ "name":"\u202E\u200B" """)]
    [InlineData(false, """ "description":"fuck you" """)]
    [InlineData(false, """ "countryId":151 """)]
    [InlineData(false, """ "language":["Urdu","Tamil","Hindi","French","Arabic"] """)]
    [InlineData(false, """ "image":"http://elsewhere.test/avatars/animal-fox.jpg" """)]
    public void A_stranger_or_a_bad_value_changes_nothing_and_is_answered(bool isStranger, string change)
    {
        var club = Found(_ann);
        var sender = isStranger ? _bob : _ann;
        // A stranger sends the owner's id as userId and is still refused, so the sender is known
        // by the connection. In a string with two dollar signs, the third closing brace is the end
        // of the JSON.
        sender.Emit("updateClub", $$"""{"clubId":"{{club.Id}}","userId":"{{_ann.Id}}",{{change}}}""");
        Assert.Single(sender.All("blocked"));
        // Compares the object itself: the register must still hold the one from before the
        // request.
        Assert.Same(club, Clubs.Find(club.Id));
    }

    [Fact]
    public void Only_the_owner_hears_of_a_change_and_the_others_of_the_announcement()
    {
        var club = Found(_ann);
        Visit(_ann, club);
        Visit(_bob, club);
        // An empty name and a country of -1 count as not given, so the answer to the owner repeats
        // the description alone.
        _ann.Emit("updateClub", new JsonObject { ["clubId"] = club.Id, ["name"] = "", ["countryId"] = -1, ["description"] = "At nine" });
        Assert.Equal("""{"description":"At nine"}""", _ann.Last("clubUpdated").Json);
        Assert.Equal("At nine", _bob.Last("announcementUpdated")["description"].Text);
        Assert.Empty(_bob.All("clubUpdated").Concat(_ann.All("announcementUpdated")));
    }

    [Fact]
    public void Gifts_count_for_their_hours_and_the_stars_of_a_week_are_paid_once()
    {
        var club = Found(_ann);
        Clubs.Giving.Note(club, _ann.Account, Reward.Coins(500));
        Clubs.Giving.Note(club, _bob.Account, Reward.Diamonds(100));
        _ann.Emit("sendClubRating", Naming(club));
        // 100 diamonds count 2000 and 500 coins count 50, that is 20 for a diamond and a tenth for
        // a coin, with the highest first.
        Assert.Equal([2000, 50], _ann.Last("clubRatingSent")["clubRatingDaily"].Items.Select(row => row.NeedInt("count")));
        int gems = _bob.Account.Diamonds;

        // Two days are enough to empty the daily rating and to end the calendar week, while the
        // weekly rating still counts both gifts.
        World.Server.Calendar.Advance(TimeSpan.FromDays(2));
        World.Restart();
        _ann.Connect();
        _ann.Emit("sendClubRating", Naming(club));
        _ann.Emit("sendClubGiftsRank", Naming(club));
        Assert.Empty(_ann.Last("clubRatingSent")["clubRatingDaily"].Items);
        Assert.Equal(2, _ann.Last("clubRatingSent")["clubRatingWeekly"].Items.Count);
        Assert.Equal(_bob.Id, _ann.Last("clubGiftsSent")["clubGiftsLastWeek"][0]["_id"].Text);
        // Bob has exactly one reward more than before, although the server was restarted after the
        // week had ended.
        Assert.Equal(gems + _ann.Last("clubGiftsSent")["weeklyRewards"][0].NeedInt("rewards"), _bob.Account.Diamonds);
        Assert.DoesNotContain(World.Server.Ledger.RowsOf(_ann.Account), row => row.Reason == Reasons.ClubStar);
    }

    [Fact]
    public void A_club_keeps_what_it_was_given_when_the_giver_deletes_the_account_and_a_deleted_club_leaves_nothing()
    {
        var club = Found(_ann);
        Clubs.Giving.Note(club, _bob.Account, Reward.Diamonds(5_000));
        long rating = Clubs.Giving.RatingOf(club);

        World.Server.Accounts.Delete(_bob.Account);
        // The rating of the club stays when the giver is deleted, but the giver disappears from
        // the list of the best.
        Assert.Equal((rating, 0), (Clubs.Giving.RatingOf(club), Clubs.Giving.BestOfLast(club, days: 7).Count));

        Clubs.DeleteClubOf(_ann.Account);
        Assert.Equal(0, Clubs.Giving.RatingOf(club));
    }

    /// <summary>Thousands of payments in one step would hold up everybody's games.</summary>
    [Fact]
    public void The_stars_of_many_clubs_are_paid_by_and_by_and_none_is_lost_if_the_server_stops_meanwhile()
    {
        List<ScriptedPlayer> stars = [.. Enumerable.Range(0, 70).Select(_ => World.Join())];
        // Each player founds a club and is its only giver, so the end of the week owes 70 separate
        // payments.
        stars.ForEach(star => Clubs.Giving.Note(Clubs.Found(star.Account), star.Account, Reward.Diamonds(100)));
        int Paid() => stars.Count(star => World.Server.Ledger.Sum(star.Account, Reward.DiamondsName, Reasons.ClubStar) > 0);

        World.Server.Calendar.Advance(TimeSpan.FromDays(7));
        // Some have been paid, but no more than 35 of the 70, so the restart falls in the middle
        // of the work and the new server has to finish it.
        Assert.InRange(Paid(), 1, stars.Count / 2);
        World.Restart();
        World.Pass(2);

        Assert.Equal(stars.Count, Paid());
    }

    static JsonObject Naming(Club club) => new() { ["clubId"] = club.Id };

    static void Visit(ScriptedPlayer player, Club club) => player.Emit("visitClub", Naming(club));

    /// <summary>The club of the first player, who is in it with the second and many more.</summary>
    Club FoundCrowded()
    {
        // Set before anybody enters, so that the residents do not add news of their own to what
        // the tests count.
        World.Server.Feature<RoomResidents>().KeepStill = true;
        var club = Found(_ann);
        Visit(_bob, club);
        Visit(_ann, club);
        for (int guest = 0; guest < 40; guest++)
            Visit(World.Join().On(LineKind.Club), club);
        // Lets the news held back from these 42 arrivals go out, so that a test starts with none
        // pending and its first deed is heard at once.
        World.Pass(1);
        return club;
    }

    Club Found(ScriptedPlayer owner)
    {
        owner.Emit("createMyClub");
        // The register is asked instead of the answer, because the tests need the Club itself. It
        // is null if the club was not founded.
        return Clubs.OwnedBy(owner.Account)!;
    }

    /// <summary>
    /// Always asks as Bob, who has to be connected again after a restart. The key names the list
    /// inside the answer, which is not always called like the event.
    /// </summary>
    IEnumerable<string?> Listed(string request, string answer, string key)
    {
        _bob.Emit(request);
        return _bob.Last(answer)[key].Items.Select(row => row["club"]["name"].Text);
    }
}
