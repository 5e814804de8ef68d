/*
 * Loses or delays messages of the club server and checks that the game tells the truth about what
 * was done. The table Deeds describes each deed by the answer to disturb, the way to its starting
 * point, the keys that do it and the sign of success; one test runs all of them against each
 * Fault. The other tests cover lists, a deletion, a friendship and a join, where the right words
 * depend on whether the server heard the request or only its answer failed.
 */
namespace Game.Tests;

/// <summary>The club server has done what was asked, and its answer comes late or never.</summary>
public class LostClubAnswerTests
{
    const string NoAnswer = "The club server did not answer. Please try again.";
    const string NoVoice = "This server has no voice, so nobody can talk or write here.";
    const double SecondsOfDoubt = 30;

    const string Seats = "clubMicListSent";

    /// <summary>
    /// Reach is a function so that each case builds its own game, and it stops just before the
    /// deed, since the fault is set between Reach and Keys. For "join" it enters and follows the
    /// club; the keys Join and Join do the deed, and "Joined" on the screen proves it.
    /// </summary>
    static readonly Dictionary<string, (string Answer, Func<Testgame> Reach, string[] Keys, Func<Testgame, bool> IsShown)> Deeds = new()
    {
        ["found"] = ("clubCreated", () => new Testgame().GoToClubs().TapInClubs("My clubs"), ["Create your club"], game => game.CanTap("Enter")),
        ["delete"] = ("myClub", () => new Testgame().FoundClub().TapInClubs("Delete my club"), ["Delete"], game => game.CanTap("Create your club")),
        ["follow"] = ("clubFollowed", () => new Testgame().EnterClub(), ["Follow"], game => game.CanTap("Join")),
        ["join"] = ("clubJoined", () => new Testgame().EnterClub().TapInClubs("Follow"), ["Join", "Join"], game => game.CanTap("Joined")),
        ["leave"] = (
            "clubUnjoined",
            () => new Testgame().EnterClub().TapInClubs("Follow", "Join", "Join"),
            ["Joined", "Unjoin"],
            game => game.CanTap("Join")),
        ["buy"] = (
            "itemPurchased",
            () => new Testgame().EnterOwnClub().DoInClubs(Clubshopui.instance.openClubShop).TapInClubs("Coral Reef"),
            ["Purchase"],
            game => game.CanTap("Select")),
        ["rename"] = (
            "clubUpdated", Rename, ["Save"], game => Clubchatmanager.instance.chatdata?.name == "Lucky Sixes" && !game.CanTap("Save")),
        ["sit down"] = (Seats, () => new Testgame().EnterRoom(), ["Seat 2"], game => game.CanTap("Mute my microphone")),
        ["stand up"] = (
            Seats, () => new Testgame().EnterRoom().TapInClubs("Seat 2"), ["Seat of Guest", "Leave"], game => !game.Sees("Seat of Guest")),
    };

    public enum Fault
    {
        Lost,
        Late,
        LineIsSlow,
    }

    /// <summary>
    /// Crosses the 9 deeds with the 3 faults, which makes 27 cases; a new entry in Deeds is covered
    /// without further work.
    /// </summary>
    public static MatrixTheoryData<string, Fault> Cases => new(Deeds.Keys, Enum.GetValues<Fault>());

    [AvaloniaTheory]
    [MemberData(nameof(Cases))]
    public void What_was_done_is_shown_and_never_called_failed(string deed, Fault fault)
    {
        var (answer, reach, keys, isShown) = Deeds[deed];
        using var game = reach();
        // Lost and Late touch one answer only. On a slow line no name is given and no practical
        // limit set, so whatever comes to the client is 13 s late, including answers to repeated
        // requests.
        if (fault == Fault.Lost)
            game.World.Wire.Drop(answer, Way.ToClient, times: 1);
        else
            game.World.Wire.Delay(fault == Fault.Late ? answer : null, 13, Way.ToClient, times: fault == Fault.Late ? 1 : int.MaxValue);
        game.TapEach(keys);

        for (double waited = 0; waited < SecondsOfDoubt; waited++)
        {
            // Looks after each second, because a notice can vanish again and a single look at the
            // end would miss it.
            game.Pass(1);
            Assert.False(game.Sees(NoAnswer), $"It is called failed after {waited} s.");
        }

        Assert.True(isShown(game), string.Join(" | ", game.Names()));
        // A deed repeated after a lost answer must not be paid twice, or show a sum the server
        // does not have.
        Assert.Equal(game.Account.Diamonds, Wallet.diamonds);
    }

