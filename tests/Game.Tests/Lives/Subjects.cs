/*
 * Supplies the themes that a test life can have. Each row of the table joins a name, a step that
 * brings the Testgame into the needed state, and the deeds that fit the theme. Prepare comes
 * first, on the game alone; the deeds then act through the Life, most of them as a chain of labels
 * to tap. Where a deed has to type, call the game directly or move the clock, it has its own
 * condition and a lambda or one of the private methods at the end.
 */
using Avalonia.Input;

namespace Game.Tests;

/// <summary>What a life is about: its deeds are done more often than those that belong to every life.</summary>
/// <param name="Prepare">What the player needs for it. The client is at home.</param>
sealed record Subject(string Name, Action<Testgame> Prepare, params Deed[] Deeds);

/// <summary>
/// The deeds are static and shared by every life in the process, so a deed must keep nothing of a
/// life in itself. What it needs comes in with the Life argument.
/// </summary>
static class Subjects
{
    const int GemsForEverything = 500;
    /// <summary>
    /// This and the coins below are earned twice over: once when the ranks are prepared, and again
    /// in each WinWeek, since a new week needs new earnings.
    /// </summary>
    const int XpForLeague = 100;
    const int CoinsForFirstPlace = 300_000;

    /// <summary>
    /// Somebody has to sit down before the other three can happen: MayGiveUp and MayStart both
    /// include AreHere. The two ways of leaving differ in the flag for Leave. Giving the search up
    /// also needs an untouched board and our own server, while the plain leaving asks only that a
    /// neighbour is there.
    /// </summary>
    static readonly Deed[] OfNeighbours =
    [
        new("is joined by a neighbour", life => life.Neighbours.MayCome, life => life.Neighbours.Come()) { Weight = 12 },
        new("loses a neighbour who gives the search up", life => life.Neighbours.MayGiveUp, life => life.Neighbours.Leave(isSearch: true)) { Weight = 8 },
        new("sees a neighbour leave", life => life.Neighbours.AreHere, life => life.Neighbours.Leave(isSearch: false)),
        new("sees a neighbour start the game", life => life.Neighbours.MayStart, life => life.Neighbours.StartGame()) { Weight = 6 },
    ];

    /// <summary>
    /// Two subjects share this list and differ only in where they begin, among the clubs or inside
    /// a room. A change here reaches both.
    /// </summary>
    static readonly Deed[] InClubs =
    [
        Deed.Tapping("opens the clubs", "Clubs"),
        Deed.Tapping("enters a club", "Tea and Sixes", "Enter"),
        Deed.Tapping("enters another club", "Night Beats", "Enter"),
        Deed.Tapping("takes a seat", "Seat *", "Allow"),
        Deed.Tapping("takes a seat somewhere", "Random join"),
        Deed.Tapping("follows and joins", "Follow", "Join", "Join"),
        Deed.Tapping("gives a gift", "Gifts", "Rose", "Send"),
        Deed.Tapping("looks at somebody", "Seat of *"),
        Deed.Tapping("adds a friend", "Add Friend"),
        Deed.Tapping("unjoins", "Joined", "Unjoin"),
        Deed.Tapping("founds a club", "My clubs", "Create your club"),
        Deed.Tapping("deletes the own club", "Delete my club", "Delete"),
        Deed.Tapping("enters the own club", "Enter"),
        new("gives the own club a name", life => life.CanTap("Club profile"), NameClub),
        Deed.Tapping("buys a card", "Club store", "Cards", "Moonlight", "Purchase"),
        Deed.Tapping("leaves the room", "Leave the room"),
    ];

