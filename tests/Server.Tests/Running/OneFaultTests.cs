/*
 * Damages what the server keeps for one player, club or period, and checks that the others lose
 * nothing and that the damaged one loses as little as possible. Faults are planted in three ways:
 * by SQL on stored rows, by handlers that throw, and by marks set back to an earlier state. After
 * SQL damage the tests usually restart the world, so that the server has to read the rows anew.
 * Play makes a player a winner in the rankings and the club, and AssertNothingIsOverdue checks
 * that the closing of periods has kept up.
 */
using System.Text.Json.Serialization;

namespace Server.Tests;

/// <summary>What runs for many people goes on for the others when one account's part fails.</summary>
public sealed partial class OneFaultTests : WorldTests
{
    /// <summary>
    /// No two neighbouring months have more than 31 + 31 days, so this span crosses the start of at
    /// least two months from whatever date it begins.
    /// </summary>
    const int DaysOverTwoMonths = 62;

    [Fact]
    public void One_winners_fault_costs_that_winner_and_neither_the_period_nor_the_other_winners()
    {
        var (unlucky, lucky) = (World.Join(), World.Join());
        var club = World.Server.Feature<ClubRegister>().Found(lucky.Account);
        Play(unlucky, club, 9_000);
        Play(lucky, club, 8_000);
        // Has to follow Play: the winnings there must still be booked, and the blocking rows are
        // made from the scores they leave.
        BreakBookingsOf(unlucky);

        World.Server.Calendar.Advance(TimeSpan.FromDays(DaysOverTwoMonths));

        Assert.Equal(4, World.Server.Database.Number("SELECT count(*) FROM rank_prizes WHERE account = ?1 AND place < 4", lucky.Id));
        // The club's prize takes another path than the ranking prizes counted above, so it is
        // checked separately.
        Assert.True(World.Server.Ledger.Sum(lucky.Account, Reward.DiamondsName, Reasons.ClubStar) > 0);
        AssertNothingIsOverdue();
        Assert.NotEmpty(World.Faults);
        World.Faults.Clear();
    }

    [Fact]
    public void A_full_purse_takes_what_fits_and_closes_its_week()
    {
        var star = World.Join();
        long most = Tables.MostInWallet(Reward.DiamondsName);
        Play(star, World.Server.Feature<ClubRegister>().Found(star.Account), 9_000);
        // Leaves room for exactly one gem, so a larger prize can be paid only in part.
        World.Set(star.Account, Reward.Diamonds(most - 1));

        World.Server.Calendar.Advance(TimeSpan.FromDays(DaysOverTwoMonths));

        // The ledger's sum must equal the purse. Had the whole prize been booked and only the
        // purse been capped, the two would differ.
        Assert.Equal((most, most), (star.Account.Diamonds, World.Server.Ledger.Sum(star.Account, Reward.DiamondsName)));
        AssertNothingIsOverdue();
    }

    /// <summary>As an older server left it: its star's gems had no room for the prize, so that week was never closed, nor any after it.</summary>
    [Theory]
    [InlineData("UPDATE switches SET value = value")]
    [InlineData("DELETE FROM switches WHERE name = 'open:clubStars'")]
    [InlineData("UPDATE switches SET value = 'soon' WHERE name = 'open:clubStars'")]
    [InlineData("UPDATE switches SET value = '999999999999999999' WHERE name = 'open:clubStars'")]
    [InlineData("INSERT INTO switches VALUES ('secondsAhead', '999999999999999999')")]
    public void Yesterdays_file_opens_and_its_missed_periods_are_closed(string damage)
    {
        // Twenty below the largest int, 2,147,483,627 gems. They are written straight into the
        // stored record, past the wallet and its limit.
        const int gems = int.MaxValue - 20;
        var star = World.Join();
        Play(star, World.Server.Feature<ClubRegister>().Found(star.Account), 9_000);
        World.Server.Database.Execute(damage);
        World.Server.Database.Execute(
            "UPDATE accounts SET record = json_set(record, '$.Diamonds', ?2) WHERE id = ?1", star.Id, gems);
        World.Stop();
        // The clock moves while the server is stopped, so three weeks end with nobody there to
        // close them, and the start has to catch up.
        World.Time.Advance(TimeSpan.FromDays(21));
        World.Start();

        star.Connect();
        star.Emit("sendProfile");

        // The gems stay exactly as they were, neither cut down to the limit nor raised by a prize,
        // while the ranking prizes are still offered.
        Assert.Equal(gems, star.Account.Diamonds);
        Assert.NotEmpty(star.Last("profileSent")["rankReward"].Items);
        AssertNothingIsOverdue();
    }

