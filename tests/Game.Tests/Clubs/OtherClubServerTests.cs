/*
 * Bends the simulated server into answers that another club server could give: missing voice,
 * other addresses, incomplete messages, unreadable packages. Wire.Answer replaces what a web
 * address returns, Wire.Edit changes a message on its way, and Send, Drop and TakeDown add, lose
 * or block traffic. These are set up before the step that meets them, and the tests then check
 * that the screen and the state of the game stay truthful and usable.
 */
using System.Text.Json.Nodes;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Imaging;
using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>What another club server may do, and ours never does.</summary>
public class OtherClubServerTests
{
    const string NoVoice = "This server has no voice, so nobody can talk or write here.";

    /// <summary>
    /// Voice can be missing in two ways: no such address, or a page that is delivered with success
    /// but is not a ticket.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(404, "")]
    [InlineData(200, "<html>Welcome</html>")]
    public void A_room_without_voice_says_so_asks_no_more_and_still_takes_gifts(int status, string page)
    {
        using var game = Testgame.AtHome().GoToClubs();
        game.World.Wire.Answer("/voice/ticket", status, page);
        game.Tap("Tea and Sixes");
        game.PassUntil(() => game.Sees(NoVoice));
        // Long enough for the notice to vanish, which lets the later checks see a new one, and for
        // a repeated request to show in the count.
        game.Pass(20);
        Assert.False(game.Sees(NoVoice));
        Assert.Equal(1, game.World.Wire.RequestsFor("/voice/ticket"));

        // A taken seat is called "Seat of" and a name, a free one has a number; the first free one
        // is tapped.
        game.TapInClubs(game.Names().First(name => name.StartsWith("Seat ") && !name.StartsWith("Seat of")));
        Assert.True(game.Sees(NoVoice));
        // Lets the notice from the seat go, so that the one below must come from writing.
        game.Pass(10);
        game.WriteInRoom("Hello");
        Assert.True(game.Sees(NoVoice));

        game.TapInClubs("Gifts", "Rose", "Send");
        Assert.Single(game.World.Wire.Received("sendGift"));
    }

    [AvaloniaFact]
    public void A_line_that_stays_down_is_named_and_the_clubs_open_when_it_is_back()
    {
        const string Down = "The clubs can't be reached right now.";
        using var game = Testgame.AtHome();
        game.World.Wire.TakeDown(LineKind.Club);
        game.Tap("Clubs");
        // PassUntil returns the seconds it waited: the game keeps trying for a while, but says so
        // within 12 s.
        Assert.InRange(game.PassUntil(() => game.Sees(Down)), 9, 12);
        Assert.True(game.CanTap("Back to the lobby"));

        game.World.Wire.Mend();
        // Nothing is tapped after the repair; the clubs must open by themselves.
        game.PassUntil(() => game.CanTap("Tea and Sixes"));
    }

    [AvaloniaFact]
    public void The_operator_can_name_other_addresses_for_clubs_and_chat()
    {
        using var game = new Testgame();
        // Written before the game goes home, because the chat line is dialled on that way.
        File.WriteAllText(Path.Combine(game.Folder, "addresses.json"), """
            {"clubServer": "http://clubs.test:81/club", "chatServer": "ws://talk.test:82/chat"}
            """);
        game.GoHome().PassUntil(() => game.World.Wire.IsOpen(LineKind.Chat));
        game.GoToClubs();

        var dialled = game.World.Wire.Links.Where(link => link.Line != LineKind.Main).Select(link => link.Address.Authority);
        // Chat comes first since it is opened at home, the clubs only on entering them. Distinct
        // drops repeated dialling.
        Assert.Equal(["talk.test:82", "clubs.test:81"], dialled.Distinct());
    }

    [AvaloniaFact]
    public void A_clubs_new_picture_under_the_old_address_is_shown_to_owner_and_visitors()
    {
        using var game = Testgame.AtHome();
        string address = $"{game.World.Address}club.txt";
        // Both messages name the same address throughout, so the game cannot tell from the address
        // that the picture behind it has changed.
        game.World.Wire.Edit("clubVisiter", entry => entry["club"]!["picture"] = address);
        game.World.Wire.Edit("clubUpdated", change => change["picture"] = address);

        // The width marks the version: 40 on entry, 60 after the owner's upload, 80 after a look
        // at the profile, 100 after entering again. Each Paint must come before the step that
        // should fetch it.
        Paint(40);
        game.EnterOwnClub();
        Assert.Equal(40, WidthInRoom());
        Paint(60);
        game.DoInClubs(Clubprofile.instance.openClubProfilePanel).TapInClubs("Change club picture", "Avatar 2", "Upload Free", "Back");
        Assert.Equal(60, WidthInRoom());

        Paint(80);
        game.TapInClubs("Club profile", "Back");
        Assert.Equal(80, WidthInRoom());
        Paint(100);
        game.TapInClubs("Leave the room", "Enter");
        Assert.Equal(100, WidthInRoom());

        void Paint(int width) => game.World.Wire.Answer("/club.txt", 200, Convert.ToBase64String(TestPictures.TwoColours(width, 40)));
        // Null if the room shows no bitmap, which fails the comparison with a number.
        int? WidthInRoom() => (Clubchatmanager.instance.view.clubPicture.Source as Bitmap)?.PixelSize.Width;
    }

