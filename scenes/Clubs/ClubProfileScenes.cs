/*
 * Brings the game to a club's profile, its contributors and its stars, one static method for each
 * state. Gallery finds the methods by their attribute and passes in a game that is not yet
 * launched. EnterClub or EnterOwnClub takes it into a club, DoInClubs opens a panel, and
 * TapInClubs goes further in where needed.
 */
namespace Scenes;

static class ClubProfileScenes
{
    /// <summary>
    /// C# evaluates the receiver before the argument, so Clubprofile.instance is read only once
    /// EnterClub has settled inside the club.
    /// </summary>
    [Scene("clubs-profile")]
    static void Profile(Testgame game) => game.EnterClub("Poets' Garden").DoInClubs(Clubprofile.instance.openClubProfilePanel);

    [Scene("clubs-profile-members")]
    static void Members(Testgame game) => game.EnterClub().DoInClubs(Clubprofile.instance.openClubProfilePanel).TapInClubs("Members");

    [Scene("clubs-profile-owner")]
    static void Owner(Testgame game) => Editing(game);

    [Scene("clubs-profile-name")]
    static void Name(Testgame game) => Editing(game).TapInClubs("Change club name");

    [Scene("clubs-profile-announcement")]
    static void Announcement(Testgame game) => Editing(game).TapInClubs("Change announcement");

    [Scene("clubs-profile-languages")]
    static void Languages(Testgame game) => Editing(game).TapInClubs("Change languages", "Urdu", "French");

    [Scene("clubs-profile-picture")]
    static void Picture(Testgame game) => Editing(game).TapInClubs("Change club picture");

    [Scene("clubs-contributors")]
    static void Contributors(Testgame game) => game.EnterClub().DoInClubs(Clubtopspenderslist.instance.openTopContributerPanel);

    [Scene("clubs-contributors-none")]
    static void NoContributors(Testgame game) => game.EnterOwnClub().DoInClubs(Clubtopspenderslist.instance.openTopContributerPanel);

    [Scene("clubs-stars")]
    static void Stars(Testgame game)
    {
        game.EnterClub();
        // Goes straight into the server's register, without a gift from the client. The name has
        // to match EnterClub's default, or the diamonds would count for another club.
        game.Clubs.Giving.Note(game.ClubNamed("Tea and Sixes"), game.Account, Server.Reward.Diamonds(250));
        game.DoInClubs(Weeklygiftstars.instance.openWeeklyGiftStarsPanel);
    }

    [Scene("clubs-stars-rules")]
    static void Rules(Testgame game)
    {
        Stars(game);
        game.TapInClubs("Rules");
    }

    /// <summary>
    /// EnterOwnClub founds the club on the way, so the player is its owner here.
    /// </summary>
    static Testgame Editing(Testgame game) => game.EnterOwnClub().DoInClubs(Clubprofile.instance.openClubProfilePanel);
}