    /// <summary>As after the table of marks has broken, and come back from yesterday's copy.</summary>
    [Fact]
    public void A_period_that_is_closed_twice_pays_its_winners_once_and_holds_up_none_of_the_next()
    {
        var star = World.Join();
        Play(star, World.Server.Feature<ClubRegister>().Found(star.Account), 9_000);
        // Taken before the months pass. Putting these marks back later makes periods that are
        // already closed look open again.
        var marks = World.Server.Database.Query(
            "SELECT name, value FROM switches WHERE name LIKE 'open:%'", row => (Name: row.GetString(0), Value: row.GetString(1)));
        World.Server.Calendar.Advance(TimeSpan.FromDays(DaysOverTwoMonths));
        CollectPrizes();
        // Noted after the prizes were collected, so anything the second closing pays on top shows
        // as a difference.
        var purse = (star.Account.Coins, star.Account.Diamonds);

        marks.ForEach(mark => World.Server.Switches[mark.Name] = mark.Value);
        World.Restart();
        star.Connect();
        CollectPrizes();

        Assert.Equal(purse, (star.Account.Coins, star.Account.Diamonds));
        AssertNothingIsOverdue();

        void CollectPrizes()
        {
            star.Emit("sendProfile");
            // Claims from every list there is, so a prize that was wrongly handed out again would
            // be collected whichever list it is in.
            foreach (string list in Tables.RankPrizes.Keys)
                star.Emit("collectRankReward", $$"""{"rankType":"{{list}}"}""");
        }
    }

    [Fact]
    public void A_closing_that_fails_holds_up_no_other()
    {
        List<string> closed = [];
        // Registered before the sound one and for the same period, so its exception comes where it
        // could stop the other.
        World.Server.Calendar.WhenOver("broken", Period.Day, _ => throw new InvalidOperationException());
        World.Server.Calendar.WhenOver("sound", Period.Day, day => closed.Add(day.Key));

        World.Server.Calendar.Advance(TimeSpan.FromDays(2));

        Assert.Equal(["2026-03-01", "2026-03-02"], closed);
        // Two days end but a single fault is expected, so the broken closing must not report one
        // for each day.
        Assert.Single(World.Faults);
        World.Faults.Clear();
    }

    [Fact]
    public void An_account_that_can_not_be_read_is_missing_from_the_lists_and_from_nothing_else()
    {
        var (broken, sound) = (World.Join(), World.Join());
        World.Server.Commands.Win(broken.Account, Reward.Xp(9_000));
        World.Server.Commands.Win(sound.Account, Reward.Xp(8_000));
        World.Server.Feature<Buddies>().Join(broken.Account, sound.Account);
        // A lone brace is not valid JSON, so the record as a whole is unreadable, unlike in the
        // tests further down that spoil a single value.
        World.Server.Database.Execute("UPDATE accounts SET record = '{' WHERE id = ?1", broken.Id);
        World.Restart();
        sound.Connect();

        string ranks = GetJson("/docs/globalRank.json").NeedText("xpRanks");
        sound.Emit("sendProfile", $$"""{"id":"{{sound.Id}}","fields":""}""");

        // The broken account has more points than the sound one and would stand above it in the
        // list if it could be read.
        Assert.Equal((false, true), (ranks.Contains(broken.Id), ranks.Contains(sound.Id)));
        Assert.Empty(sound.Last("profileSent")["friends"]["gameBuddies"].Items);
        World.Faults.Clear();
    }

