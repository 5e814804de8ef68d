/*
 * Fills the SQLite tables with generated rows by INSERT ... SELECT, and books purchases and seats
 * players through the server itself. Each SQL step reads the counter in Rows, so n runs from 1 to
 * the step's count, and Id turns n into an account's id. WriteCrowd has to come before FillBoards,
 * which looks up accounts that it made. WriteFor then ties one player to the same ids, and
 * TablesWithout names the tables with an account column, not unique by itself, in which that
 * player still has fewer than Days rows.
 */
namespace Server.Tests;

/// <summary>What a popular server holds after years, written straight into its tables.</summary>
static class LongHistory
{
    /// <summary>
    /// The clubs and the room named here are those that the SQL makes for n = 1 and n = 2, as
    /// 'club' || n and 'room' || n. A change of that pattern must be made here too.
    /// </summary>
    public const string OwnClub = "club1";
    public const string AnotherClub = "club2";
    /// <summary>
    /// The id for n = 1, which is 10000 + 1 padded to 24 digits, so this is the first of the crowd
    /// and also the first buddy of the player.
    /// </summary>
    public const string Friend = "000000000000000000010001";
    public const string Room = "room1";

    /// <summary>
    /// Must stay at least Friends + WaitingBoards, now 14,000, because FillBoards takes the
    /// accounts that follow the friends.
    /// </summary>
    const int Crowd = 100_000;
    /// <summary>
    /// Must not fall below Friends, or WriteFor would tie the player to clubs that have no row.
    /// </summary>
    const int Clubs = 30_000;
    const int Friends = 10_000;
    /// <summary>
    /// With n % Friends in the SQL, 50,000 messages come round to each of the 10,000 friends five
    /// times: n = 1 and n = 10,001 both give the id that ends in 10002.
    /// </summary>
    const int MessagesEach = 5;
    const int Members = 300;
    /// <summary>
    /// Also the limit in TablesWithout: a table that gets exactly this many rows for the player
    /// counts as long enough.
    /// </summary>
    const int Days = 1_000;
    const int WaitingBoards = 4_000;
    const int Purchases = 5_000;
    /// <summary>
    /// Where the hour is now / 3600 - n % 100, these spread over the current hour and the 99 before
    /// it, 100 gifts to each.
    /// </summary>
    const int GiftsToClub = 10_000;

    /// <summary>
    /// Put before each step's SQL by Write. ?1 is the number of rows, ?2 the player's id, ?3 the
    /// time in Unix seconds, and ?4 and ?5 the starts of the week and the month. The last four are
    /// carried along as columns, so a step can name them like n.
    /// </summary>
    const string Rows = """
        WITH RECURSIVE rows (n, me, now, week, month) AS (
            SELECT 1, ?2, ?3, ?4, ?5 UNION ALL SELECT n + 1, me, now, week, month FROM rows WHERE n < ?1)

        """;
    /// <summary>
    /// Must give the same text as IdOf, which finds these accounts again from C#.
    /// </summary>
    const string Id = "printf('%024d', 10000 + n)";

    /// <summary>As long as all ids are, and none of a resident.</summary>
    public static string IdOf(int number) => $"{10_000 + number:d24}";

