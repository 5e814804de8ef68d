/*
 * Checks how items of the club store are bought, chosen and downloaded. Purchases are followed
 * from the keys on the screen to the wallet on both sides, since State or Wallet in the game must
 * agree with Account on the server. Downloads are judged by the entries of the catalogue, the
 * files on the device and the requests logged by the wire. InStore is the usual way in and gives
 * the player a club of their own, without which the server refuses to sell.
 */
namespace Game.Tests;

[Trait("Server", "any")]
public class ClubStoreTests
{
    /// <summary>
    /// Looked up at each use, so it follows the manager's present catalogue instead of keeping an
    /// earlier one.
    /// </summary>
    static Clubcatalogue<Avalonia.Media.IImage> Themes => Clubshopmanager.instance.themes;

    /// <summary>
    /// Coral Reef costs 40: a purse of 40 ends at 0, while 39 buys nothing and stays 39.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(40, 0, "Select")]
    [InlineData(39, 39, "Not enough diamonds!")]
    public void An_item_is_bought_with_exactly_its_price(int gems, int left, string shown)
    {
        using var game = Testgame.AtHome();
        game.World.Set(game.Account, Server.Reward.Diamonds(gems));
        // Set changes the account on the server; this sends it to the game, so both sides start
        // from the same sum.
        game.World.Server.Profiles.SendOwn(game.Account);
        InStore(game).TapInClubs("Coral Reef", "Purchase");

        Assert.True(game.Sees(shown));
        Assert.Equal((left, left), (State.users.diamonds, game.Account.Diamonds));
    }

    [AvaloniaFact]
    public void A_prize_that_comes_during_a_visit_can_be_spent_there()
    {
        using var game = InStore(new Testgame());
        // The gems arrive with the store already open, so the purchase below works only if the
        // wallet follows at once.
        game.Own(Server.Reward.Diamonds(400)).SettleClubs();

        Assert.Equal(400, Wallet.diamonds);
        game.TapInClubs("Coral Reef", "Purchase");
        Assert.True(game.Sees("Select"));
    }

    [AvaloniaFact]
    public void A_late_answer_marks_the_item_that_was_asked_for_and_a_chosen_frame_reaches_the_clubs_card()
    {
        using var game = InStore(new Testgame()).TapInClubs("Cards", "Moonlight");
        game.World.Wire.Delay("itemPurchased", 2);
        // Moonlight's answer is 2 s late and finds Blossom open; it must mark the item it names,
        // not the one on the screen.
        game.TapEach("Purchase", "Close", "Blossom");
        game.SettleClubs();
        var bought = Clubshopmanager.instance.cards.entries.Where(entry => entry.giftData.isPurchased);
        Assert.Equal("Moonlight", Assert.Single(bought).giftData.itemName);

        game.TapInClubs("Close", "Moonlight", "Select", "Selected");
        // The tap on "Selected" must send nothing, so the two taps make one message.
        Assert.Single(game.World.Wire.Received("selectCard"));
        game.DoInClubs(Clubchatmanager.instance.onClubChatExist).TapInClubs("Recent");
        Assert.Same(Clubshopmanager.instance.cards.getItemById("card-moon"), game.Find<ClubCard>().Frame);
    }

    [AvaloniaFact]
    public void A_purchase_whose_answer_is_lost_is_paid_once_and_shows_as_bought()
    {
        using var game = InStore(new Testgame()).TapInClubs("Coral Reef");
        int gems = game.Account.Diamonds;
        // The line breaks at the answer, when the server has already taken the 40 gems. The game
        // must learn of the purchase without sending it again.
        game.World.Wire.CutAt("itemPurchased");
        game.TapInClubs("Purchase").SettleClubs();

        Assert.Single(game.World.Wire.Received("purchaseClubItem"));
        Assert.True(game.CanTap("Select"));
        Assert.Equal((gems - 40, gems - 40), (State.users.diamonds, game.Account.Diamonds));
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_new_club_has_its_first_theme_and_nothing_that_the_deleted_one_had(int answersLost)
    {
        using var game = InStore(new Testgame()).TapInClubs("Coral Reef", "Purchase");
        game.DoInClubs(Clubchatmanager.instance.onClubChatExist).TapInClubs("Delete my club", "Delete");
        // Set after the deletion, so that it hits the founding of the second club within InStore;
        // with 0 nothing is cut.
        game.World.Wire.CutAt("clubCreated", times: answersLost);
        InStore(game);
        Assert.Equal("Desert Moon", Assert.Single(Themes.entries, entry => entry.giftData.isPurchased).giftData.itemName);
    }

    [AvaloniaFact]
    public void Without_a_club_the_server_refuses_and_the_closed_tabs_say_so()
    {
        using var game = new Testgame().EnterClub().DoInClubs(Clubshopui.instance.openClubShop).TapInClubs("Soon");
        Assert.True(game.Sees("Comming Soon!"));
        Assert.Equal(0, game.Find<ClubshopView>().tabs.SelectedIndex);

        game.TapInClubs("Coral Reef", "Purchase");
        Assert.True(game.Sees("Create your own club first.") && game.CanTap("Purchase"));
    }

    [AvaloniaFact]
    public void The_next_visit_downloads_only_what_is_missing_broken_or_changed()
    {
        using var game = new Testgame().GoToClubs();
        game.TapEach("Back");
        // One theme is missing, one is no longer a readable picture and one carries another update
        // time; each must be fetched again, and nothing else.
        Device.Files.Delete("Themes/theme-reef.png");
        Device.Files.Write("Themes/theme-hall.png", [1, 2, 3]);
        Device.Files.Write("Themes/theme-neon.meta", """{"updateTime":"long ago"}"""u8.ToArray());
        game.World.Wire.Forget();

        game.GoToClubs();
        var fetched = game.World.Wire.Requests.Select(call => call.File).Where(file => file.Split('-')[0] is "theme" or "card");
        // Sorted, because the order of the downloads does not matter.
        Assert.Equal(["theme-hall.webp", "theme-neon.webp", "theme-reef.webp"], fetched.Order());
        Assert.All(Themes.entries, entry => Assert.NotNull(entry.content));
    }

    [AvaloniaFact]
    public void An_id_cannot_lead_out_of_the_folder_and_a_failed_item_costs_the_others_nothing()
    {
        using var game = new Testgame().GoToClubs();
        string good = $"{game.World.Address}club/art/theme-reef.webp";
        // The first address is spoilt by a trailing x. The other two items share an id, of which
        // the first is kept, so three items give two entries.
        game.World.Wire.Send("clubStoreTheme", $$"""
            [{"_id":"gone","image":"{{good}}x"},{"_id":"../out","itemName":"First","image":"{{good}}"},{"_id":"../out","itemName":"Second"}]
            """, LineKind.Club);
        game.Pass(1);

        Assert.Equal([GiftLoadingState.failed, GiftLoadingState.loaded], Themes.entries.Select(entry => entry.loadState));
        Assert.Equal("First", Themes.entries[1].giftData.itemName);
        // Joined to the Themes folder, "../out" would land one level up, in the game's folder; the
        // failed item must leave no file either.
        Assert.Empty(Directory.GetFiles(game.Folder, "out*").Concat(Directory.GetFiles(Path.Combine(game.Folder, "Themes"), "gone*")));
    }

    static Testgame InStore(Testgame game) => game.EnterOwnClub().DoInClubs(Clubshopui.instance.openClubShop);
}