    /// <summary>Each breaks what the rankings, the leagues or the event keep for one player, or for the residents.</summary>
    [Theory]
    [InlineData("UPDATE entrants SET team = 9999999999 WHERE account = ?1")]
    [InlineData("UPDATE rank_prizes SET place = 7 WHERE account = ?1 AND list = 'earning'")]
    [InlineData("UPDATE rank_prizes SET list = 'xq' WHERE account = ?1 AND list = 'earning'")]
    [InlineData("DELETE FROM league_seats WHERE account = ?1")]
    [InlineData("UPDATE league_seats SET division = 77 WHERE account = ?1")]
    [InlineData("DELETE FROM features WHERE account = ?1 AND feature = 'league'")]
    [InlineData("UPDATE features SET record = json_set(record, '$.Division', 77) WHERE account = ?1 AND feature = 'league'")]
    [InlineData("UPDATE features SET record = json_set(record, '$.Division', 'x') WHERE account = ?1 AND feature = 'league'")]
    [InlineData("UPDATE features SET record = json_set(record, '$.Seat.Division', 77) WHERE account = ?1 AND feature = 'league'")]
    [InlineData("UPDATE features SET record = json_set(record, '$.Last.Division', 77) WHERE account = ?1 AND feature = 'league'")]
    [InlineData("UPDATE features SET record = replace(record, '\"Season\"', '\"Seasom\"') WHERE account = ?1 AND feature = 'league'")]
    [InlineData("UPDATE league_residents SET careers = substr(careers, 9) WHERE ?1 <> ''")]
    public void A_damaged_row_closes_neither_lists_nor_leagues(string damage)
    {
        ScriptedPlayer[] players = [World.Join(), World.Join()];
        var club = World.Server.Feature<ClubRegister>().Found(players[0].Account);
        Array.ForEach(players, player => Play(player, club, 9_000));
        // Closes a first week before the damage is done, so that there are prizes and league
        // results for the statements to spoil.
        World.Server.Calendar.Advance(TimeSpan.FromDays(7));
        Array.ForEach(players, player => player.Emit("sendLeague"));

        // The id is bound for every statement. The one about the residents concerns no account and
        // mentions ?1 only in a condition that is true for any real id.
        World.Server.Database.Execute(damage, players[0].Id);
        World.Restart();

        // Three further weeks are closed on top of the damage, and both players, the damaged one
        // included, have to be served before each.
        for (int week = 0; week < 3; week++)
        {
            foreach (var player in players)
            {
                player.Connect();
                // Without this, Last could find an answer from the week before and hide that none
                // came in this one.
                player.Forget();
                player.Emit("sendLeague");
                player.Emit("sendProfile");
                Assert.Contains(player.Id, player.Last("leagueSent")["league"].Text);
                Assert.NotEmpty(player.Last("profileSent")["rankReward"].Items);
            }

            Assert.True(GetJson("/docs/ramadanRank.json").Has("countryRanks"));
            World.Server.Calendar.Advance(TimeSpan.FromDays(7));
        }

        AssertNothingIsOverdue();
    }

    [Theory]
    [InlineData("$.Id")]
    [InlineData("$.Coins")]
    [InlineData("$.NextFreePicture")]
    [InlineData("$.Stats.GamesWon")]
    public void A_wrong_value_in_a_players_record_costs_at_most_that_value(string place)
    {
        var player = World.Join("phone");
        // The text is a witness: if the server replaced the whole record instead of the wrong
        // value, it would be gone.
        player.Account.Bio = "Here since March";
        World.Server.Accounts.Save(player.Account);
        World.Server.Database.Execute("UPDATE accounts SET record = json_set(record, ?2, 'x') WHERE id = ?1", player.Id, place);
        World.Restart();

        var returned = World.Join("phone");

        // Nothing was won or spent, so 25,000 is what a new account holds. It is expected even
        // where the stored coins themselves were overwritten.
        Assert.Equal((player.Id, "Here since March", 25_000), (returned.Id, returned.Account.Bio, returned.Account.Coins));
    }