    /// <summary>Many accounts that have played, bought and founded clubs.</summary>
    public static void WriteCrowd(ServerWorld world) => Write(world, "",
        (Crowd, $$"""
            INSERT INTO accounts (id, username, record) SELECT {{Id}}, 'Crowd' || n, json_object(
                'Id', {{Id}}, 'Username', 'Crowd' || n, 'Name', 'Crowd' || n, 'HasConnected', json('true'),
                'Identity', json_object('Kind', 'FB', 'Id', 'fb' || n, 'Name', 'Crowd', 'Picture', '/avatars/animal-cat.jpg'))
            FROM rows
            """),
        (Crowd, $"INSERT INTO identities (id, kind, name, picture, key_hash, account) SELECT 'fb' || n, 'FB', 'Crowd', '', 'key' || n, {Id} FROM rows"),
        (Crowd, "INSERT INTO identities (id, kind, name, picture, key_hash) SELECT 'idle' || n, 'FB', 'Crowd', '', 'idle' || n FROM rows"),
        (4 * Crowd, $"""
            INSERT INTO chat_messages (account, partner, state, sender, key, at, text, emoji)
            SELECT printf('%024d', 10001 + n % {Crowd}), '{Friend}', 1, '{Friend}', 'key' || n, now, 'Hello, all of you!', -1 FROM rows
            """),
        (Crowd, $"INSERT INTO members (account, until) SELECT {Id}, now + n FROM rows"),
        (Crowd, $"INSERT INTO scores (list, period, account, amount) SELECT 'xp', week, {Id}, n FROM rows"),
        (Crowd, $"INSERT INTO scores (list, period, account, amount) SELECT 'earning', week, {Id}, n FROM rows"),
        (Crowd, $"INSERT INTO scores (list, period, account, amount) SELECT 'spenders', month, {Id}, n FROM rows"),
        (Crowd, $"INSERT INTO scores (list, period, account, amount) SELECT 'ramadanMonthly', month, {Id}, n FROM rows"),
        (Crowd, $"INSERT INTO entrants (account, team, month, stars) SELECT {Id}, n % 9, month, n FROM rows"),
        (Clubs, $$"""
            INSERT INTO clubs (id, owner, record) SELECT 'club' || n, {{Id}}, json_object('Id', 'club' || n, 'OwnerId', {{Id}}, 'Name', 'Club ' || n,
                'Picture', '', 'Announcement', 'Welcome!', 'CountryId', 3, 'Languages', json('[]'), 'Theme', 'theme-desert', 'Card', '',
                'Bought', json('[]'), 'JoinCost', 10) FROM rows
            """),
        (Crowd, $"INSERT INTO club_ties (account, club, follows, member, visit) SELECT {Id}, '{AnotherClub}', 1, n <= {Members}, 1 FROM rows"),
        (GiftsToClub, $"INSERT INTO club_giving (club, hour, account, points) SELECT '{AnotherClub}', now / 3600 - n % 100, {Id}, n FROM rows"));

    /// <summary>Some of them wait at private boards, and some in the members' rooms.</summary>
    public static void FillBoards(ServerWorld world)
    {
        // Takes the numbers 10,001 to 14,000, just past the friends, so nobody who waits here is a
        // buddy of the player.
        for (int number = 1; number <= WaitingBoards; number++)
        {
            // Even numbers get a VIP board, so there are 2,000 of each sort. One player sits down
            // at each of the four-seat boards, which leaves three places open.
            var board = world.Server.Boards.Open(new(Rules.Mode.Classic, Bet: 0, SeatCount: 4, IsPrivate: true, IsVip: number % 2 == 0));
            board.Seat(world.Server.Accounts.Find(IdOf(Friends + number))!);
        }
    }

