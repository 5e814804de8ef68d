/*
 * Takes away one service or document at a time and checks that the player reads a fitting sentence
 * and can go on. Wire.Answer replaces the reply to an HTTP path, Wire.Edit changes the rules on
 * their way to the game, and Wire.Drop loses a message. Edits of the rules are set before GoHome,
 * since the rules come with the login.
 */
using System.Text.Json.Nodes;

namespace Game.Tests;

/// <summary>Another server has none of our own services, and may lack a document. That costs one sentence, and the rest plays on.</summary>
public class MissingServiceTests
{
    const string NoSignIn = "This server offers no sign-in. You can play as a guest.";

    /// <summary>
    /// The last case answers with status 200 but a web page as its body, so success must be judged
    /// by the content and not by the status alone.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(Testgame.Facebook, 404, "")]
    [InlineData(Testgame.Apple, 401, "Unauthorized")]
    [InlineData(Testgame.Facebook, 200, "<html>")]
    public void Without_a_sign_in_service_the_guest_is_told_so_and_plays(string way, int status, string body)
    {
        using var game = Testgame.AtHome();
        // Taken before the attempt, so that the comparison at the end shows that the failed
        // sign-in has not replaced the guest.
        string guest = Connection.getuserId();
        game.World.Wire.Answer("/signin/create", status, body);
        game.OpenSignIn(way);
        game.Type("Your name", "Layla");
        game.TapEach("Create");

        Assert.True(game.Sees(NoSignIn));
        game.TapEach("Close");
        Assert.Equal(guest, Connection.getuserId());
        Assert.True(Connection.isAuthenticated);
    }

    [AvaloniaFact]
    public void A_signed_in_player_whose_service_is_gone_is_not_kept_waiting_and_keeps_the_key()
    {
        using var game = Testgame.AtHome().SignInAsNew("Layla");
        game.World.Wire.Answer("/signin/open", 404);
        game.World.Server.Accounts.Delete(game.Account);
        // The cut comes last: it forces a new login, which must already meet the deleted account
        // and the missing service.
        game.World.Wire.Cut();

        game.PassUntil(() => game.CanTap("Play as guest"));

        Assert.True(game.Sees(NoSignIn));
        // The key has to outlast the failure, or the player could not sign in once the service is
        // back.
        Assert.NotEmpty(Signinkeys.keyOf(Signinkeys.people.Single().id));
    }

    [AvaloniaFact]
    public void A_payment_that_the_server_has_no_address_for_is_kept_and_not_posted_on_and_on()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins);
        long coins = Wallet.coins;
        game.World.Wire.Answer("/purchases", 404);
        game.AskFor(Shopsection.coins);
        game.Click(game.Find<PaymentView>().payKey);
        game.PassUntil(() => game.Sees("The server has not accepted your purchase. It is kept, and tried again at the next start."));

        game.Pass(30);
        game.TapEach("Home");
        // Neither the 30 of waiting nor the change of page may post again or credit coins: one
        // request, and the balance as before.
        Assert.Equal((coins, 1), (Wallet.coins, game.World.Wire.RequestsFor("/purchases")));
        game.StartBoard();
    }

    [AvaloniaFact]
    public void A_server_that_sends_no_mail_leaves_no_cover_behind()
    {
        using var game = Testgame.AtHome().Own(Server.Reward.Points(500));
        game.OpenDashboard().JoinProgramme().OpenPackages().TapSmallestPackage().SubmitAccount().TapSmallestPackage();
        game.World.Wire.Drop("verifyEmail");
        game.TapEach("Get code");

        game.PassUntil(() => game.Sees("The server has not answered. Please try again."));
        // The notice alone is not enough. A cover left over the page would keep Skip from being
        // tapped.
        game.PassUntil(() => game.CanTap("Skip"), atMost: 1);
    }

    [AvaloniaTheory]
    [InlineData("shop", "Shop", "The shop could not be loaded. Trying again ...")]
    [InlineData("dice", "Dice", "The dice could not be loaded. Trying again ...")]
    public void A_missing_catalogue_is_said_and_fills_its_page_when_it_comes(string catalogue, string tab, string sentence)
    {
        using var game = new Testgame();
        string path = "";
        game.World.Wire.Edit("rulesSent", rules =>
        {
            // The address is known only when the rules pass by. Setting the 404 inside the edit
            // puts it in place before the game can read the address and ask for the document.
            path = new Uri((string)rules["s3Urls"]![catalogue]!["url"]!).AbsolutePath;
            game.World.Wire.Answer(path, 404);
        });
        game.GoHome().TapEach(tab);
        Assert.True(game.Sees(sentence));

        // With times: 0 the 404 no longer applies, so the page must fill through the game's own
        // next try, without being opened again.
        game.World.Wire.Answer(path, 404, times: 0);
        game.PassUntil(() => !game.Sees(sentence));
        Assert.False(game.Sees("Items not available"));
    }

    [AvaloniaFact]
    public void Rules_that_name_no_documents_leave_no_page_waiting_and_the_board_opens_at_once()
    {
        using var game = new Testgame();
        game.World.Wire.Edit("rulesSent", rules => rules.Remove("s3Urls"));
        game.GoHome().TapEach("Shop");
        Assert.True(game.Sees("The shop could not be loaded. Trying again ..."));
        game.TapEach("Home", "Rankings");
        Assert.True(game.Sees("The list could not be loaded. Trying again ..."));
        game.TapEach("Back");
        // StartBoard returns the time it took. The upper bound of 3 shows that the board does not
        // wait for documents that the rules never named.
        Assert.InRange(game.StartBoard(), 2, 3);
    }

    [AvaloniaFact]
    public void A_missing_avatar_stops_waiting_and_the_others_can_be_chosen()
    {
        using var game = new Testgame();
        // Only the first avatar points nowhere, so a later one can still be picked after the
        // failure.
        game.World.Wire.Edit("rulesSent", rules => rules["avatars"]![0] = JsonValue.Create(game.World.Address + "gone.png"));
        game.GoHome().OpenOwnProfile();
        game.TapEach("Change picture");

        game.PassUntil(() => game.Sees("Failed to load Image.Try Again"));
        game.PickAvatar(2);
        Assert.True(game.CanTap("Upload Free"));
    }
}