    [Theory]
    [InlineData("$.Stats", "null")]
    [InlineData("$.OwnedDice", "null")]
    [InlineData("$.Identity", """{"Kynd":"FB","Id":"7","Name":"Ann","Picture":""}""")]
    public void Nor_does_a_missing_one(string place, string value)
    {
        var player = World.Join("phone");
        // json() turns the argument into a JSON value. Without it, null would be stored as the
        // text "null" and the object as a string.
        World.Server.Database.Execute("UPDATE accounts SET record = json_set(record, ?2, json(?3)) WHERE id = ?1", player.Id, place, value);
        World.Restart();

        var returned = World.Join("phone");
        returned.Emit("sendProfile");

        Assert.Equal((player.Id, 25_000), (returned.Last("profileSent")["id"].Text, returned.Account.Coins));
    }

    /// <summary>A wrong bit in a key leaves a record that lacks the value and has another that nobody knows.</summary>
    [Theory]
    [InlineData("Coins", "Coinr")]
    [InlineData("Diamonds", "Diamnnds")]
    [InlineData("MembershipEnd", "LembershipEnd")]
    public void Nor_does_a_wrong_key(string key, string wrong)
    {
        var player = World.Join("phone");
        player.Account.Bio = "Here since March";
        World.MakeMember(player.Account);
        // Quotes and colon are part of the pattern, so only the key is changed and not the same
        // word inside a value.
        World.Server.Database.Execute("UPDATE accounts SET record = replace(record, ?2, ?3) WHERE id = ?1", player.Id, $"\"{key}\":", $"\"{wrong}\":");
        // Read from the account in memory, which the SQL above doesn't touch, so these are the
        // values from before the damage.
        var owned = (player.Account.Bio, player.Account.Coins, player.Account.Diamonds, player.Account.MembershipEnd);
        World.Restart();

        var returned = World.Join("phone").Account;

        Assert.Equal(owned, (returned.Bio, returned.Coins, returned.Diamonds, returned.MembershipEnd));
    }

    /// <summary>The record still tells it.</summary>
    [Theory]
    [InlineData("NULL")]
    [InlineData("CAST(id AS BLOB)")]
    [InlineData("x'FF'")]
    public void Nor_does_an_id_that_is_none_lock_a_player_out(string id)
    {
        var player = World.Join("phone");
        // Written into the statement and not bound, because the cases are SQL expressions: no
        // value, the id's own bytes as a blob, and a single byte.
        World.Server.Database.Execute($"UPDATE accounts SET id = {id} WHERE id = ?1", player.Id);
        World.Restart();

        var returned = World.Join("phone");

        Assert.Equal((player.Id, 25_000), (returned.Id, returned.Account.Coins));
    }

    [Theory]
    [InlineData("Username", "'x'")]
    [InlineData("Username", "x'FF'")]
    [InlineData("Name", "x'FF'")]
    public void A_guest_whose_stored_name_has_wrong_bytes_gets_it_back(string key, string bytes)
    {
        var player = World.Join("phone");
        string name = player.Account.Name;
        // Swaps the leading G of the stored name for other bytes, so "G12" would become "x12". The
        // byte FF can't occur in valid UTF-8.
        World.Server.Database.Execute(
            $"UPDATE accounts SET record = replace(record, '\"{key}\":\"G', '\"{key}\":\"' || CAST({bytes} AS TEXT)) WHERE id = ?1", player.Id);
        World.Restart();

        var returned = World.Join("phone").Account;

        // One name is expected twice, since a guest's username and display name are the same, and
        // so either can be restored when one is damaged.
        Assert.Equal((name, name, 25_000), (returned.Username, returned.Name, returned.Coins));
    }