    /// <summary>One who knows many of them, and whom all know.</summary>
    public static void WriteFor(ServerWorld world, ScriptedPlayer player)
    {
        new ServicePerson(world, "Somebody").SignIn(player.DeviceId);
        // Buddies, chat rooms and reports are written in both directions, once with the player as
        // the account and once as the other side, so that lookups from either end meet many rows.
        Write(world, player.Id,
            (Friends, $"INSERT OR REPLACE INTO referrals (account, referrer, stage) SELECT {Id}, me, 1 FROM rows"),
            (Friends, $"INSERT INTO buddy_requests (invitee, inviter, at) SELECT me, {Id}, now FROM rows"),
            (Friends, $"INSERT INTO buddies (account, buddy) SELECT me, {Id} FROM rows"),
            (Friends, $"INSERT INTO buddies (account, buddy) SELECT {Id}, me FROM rows"),
            (Friends, $"INSERT INTO chat_rooms (id, account, partner, created) SELECT 'room' || n, me, {Id}, now FROM rows"),
            (Friends, $"INSERT INTO chat_rooms (id, account, partner, created) SELECT 'room' || n, {Id}, me, now FROM rows"),
            (Friends * MessagesEach, $"""
                INSERT INTO chat_messages (account, partner, state, sender, key, at, text, emoji)
                SELECT printf('%024d', 10001 + n % {Friends}), me, 1, me, 'key' || n, now, 'Hello!', -1 FROM rows
                """),
            (Friends * MessagesEach, $"""
                INSERT INTO chat_messages (account, partner, state, sender, key, at, text, emoji)
                SELECT me, printf('%024d', 10001 + n % {Friends}), n % 2, printf('%024d', 10001 + n % {Friends}), 'key' || n, now, 'Hello again!', -1
                FROM rows
                """),
            (Friends, "INSERT INTO club_ties (account, club, follows, member, visit) SELECT me, 'club' || n, 1, 1, n FROM rows"),
            (Members, $"INSERT INTO club_ties (account, club, follows, member, visit) SELECT {Id}, '{OwnClub}', 1, 1, 1 FROM rows"),
            (GiftsToClub, $"INSERT INTO club_giving (club, hour, account, points) SELECT '{OwnClub}', now / 3600 - n % 100, {Id}, n FROM rows"),
            (GiftsToClub, $"INSERT INTO club_giving (club, hour, account, points) SELECT 'club' || n, now / 3600, me, n FROM rows"),
            (Days, "INSERT INTO ledger_days (account, kind, reason, day, amount) SELECT me, 'nuzoPoints', 'play', n, 1 FROM rows"),
            (Days, "INSERT INTO rank_prizes (account, list, period, place, points) SELECT me, 'xp', n, 1, 0 FROM rows"),
            (Days, "INSERT INTO scores (list, period, account, amount) SELECT 'xp', n, me, n FROM rows"),
            (Days, "INSERT INTO league_seats (account, season, division, number) SELECT me, n, 0, n FROM rows"),
            (Days, "INSERT INTO links (key, account, path) SELECT hex(randomblob(8)), me, '/deepLinks/game' || n FROM rows"),
            (Days, $"INSERT INTO player_reports (account, reported, at, message) SELECT me, {Id}, '', 'Rude' FROM rows"),
            (Days, $"INSERT INTO player_reports (account, reported, at, message) SELECT {Id}, me, '', 'Rude' FROM rows"),
            (Days, "INSERT INTO purchases (account, number, at, bundle, cents) SELECT me, n, now, 'coins', 100 FROM rows"),
            (Days, "INSERT INTO booked (account, key) SELECT me, n FROM rows"));
        world.Set(player.Account, Reward.Diamonds(100_000));
        // These go through the wallet and not through SQL: 5,000 separate bookings of 10,000
        // coins, not one large sum, so that the player's purchases are many.
        for (int order = 0; order < Purchases; order++)
            world.Server.Wallets.Book(player.Account, Reasons.Purchase, give: [Reward.Coins(10_000)]);
    }

    /// <summary>The tables that may have many rows for each account, and have few for this one.</summary>
    public static IReadOnlyList<string> TablesWithout(ServerWorld world, ScriptedPlayer player) => world.Server.Database
        .Query(
            """
            SELECT DISTINCT tables.name FROM sqlite_schema AS tables, pragma_table_info(tables.name) AS columns
            WHERE tables.type = 'table' AND columns.name = 'account' AND NOT EXISTS (
                SELECT 1 FROM pragma_index_list(tables.name) AS keys
                WHERE keys."unique" AND (SELECT group_concat(name) FROM pragma_index_info(keys.name)) = 'account')
            """,
            row => row.GetString(0))
        .FindAll(table => world.Server.Database.Number($"SELECT count(*) FROM {table} WHERE account = ?1", player.Id) < Days);

    /// <summary>
    /// Runs the steps in the order given, inside one transaction, each with its own count but with
    /// the same player and time.
    /// </summary>
    static void Write(ServerWorld world, string player, params (int Count, string Sql)[] steps)
    {
        // Read once, so that all rows of a call agree on the moment, the week and the month.
        var now = world.Server.Now;
        world.Server.Database.Transaction(() => Array.ForEach(steps, step => world.Server.Database.Execute(
            Rows + step.Sql, step.Count, player, now.ToUnixTimeSeconds(), Period.Week(now).StartSecond, Period.Month(now).StartSecond)));
    }
}