    [AvaloniaTheory]
    [InlineData("hotClubs", "Hot", "No clubs found", "Petit Déjeuner")]
    [InlineData("recentClubs", "Recent", "You havent visited any Club.", "Tea and Sixes")]
    [InlineData("myClub", "My clubs", "You havent joined any Club.", "Create your club")]
    public void A_list_is_called_empty_only_by_the_server_and_is_shown_however_late_it_comes(string answer, string tab, string empty, string row)
    {
        using var game = new Testgame().EnterClub().DoInClubs(Clubchatmanager.instance.onClubChatExist);
        // Moves to another tab first, so that the tap on Recent is a real change and asks for the
        // list.
        if (answer == "recentClubs")
            game.TapInClubs("My clubs");
        game.World.Wire.Delay(answer, 13, times: 1);
        game.Tap(tab);
        // The notice comes before the 13 s are over; until the list itself arrives, the page may
        // not claim that it is empty.
        game.PassUntil(() => game.Sees(NoAnswer));
        game.Pass(.7);
        Assert.False(game.Sees(empty));

        game.PassUntil(() => game.CanTap(row), atMost: 4);
    }

    [AvaloniaFact]
    public void A_deletion_that_never_reached_the_server_is_said_to_have_failed()
    {
        using var game = new Testgame().FoundClub().TapInClubs("Delete my club");
        game.Pass(3);
        // Here the request is lost, not the answer: the club still exists, so failure is the truth
        // and the key to delete must come back.
        game.World.Wire.Drop("deleteClub");
        game.Tap("Delete");
        game.PassUntil(() => game.Sees(NoAnswer), atMost: 12);
        game.PassUntil(() => game.CanTap("Delete my club"), atMost: 2);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_friendship_is_pending_once_the_server_has_heard_of_it_and_fails_with_a_word(bool isHeard)
    {
        using var game = new Testgame().EnterRoom();
        game.OtherSits(game.OtherEntersRoom(), 0);
        game.TapInClubs("Seat of Ann");
        // Without minimalProfileSent the server knows of the request and only the answer is
        // missing; without requestGameBuddy it never heard of it.
        if (isHeard)
            game.World.Wire.Drop("minimalProfileSent");
        else
            game.World.Wire.Drop("requestGameBuddy");
        game.Tap("Add Friend");

        game.PassUntil(() => game.Sees("Pending") || game.Sees("Please try again"), atMost: 25);
        Assert.Equal(isHeard, game.Sees("Pending"));
    }

    [AvaloniaFact]
    public void A_join_that_fails_is_not_blamed_on_the_voice_that_the_server_lacks()
    {
        using var game = new Testgame().GoToClubs();
        game.World.Wire.Answer("/voice/ticket", 404, "");
        game.EnterClub().TapInClubs("Follow");
        game.World.Wire.Drop("joinClub", times: 1);
        game.TapEach("Join", "Join");
        game.Pass(5);

        // Stops at whichever notice comes first, so the wrong one would be caught.
        game.PassUntil(() => game.Sees(NoAnswer) || game.Sees(NoVoice), atMost: 20);
        Assert.False(game.Sees(NoVoice));
        game.Pass(1);
        Assert.True(game.Sees(NoAnswer));
    }

    /// <summary>
    /// Types the new name but does not save it; the tap on Save belongs to the deed.
    /// </summary>
    static Testgame Rename()
    {
        var game = new Testgame().EnterOwnClub().DoInClubs(Clubprofile.instance.openClubProfilePanel).TapInClubs("Change club name");
        game.Type("Club name", "Lucky Sixes");
        return game;
    }
}