    [Fact]
    public void Nor_do_wrong_rows_of_the_ledger_from_which_the_purse_is_counted_anew()
    {
        var player = World.Join("phone");
        World.Set(player.Account, Reward.Xp(5));
        // With the coins in the record unreadable, the purse has to come from the ledger, where
        // one kind of row then gets an unknown name and the coin rows an impossible time.
        World.Server.Database.Execute("UPDATE accounts SET record = json_set(record, '$.Coins', 'x') WHERE id = ?1", player.Id);
        World.Server.Database.Execute("UPDATE ledger SET kind = 'xqs' WHERE kind = 'xps'");
        World.Server.Database.Execute("UPDATE ledger SET at = ?1 WHERE kind = 'coins'", long.MaxValue);
        World.Restart();

        Assert.Equal(25_000, World.Join("phone").Account.Coins);
    }

    [Fact]
    public void Nor_does_one_in_what_a_feature_keeps_for_the_player()
    {
        var player = World.Join().Account;
        var rows = new AccountRows<Career>(World.Server, "careers", CareerRecords.Default.Career);
        rows.Put(player, new() { Division = 3, GemsWaiting = 7 });
        World.Server.Database.Execute("UPDATE features SET record = json_set(record, '$.Division', 'x') WHERE feature = 'careers'");

        // There is no restart here, so Of has to read the row again. The spoiled division becomes
        // null while the gems beside it survive.
        Assert.Equal((null, 7), (rows.Of(player).Division, rows.Of(player).GemsWaiting));
    }

    /// <summary>
    /// In the first case one field is wrong and the club's name stays. In the second the record
    /// holds nothing, so id and owner must be found outside it, and the name falls back to the
    /// owner's, which null stands for.
    /// </summary>
    [Theory]
    [InlineData("json_set(record, '$.JoinCost', 'x')", "Night Owls")]
    [InlineData("' {}'", null)]
    public void A_damaged_record_costs_no_owner_the_club(string damage, string? name)
    {
        var owner = World.Join().Account;
        var club = World.Server.Feature<ClubRegister>().Found(owner) with { Name = "Night Owls" };
        World.Server.Feature<ClubRegister>().Save(club);
        World.Server.Database.Execute($"UPDATE clubs SET record = {damage}");
        World.Restart();

        var kept = World.Server.Feature<ClubRegister>().OwnedBy(owner);

        Assert.Equal((club.Id, name ?? owner.Name), (kept?.Id, kept?.Name));
    }

    /// <summary>A number that is none for its column, in the row of one friend.</summary>
    [Theory]
    [InlineData("UPDATE chat_messages SET at = ?2 WHERE partner = ?1")]
    [InlineData("UPDATE chat_messages SET emoji = ?2 WHERE partner = ?1")]
    [InlineData("UPDATE chat_rooms SET created = ?2 WHERE partner = ?1")]
    [InlineData("UPDATE buddy_requests SET at = ?2 WHERE inviter = ?1")]
    [InlineData("UPDATE referrals SET stage = ?2 WHERE account = ?1")]
    public void One_damaged_row_hides_no_other_from_its_player(string damage)
    {
        var player = World.Join();
        ScriptedPlayer[] friends = [World.Join(referralId: player.Id), World.Join(referralId: player.Id)];
        foreach (var friend in friends)
        {
            World.WinByDefault(friend.Account);
            World.Server.Feature<BuddyRequests>().Ask(friend.Account, player.Account);
            World.Server.Feature<Buddies>().Join(player.Account, friend.Account);
            World.Server.Feature<Conversations>().Write(friend.Account, player.Account, new("Hello"));
        }

        // Only the first friend's rows are hit. The largest long fits SQLite's integer column but
        // is no usable time, emoji or stage.
        World.Server.Database.Execute(damage, friends[0].Id, long.MaxValue);
        World.Restart();
        player.Connect();
        player.Emit("sendReferrals");
        var chat = player.On(LineKind.Chat);
        chat.Emit("getRoomsByUser");
        chat.Emit("getFriendRequests");
        chat.Emit("getRoomMessages", $$"""{"roomId":"","userId":"{{friends[0].Id}}"}""");

        Assert.Contains(friends[1].Account.Name, player.Last("referralsSent").Json);
        // Both rooms are expected, so even the damaged one stays in the list and is not merely
        // skipped.
        Assert.Equal(2, chat.Last("getRoomsByUserSent")["data"].Items.Count);
        var inviters = chat.Last("friendRequestSent")["data"].Items.Select(row => row["inviter"].Text);
        Assert.Empty(friends.Select(friend => friend.Id).Except(inviters));
        Assert.NotEmpty(chat.All("newMessagesSent"));
        Assert.NotEmpty(chat.All("getRoomMessagesSent"));
    }