    [AvaloniaFact]
    public void A_wallet_that_comes_alone_ends_neither_sign_in_nor_flag_nor_credit()
    {
        using var game = Testgame.Launched().SignInAsNew("Layla").EnterRoom().TapInClubs("Gifts");
        // Values that the message below does not mention; it brings only an id and assets and must
        // leave them, and the sign-in, untouched.
        State.myFlagIndex = 41;
        State.totalvidoCreditsTime = Countdown.Of(600);
        game.World.Wire.Send("profileSent", $$$"""{"id":"{{{game.Account.Id}}}","assets":{"coins":777,"diamonds":5}}""", LineKind.Club);
        game.Pass(.5);

        Assert.True(game.Sees("777"));
        Assert.Equal((true, 41, true), (Connection.fbLogin, State.myFlagIndex, State.totalvidoCreditsTime.IsRunning));
    }

    [AvaloniaFact]
    public void A_gift_whose_package_cannot_be_read_stops_loading_and_says_so()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Answer("/club/gifts/gift-rose", 200, "Another kind of package");
        game.EnterRoom().TapInClubs("Gifts", "Rose");

        Assert.True(game.Sees("This gift could not be loaded."));
        // The error text alone is not enough: a sign of waiting that is still visible would
        // suggest that the gift is on its way.
        Assert.DoesNotContain(game.Find<GiftpanelView>().GetVisualDescendants(), part => part is Waiting { IsEffectivelyVisible: true });
    }

    [AvaloniaTheory]
    [InlineData("Follow", "Join", "Join")]
    [InlineData("Coral Reef", "Purchase")]
    public void What_was_paid_leaves_the_purse_also_where_no_wallet_comes_unasked(params string[] keys)
    {
        using var game = Testgame.AtHome();
        if (keys[0] == "Follow")
            game.EnterRoom();
        else
            game.EnterOwnClub().DoInClubs(Clubshopui.instance.openClubShop);
        int before = game.Account.Diamonds;
        // Loses the wallet that would follow the payment, so the game has to take the price off
        // its own purse.
        game.World.Wire.Drop("profileSent", times: 1);

        game.TapInClubs(keys).SettleClubs();

        Assert.True(game.Account.Diamonds < before);
        Assert.Equal(game.Account.Diamonds, State.users.diamonds);
    }

    [AvaloniaFact]
    public void Joining_and_leaving_change_the_count_of_members_without_a_new_list()
    {
        using var game = Testgame.AtHome().EnterRoom();
        // The same list is kept in hand all through, so the count has to change in it and not in a
        // replacement.
        var members = Clubchatmanager.instance.chatdata!.members;
        int before = members.Count;
        game.TapInClubs("Follow", "Join", "Join");
        Assert.Equal(before + 1, members.Count);
        game.TapInClubs("Joined", "Unjoin");
        Assert.Equal(before, members.Count);
    }

    [AvaloniaFact]
    public void Who_is_not_in_a_short_ranking_gets_no_medal()
    {
        using var game = Testgame.AtHome().EnterRoom();
        // The ranking holds one stranger only. The player is not in it and is shown as "+1",
        // behind that one entry, and without a picture.
        game.World.Wire.Edit("clubRatingSent", lists => lists["clubRatingDaily"] = JsonNode.Parse("""[{"_id":"u9","count":5}]"""));
        game.TapInClubs("Top contributors");

        var own = Assert.IsType<Standing>(game.Find<Rankedlist>().ownRow.Content);
        Assert.Equal(("+1", null), (own.Place, own.Picture));
    }

    [AvaloniaFact]
    public void A_long_id_leaves_the_rating_clear_of_the_key_beside_it()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Edit("clubVisiter", entry => entry["club"]!["_id"] = "b6cf2fa9ec3a714b7788ed9cb6cf2fa9");
        game.GoToClubs().TapInClubs("Tea and Sixes");

        var room = game.Find<ClubroomView>();
        // The right end of the rating, measured from the left edge of the follow key: zero or less
        // means that the two do not overlap.
        var endOfRating = room.totalXpsText.TranslatePoint(new(room.totalXpsText.Bounds.Width, 0), room.followKey);
        Assert.True(endOfRating!.Value.X <= 0);
    }

    [AvaloniaFact]
    public void Only_a_frame_without_a_window_lies_behind_the_clubs_picture()
    {
        using var game = new Testgame().GoToClubs();
        var shop = Clubshopmanager.instance;
        var card = game.Find<ClubCard>();
        // A lookup accepts parts that share a name or have none, where a dictionary would throw.
        var parts = card.GetVisualDescendants().OfType<Control>().ToLookup(part => part.Name);

        Assert.True(LiesBehind(shop.themes.getItemById("theme-reef")));
        Assert.All(shop.cards.entries, frame => Assert.False(LiesBehind(frame.content)));

        // Sets the frame on the one card and compares the drawing order; the lower ZIndex is drawn
        // first and so lies behind.
        bool LiesBehind(IImage? frame)
        {
            card.Frame = frame;
            return parts["Frame"].Single().ZIndex < parts["Window"].Single().ZIndex;
        }
    }
}