    /// <summary>
    /// This field must stay below OfNeighbours and InClubs. Static fields are set in the order of
    /// the text, so above them it would find both still null: the spread would throw, and the club
    /// subjects would get no list of deeds. A row may also name no deeds, as "games" does; its
    /// Deeds is then an empty array, not null.
    /// </summary>
    public static readonly IReadOnlyList<Subject> All =
    [
        new("games", _ => { }),
        new("free undos and sixes", _ => { },
            Deed.Tapping("earns a free undo", "Free undo") with { Weight = 8 },
            Deed.Tapping("earns a free six", "Free six") with { Weight = 4 },
            Deed.Tapping("looks into the set-up panel", "2 Players"),
            Deed.Tapping("looks for a game", "Start") with { Weight = 4 }),
        new("games among friends", game => game.BefriendResidents(3),
            Deed.Tapping("opens a private board", "Private", "Start"),
            Deed.Tapping("opens a team", "Team Up", "Start"),
            Deed.Tapping("cancels the team", "Back", "Yes"),
            Deed.Tapping("invites a friend", "Invite"),
            Deed.Tapping("starts the private game", "Start")),
        new("games with neighbours", _ => { },
        [
            Deed.Tapping("looks for a game for two", "2 Players", "Start") with { Weight = 3 },
            Deed.Tapping("looks for a game for four", "4 Players", "Start") with { Weight = 3 },
            Deed.Tapping("opens a private board", "Private", "Raise the bet", "Start") with { Weight = 3 },
            Deed.Tapping("opens a team", "Team Up", "Start"),
            Deed.Tapping("starts the private game", "Start") with { Weight = 2 },
            new("comes to a neighbour's board", life => life.CanTap("Private"), ComeByCode) { Weight = 3 },
            .. OfNeighbours,
        ]),
        new("VIP rooms", game => game.AsMember(),
        [
            Deed.Tapping("opens the VIP rooms", "VIP rooms"),
            Deed.Tapping("hosts a room", "Host a room", "Start"),
            Deed.Tapping("takes any seat", "Take any seat"),
            Deed.Tapping("starts the room's game", "Start"),
            Deed.Tapping("leaves the room", "Leave"),
            .. OfNeighbours,
        ]),
        new("clubs", game => Enrich(game).GoToClubs(), InClubs),
        new("a club's room", game => Enrich(game).EnterClub(), InClubs),
        new("gifts", game => game.Own(Server.Reward.Chests(2)),
            Deed.Tapping("opens a chest", "Open", "Tap To Open Chest") with { Weight = 3 },
            Deed.Tapping("opens the chest further", "Tap Again To Open Chest"),
            Deed.Tapping("draws a card", "Magic pick", "Card *"),
            Deed.Tapping("opens the gift of the day", "Rewards", "Daily gifts", "Day 1", "OK"),
            Deed.Tapping("opens the gift", "Open the gift"),
            Deed.Tapping("looks for free rewards", "Free Rewards"),
            Deed.Tapping("watches a daily video", "Rewards", "Daily videos", "Watch"),
            Deed.Tapping("doubles it", "Double")),
        new("the programme", game => game.Own(Server.Reward.Points(5000)),
            Deed.Tapping("opens the points", "Points"),
            Deed.Tapping("joins the programme", "Free Join", "Accept"),
            Deed.Tapping("wants to withdraw", "Withdraw", "Confirm"),
            Deed.Tapping("chooses a package", "$*"),
            new("fills the bank form", life => life.CanTap("Select Your Bank"), FillBankForm) { Weight = 4 },
            Deed.Tapping("asks for the code", "Get code", "OK") with { Weight = 4 },
            new("types the code", life => life.CanTap("Verification code"), TypeCode) { Weight = 4 },
            Deed.Tapping("withdraws", "Buy") with { Weight = 4 },
            Deed.Tapping("looks at what was paid", "Withdrawal history"),
            Deed.Tapping("agrees", "OK")),
        new("people", game =>
            {
                game.BefriendResidents(3);
                // Gives the player an open request, so that there is something to accept. The
                // index takes the sixth resident, so the list must hold at least six.
                game.BeAskedBy(game.World.Server.Residents.All[5]);
            },
            Deed.Tapping("looks for friends", "Social", "Friends"),
            Deed.Tapping("looks at the buddies", "Social", "Game buddies"),
            Deed.Tapping("looks who asks", "Social", "Friend Requests"),
            Deed.Tapping("accepts", "Accept"),
            Deed.Tapping("writes a letter", "Write to *"),
            Deed.Tapping("opens a profile", "Profile of *"),
            Deed.Tapping("opens the own profile", "My profile*"),
            Deed.Tapping("changes the picture", "Change picture", "Avatar 2", "Upload*"),
            Deed.Tapping("asks for friendship", "Add Friend")),
        new("the shop", game => game.AllowedPopups.UnionWith(Enum.GetValues<Popup>()),
            Deed.Tapping("opens the shop", "Shop"),
            Deed.Tapping("buys coins", "Buy coins"),
            Deed.Tapping("buys gems", "Buy gems"),
            new("buys coins at the table", life => life.IsAtTable, BuyAtTable) { Weight = 4 },
            Deed.Tapping("wants a product", "$*"),
            Deed.Tapping("pays", "Pay*"),
            Deed.Tapping("buys dice", "Dice", "Melon", "Buy")),
        new("ranks", game => game.InSeason(Server.SeasonEvent.ByCalendar).Earn(XpForLeague, CoinsForFirstPlace),
            Deed.Tapping("looks at the rankings", "Rankings"),
            Deed.Tapping("looks at the league", "League*"),
            Deed.Tapping("looks at the season", "Season"),
            Deed.Tapping("enters the event", "Enter the event"),
            Deed.Tapping("takes note", "Got it"),
            new("plays much and comes back when the week is over", life => life.IsHome, WinWeek) { Weight = 3 }),
        new("ads", ClimbLadder,
            Deed.Tapping("plays and leaves", "2 Players", "Start"),
            Deed.Tapping("leaves the game", "Leave the game", "Leave") with { Weight = 3 },
            Deed.Tapping("climbs for coins", "Coins") with { Weight = 4 },
            Deed.Tapping("climbs for gems", "Gems") with { Weight = 4 },
            Deed.Tapping("watches for more", "Watch"),
            Deed.Tapping("doubles it", "Double"),
            new("sees midnight pass at the ladder", life => life.Game.Sees("Climb for more"), life => life.PassMidnight()) { Weight = 2 }),
        new("the tutorial", _ => { },
            Deed.Tapping("opens the tutorial", "Settings", "Tutorial"),
            Deed.Tapping("rolls", "Roll the dice"),
            Deed.Tapping("skips it", "Skip")),
    ];