    [Fact]
    public void A_message_that_can_not_be_written_for_one_reader_reaches_the_others()
    {
        ScriptedPlayer[] players = [World.Join(), World.Join()];
        var board = World.Server.Boards.Open(new(Rules.Mode.Quick, Bet: 0, SeatCount: 2));
        Array.ForEach(players, player => board.Seat(player.Account));

        // The message is made separately for each viewer. The one that throws belongs to the
        // player seated first, so the sending has to go on after a failure.
        board.SendToAll("news", viewer => viewer.Account == players[0].Account ? throw new InvalidOperationException() : []);
        World.Settle();

        Assert.Single(players[1].All("news"));
        Assert.Single(World.Faults);
        World.Faults.Clear();
    }

    /// <summary>First or second in every ranking, and a star of the club.</summary>
    void Play(ScriptedPlayer player, Club club, int amount)
    {
        player.Emit("joinRamadanRank");
        World.Server.Commands.Win(player.Account, Reward.Xp(amount));
        // The L makes this a long multiplication: 9,000 times a million is 9,000,000,000, more
        // than an int can hold.
        World.Server.Commands.Win(player.Account, Reward.Coins(1_000_000L * amount));
        World.Server.Feature<ClubRegister>().Giving.Note(club, player.Account, Reward.Diamonds(amount));
    }

    /// <summary>Neither a wallet nor a prize can be written for this player any more.</summary>
    void BreakBookingsOf(ScriptedPlayer player)
    {
        var account = player.Account;
        World.Server.Wallets.Writing += (winner, _) =>
        {
            // Throws for this one account and lets the writes of other winners pass.
            if (winner == account)
                throw new InvalidOperationException("This purse can't be written to.");
        };
        // Puts a row in advance for each list and period the player has scored in, so the closing
        // finds that place already taken.
        World.Server.Database.Execute(
            "INSERT INTO rank_prizes SELECT account, list, period, 9, 0 FROM scores WHERE account = ?1", player.Id);
    }

    /// <summary>Each series that anything closes has its mark here, so a new one is looked at too.</summary>
    void AssertNothingIsOverdue()
    {
        var open = World.Server.Database.Query(
            "SELECT name, value FROM switches WHERE name LIKE 'open:%'", row => (row.GetString(0), row.GetInt64(1)));
        // Assert.All passes on an empty list, so without this line a table that had lost its marks
        // would look up to date.
        Assert.NotEmpty(open);
        // A week that is still open may have begun up to six days before the month did, so a mark
        // may lie seven days before the month's start. An older one means that a period was left
        // unclosed.
        Assert.All(open, mark => Assert.True(mark.Item2 >= Period.Month(World.Server.Now).StartSecond - (7 * 86_400), mark.Item1));
    }

    [JsonSerializable(typeof(Career))]
    sealed partial class CareerRecords : JsonSerializerContext;
}
