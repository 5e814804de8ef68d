/*
 * Leads to the club directory, its tabs and search, and the shop inside an own club. Two scenes
 * stay on the way there: the promotion popup, and a club line that is down. GoToClubs and
 * FoundClub do the travelling, and TapInClubs settles after each key. Found, Theme, Cards and Card
 * first call another scene and go on from where it ends.
 */
namespace Scenes;

static class DirectoryScenes
{
    [Scene("clubs-promotion")]
    static void Promotion(Testgame game)
    {
        game.AllowedPopups.Add(Popup.clubPromotionPanel);
        game.GoHome().Account.Stats.GamesPlayed = Clubspromotion.gamesBefore;
        // The count was changed on the server's account only; SendOwn brings it to the client,
        // which then has a second to react.
        game.World.Server.Profiles.SendOwn(game.Account);
        game.Pass(1);
    }

    [Scene("clubs-connecting")]
    static void Connecting(Testgame game)
    {
        // Taken down before the tap. A plain Tap and Pass follow, because SettleClubs waits for an
        // authenticated connection.
        game.GoHome().World.Wire.TakeDown(LineKind.Club);
        game.Tap("Clubs");
        game.Pass(1);
    }

    [Scene("clubs-explore")]
    static void Explore(Testgame game) => game.GoToClubs();

    [Scene("clubs-hot")]
    static void Hot(Testgame game) => game.GoToClubs().TapInClubs("Hot");

    [Scene("clubs-mine-none")]
    static void NoClub(Testgame game) => game.GoToClubs().TapInClubs("My clubs");

    [Scene("clubs-mine")]
    static void Mine(Testgame game)
    {
        game.GoHome();
        // Ties the player to the eighth to eleventh clubs on the server, before FoundClub opens
        // the directory and adds an own club.
        foreach (var club in game.Clubs.All.Skip(7).Take(4))
            game.Clubs.Ties.Put(club, game.Account, new(Follows: true, IsMember: true));
        game.FoundClub().Pass(3);
    }

    [Scene("clubs-mine-delete")]
    static void Delete(Testgame game) => game.FoundClub().TapInClubs("Delete my club");

    [Scene("clubs-countries")]
    static void Countries(Testgame game) => game.GoToClubs().TapInClubs("More countries");

    [Scene("clubs-country")]
    static void Country(Testgame game) => game.GoToClubs().TapInClubs("Pakistan");

    [Scene("clubs-search")]
    static void Search(Testgame game) => game.GoToClubs().TapInClubs("Search clubs").Type("Club name", "night");

    [Scene("clubs-search-found")]
    static void Found(Testgame game)
    {
        Search(game);
        game.TapInClubs("Search");
    }

    [Scene("clubs-store")]
    static void Store(Testgame game) => game.EnterOwnClub().DoInClubs(Clubshopui.instance.openClubShop);

    [Scene("clubs-store-theme")]
    static void Theme(Testgame game)
    {
        Store(game);
        game.TapInClubs("Royal Hall");
    }

    [Scene("clubs-store-cards")]
    static void Cards(Testgame game)
    {
        Store(game);
        // Each of the five taps settles for at least ClubGap, so 5 × 1.4 = 7 seconds go by before
        // the last 2.
        game.TapInClubs("Cards", "Moonlight", "Purchase", "Select", "Close").Pass(2);
    }

    [Scene("clubs-store-card")]
    static void Card(Testgame game)
    {
        Store(game);
        game.TapInClubs("Cards", "Pearls");
    }
}