    /// <summary>
    /// Hands the game back so that the caller can go on in the same expression. The rooms get their
    /// residents before the client goes to the clubs or enters one.
    /// </summary>
    static Testgame Enrich(Testgame game)
    {
        game.ResidentsLiveInRooms = true;
        return game.Own(Server.Reward.Diamonds(GemsForEverything));
    }

    /// <summary>The switches of the ads are read at the start.</summary>
    static void ClimbLadder(Testgame game)
    {
        // Prepare finds the client already at home, past its start, so it has to be ended and
        // started again with ads.
        game.Kill();
        game.GoHomeWithAds().ReachLadder();
    }

    static void ComeByCode(Life life)
    {
        // The board must exist before the code is typed. If no neighbour is free, Invite falls
        // back on the last private board that still waits, and without one it gives 0, which is
        // typed all the same.
        string code = $"{life.Neighbours.Invite()}";
        life.TapEach("Private", "Join with a code");
        life.Fill("Game code", code);
        life.Game.Press(PhysicalKey.Enter);
    }

    static void NameClub(Life life)
    {
        // The typing stands between two rounds of taps: the first leads to the field, the second
        // saves what was typed.
        life.TapEach("Club profile", "Change club name");
        life.Fill("Club name", "Lucky Sixes");
        life.TapEach("Save");
    }

    static void WinWeek(Life life)
    {
        // Earned before the clock moves, so that it counts for the week that is about to end and
        // not for the next.
        life.Game.Earn(XpForLeague, CoinsForFirstPlace);
        life.PassMidnight(more: 7);
    }

    static void BuyAtTable(Life life)
    {
        // The offer is called up directly, not by a tap. The wait after it gives the page time to
        // open before a price is looked for.
        life.Game.Act(() => Shopdoor.offerMissing(Shopsection.coins, Popuppoint.top));
        life.Wait(1);
        life.TapEach("$*", "Pay*");
    }

    static void FillBankForm(Life life)
    {
        // The deed asks only whether the bank can be chosen, so all the rest is filled in here.
        // Submit comes last, when the three fields and the bank are set.
        life.Fill("Account title", Testgame.TypedName);
        life.Fill("Account number", Testgame.TypedNumber);
        life.Fill("Email", Testgame.TypedEmail);
        life.TapEach("Select Your Bank", Testgame.PlayBank, "Submit");
    }

    static void TypeCode(Life life)
    {
        // The mailed code is read only once the wire has carried this message. Before that the
        // field stays as it is, and Verify is tapped even so.
        if (life.Wire.Sent("nuzoDashBoardMessage").Count > 0)
            life.Fill("Verification code", life.Game.MailedCode);
        life.TapEach("Verify", "OK");
    }
}
