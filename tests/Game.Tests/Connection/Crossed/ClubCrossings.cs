/*
 * Lists the requests to the club server together with the steps that lead to each, for tests that
 * give one request up and then make another. A test calls Open and Make of one row with turn 0,
 * returns with GoBack, and calls Open and Make of a second row with turn 1. The turn selects the
 * target, so that an answer to the first request can be told from an answer to the second. The
 * helpers at the end build rows by the place they start from: the directory, a visited room, the
 * player's own club or its store. Names joins the rows with the exempted requests, so that a test
 * can find an event that has neither.
 */
using Avalonia.Input;

namespace Game.Tests;

/// <summary>One request of the club line that has answers. Each is made twice in a game, the second time for another target.</summary>
/// <param name="Open">From the list of clubs to where the request can be made.</param>
public sealed record ClubCrossing(Action<Testgame, int> Open, Action<Testgame, int> Make);

/// <summary>All that the client asks of the club server, by the name of the event.</summary>
static class ClubCrossings
{
    /// <summary>
    /// The club that the room rows enter and that lends its regulars. It must exist in the server's
    /// world and have at least two of them, one for each turn.
    /// </summary>
    const string Visited = "Tea and Sixes";

    /// <summary>
    /// Indexed by the turn, so the second edit writes another text than the first.
    /// </summary>
    static readonly string[] Words = ["Lucky Sixes", "Evening Tea"];

    /// <summary>The second name tells the ways apart that share an event.</summary>
    public static readonly Dictionary<(string Request, string Way), ClubCrossing> Rows = new()
    {
        [("visitClub", "")] = FromDirectory((game, turn) => game.Tap(turn == 0 ? Visited : "Night Beats")),
        [("joinRandomClub", "")] = FromDirectory((game, _) => game.Tap("Random join")),
        [("fetchAllClubs", "recommended")] = new((game, _) => game.TapInClubs("Hot"), (game, _) => game.Tap("Explore")),
        [("fetchAllClubs", "country")] = FromDirectory((game, turn) => game.Tap(turn == 0 ? "Egypt" : "India")),
        [("fetchAllClubs", "search")] = new(
            (game, turn) => game.TapInClubs("Search clubs").Type("Club name", turn == 0 ? "Night" : "Kings"),
            (game, _) => game.Tap("Search")),
        [("fetchHotClubs", "")] = FromDirectory((game, _) => game.Tap("Hot")),
        [("fetchMyClub", "")] = FromDirectory((game, _) => game.Tap("My clubs")),
        [("fetchRecentClubs", "")] = new((game, _) => game.TapInClubs("My clubs"), (game, _) => game.Tap("Recent")),
        [("fetchFollowingClubs", "")] = new((game, _) => game.TapInClubs("My clubs"), (game, _) => game.Tap("Following")),
        [("createMyClub", "")] = new(
            (game, _) => game.DoInClubs(() => game.Clubs.DeleteClubOf(game.Account)).TapInClubs("My clubs"),
            (game, _) => game.Tap("Create your club")),
        [("deleteClub", "")] = new((game, _) => OwnClub(game).TapInClubs("Delete my club"), (game, _) => game.Tap("Delete")),
        [("sendProfile", "")] = FromDirectory((game, turn) => game.Act(() => Signals.profileWanted.Raise(Regular(game, turn)))),

        [("followClub", "")] = InRoom(new(Follows: false, IsMember: false), (game, _) => game.Tap("Follow")),
        [("unfollowClub", "")] = InRoom(new(Follows: true, IsMember: false), (game, _) => game.Tap("Following"), "Club profile"),
        [("joinClub", "")] = InRoom(new(Follows: true, IsMember: false), (game, _) => game.Tap("Join"), "Join"),
        [("unjoinClub", "")] = InRoom(new(Follows: true, IsMember: true), (game, _) => game.Tap("Unjoin"), "Joined"),
        [("getClubMembers", "")] = InRoom(null, (game, _) => game.Tap("Members"), "Club profile"),
        [("sendClubRating", "")] = InRoom(null, (game, _) => game.Tap("Top contributors")),
        [("sendClubGiftsRank", "")] = InRoom(null, (game, _) => game.Act(Weeklygiftstars.instance.openWeeklyGiftStarsPanel)),
        [("minimalProfile", "")] = InRoom(null, (game, turn) => game.Act(() => Clubpanels.openProfileCard(Regular(game, turn)))),
        [("assignMic", "")] = InRoom(null, (game, turn) => game.Tap($"Seat {2 + turn}")),

        [("updateClub", "name")] = InOwnProfile(
            (game, turn) => game.TapInClubs("Change club name").Type("Club name", Words[turn]), (game, _) => game.Tap("Save")),
        [("updateClub", "description")] = InOwnProfile(
            (game, turn) => game.TapInClubs("Change announcement").Type("Announcement", Words[turn]), (game, _) => game.Tap("Save")),
        [("updateClub", "language")] = InOwnProfile(
            (game, turn) => game.TapInClubs("Change languages", turn == 0 ? "Urdu" : "Tamil"), (game, _) => game.Tap("Save")),
        [("updateClub", "country")] = InOwnProfile(
            (game, turn) => game.DoInClubs(Clubedits.instance.openChangeFlag).TapInClubs(turn == 0 ? "Egypt" : "India"),
            (game, _) => game.Tap("Confirm")),
        [("purchaseClubItem", "")] = InStore("Purchase", (_, _) => { }),
        [("selectBackgroundTheme", "")] = InStore("Select", (game, _) => game.TapInClubs("Purchase")),
        [("selectCard", "")] = InStore("Select", (game, _) => game.TapInClubs("Purchase"), "Cards"),
        [("fetchClubStoreTheme", "")] = new(
            (game, _) => OwnClub(game).TapInClubs("Enter").DoInClubs(Clubshopmanager.instance.forgetPurchases),
            (game, _) => game.Tap("Club store")),
    };

