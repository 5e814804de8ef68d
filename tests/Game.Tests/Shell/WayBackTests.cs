/*
 * Checks that Back returns to the place a page was opened from, whether that is a tab, a room in
 * the clubs or a profile card. Each test walks somewhere by taps or direct calls, goes Back, and
 * looks for a key or state that belongs to the starting place.
 */
namespace Game.Tests;

public sealed class WayBackTests
{
    /// <summary>
    /// The first string is a key of the place to return to, the others are the way there. "Change
    /// name" with "My profile", "Go VIP" means that Back from the VIP page shows the profile again.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2 Players", "Free Rewards")]
    [InlineData("2 Players", "Buy coins")]
    [InlineData("Host a room", "VIP rooms", "Host a room")]
    [InlineData("Next", "Dice", "Cake", "Purchase", "Buy")]
    [InlineData("Change name", "My profile", "Go VIP")]
    [InlineData("Raise the bet", "2 Players", "Quick", "Buy coins")]
    [InlineData("Level rewards", "Rewards", "Level rewards")]
    [InlineData("Level rewards", "Rewards", "Buy coins")]
    public void Back_leads_where_the_player_came_from(string seenThere, params string[] way)
    {
        using var game = Testgame.AtHome();
        game.TapEach(way);
        // Without this, a key visible on both pages would let the test pass though Back did
        // nothing.
        Assert.False(game.CanTap(seenThere));

        game.TapEach("Back");

        Assert.True(game.CanTap(seenThere));
    }

    [AvaloniaFact]
    public void Back_from_another_scene_leads_to_the_tab_that_it_was_opened_from()
    {
        using var game = Testgame.AtHome();
        game.TapEach("Social");
        game.Act(() => Clubsfeature.openClubs("clubbtn_lobby"));
        game.SettleClubs();

        game.TapEach("Back");

        Assert.Equal((Scene.lobby, Tab.social), (Scenemanager.active, Main.main_!.tab));
    }

    /// <summary>
    /// The tab open before the clubs varies, because Back must lead to the room and not to that
    /// tab.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(Tab.home)]
    [InlineData(Tab.social)]
    public void Back_from_the_shop_leads_to_the_room_for_whose_gift_the_coins_were_missing(Tab tabBefore)
    {
        using var game = Testgame.AtHome();
        game.Act(() => Main.main_!.showTab(tabBefore));
        game.Act(() => Clubsfeature.openClubs("clubbtn_promopanel"));
        game.EnterRoom("Poets' Garden").TapInClubs("Gifts", "Love", "How many", "x12", "Send");
        game.TapEach("Go to the shop");
        // The change of scene takes time, so the shop is examined only once the lobby is active.
        game.PassUntil(() => Scenemanager.inLobby);
        game.Pass(1);
        Assert.Equal((Tab.shop, Shopsection.coins), (Main.main_!.tab, StoreUiManager.storeui!.selectedShopCategoryIndex));

        game.TapEach("Back");
        game.PassUntil(() => Scenemanager.active == Scene.clubs);
        game.SettleClubs();

        Assert.Equal("Poets' Garden", Clubchatmanager.instance.chatdata?.name);
    }

    [AvaloniaFact]
    public void Back_from_a_full_profile_leads_to_the_card_that_it_was_opened_from()
    {
        using var game = new Testgame().EnterRoom("Poets' Garden");
        var omar = game.World.Server.Residents.All.First(resident => resident.Name == "Omar");
        game.DoInClubs(() => Clubpanels.openProfileCard(new(omar.Id, "Omar", null))).TapInClubs("View profile");
        // "Tag in chat" is on the card and not on the full profile, and so tells the two apart.
        Assert.False(game.CanTap("Tag in chat"));

        game.TapInClubs("Back");

        Assert.True(game.CanTap("Tag in chat"));
    }
}