    /// <summary>
    /// These requests are not crossed, each group for the reason given. The names in a group are
    /// separated by single spaces, since Names splits them there. A name added here satisfies the
    /// coverage test without being played.
    /// </summary>
    public static readonly (string Why, string Requests)[] Harmless =
    [
        ("It is asked for by itself until it is held, as the themes are.", "fetchClubStoreCard fetchClubStoreItems"),
        ("It has no answer, or only the list of who is there.", "leaveClub muteUnmuteMic onlineClubUsers sendGift sendGiftReply"),
        ("RoomHearingTests has a table of its own for the seats.", "clubMicList leaveMic"),
        ("The client asks for it on the main line.", "requestGameBuddy"),
        ("The answer names what has changed, and an older one changes nothing.", "updateProfile"),
    ];

    /// <summary>
    /// A request with several ways comes up once for each, as updateClub does four times. That does
    /// no harm where the names are only subtracted from another list.
    /// </summary>
    public static IEnumerable<string> Names =>
        Rows.Keys.Select(row => row.Request).Concat(Harmless.SelectMany(row => row.Requests.Split(' ')));

    /// <summary>Closes whatever is open, and leaves the room.</summary>
    public static void GoBack(Testgame game)
    {
        // It stops as soon as the directory can be used. The limit of 30 presses, or 15 seconds,
        // keeps a page that will not close from hanging the test; the taps after the loop then
        // have to cope with what is open.
        for (int page = 0; page < 30 && !game.CanTap("My clubs"); page++)
        {
            game.Press(PhysicalKey.Escape);
            game.Pass(.5);
        }

        // Ending on Explore gives the second Open the directory to start from, whichever tab the
        // first request was made on.
        game.SettleClubs().TapInClubs("Explore");
    }

    /// <summary>
    /// The request can be made from the list itself, so there is nothing to open.
    /// </summary>
    static ClubCrossing FromDirectory(Action<Testgame, int> make) => new((_, _) => { }, make);

    /// <summary>
    /// Builds a row that starts in the visited room. The keys are tapped in order after entering,
    /// to reach the page that holds the button.
    /// </summary>
    static ClubCrossing InRoom(Server.ClubTie? tie, Action<Testgame, int> make, params string[] keys) => new(
        (game, _) =>
        {
            // The tie is written on the server before the player enters, so that the room offers
            // the right button. It is written again on each turn, so a first request that the
            // server did carry out doesn't change where the second starts. Null leaves the tie as
            // it is.
            if (tie is { } wanted)
                game.Act(() => game.Clubs.Ties.Put(game.ClubNamed(Visited), game.Account, wanted));
            game.EnterRoom(Visited).TapInClubs(keys);
        },
        make);

    /// <summary>
    /// Here the edit is prepared in Open and only saved in Make, so Make sends the request with
    /// nothing left to choose.
    /// </summary>
    static ClubCrossing InOwnProfile(Action<Testgame, int> open, Action<Testgame, int> make) => new(
        (game, turn) =>
        {
            OwnClub(game).TapInClubs("Enter", "Club profile");
            open(game, turn);
        },
        make);

    static ClubCrossing InStore(string key, Action<Testgame, int> open, string tab = "Themes") => new(
        (game, turn) =>
        {
            OwnClub(game).TapInClubs("Enter", "Club store", tab);
            var goods = tab == "Cards" ? Clubshopmanager.instance.cards : Clubshopmanager.instance.themes;
            // Takes the good at the place of the turn among those not yet bought. With A, B and C,
            // turn 0 takes A. Turn 1 then takes C if A was bought and B if it was not, so it is
            // never A again. ElementAt throws if too few are left.
            game.TapInClubs(goods.entries.Where(entry => !entry.giftData.isPurchased).ElementAt(turn).giftData.itemName);
            // For the Select rows this step buys the good first, so that Make can select it.
            open(game, turn);
        },
        (game, _) => game.Tap(key));

    static Testgame OwnClub(Testgame game)
    {
        game.TapInClubs("My clubs");
        // The club may be missing, on a fresh account or after an earlier turn has deleted it, so
        // it is created when the key for that is offered.
        return game.CanTap("Create your club") ? game.TapInClubs("Create your club") : game;
    }

    static Person Regular(Testgame game, int place)
    {
        // The place is the turn, 0 or 1, so the two turns ask about different people.
        var regular = game.ClubNamed(Visited).Regulars!.All[place];
        return new(regular.Id, regular.Name, null);
    }
}
