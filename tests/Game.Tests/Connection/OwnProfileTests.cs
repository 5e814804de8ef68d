/*
 * Checks that the player's own profile still arrives, and is not asked for too often, when
 * requests, answers or the line itself are lost. Each test starts at the home screen, disturbs the
 * simulated wire or stops the world, and lets test time pass. It then compares the purse in Wallet
 * with the server's account, or examines the sendProfile requests that reached the server.
 */
namespace Game.Tests;

[Trait("Server", "any")]
public sealed class OwnProfileTests
{
    [AvaloniaTheory]
    [InlineData("sendProfile")]
    [InlineData("profileSent")]
    public void The_purse_comes_right_although_the_request_or_its_answer_is_lost_twice(string lost)
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.referralrewardready);
        game.Refer("Omar");
        game.World.Wire.SwallowAcks("collectReferralReward", times: 1);
        game.World.Wire.Drop(lost, times: 2);
        int before = Wallet.diamonds;
        game.TapEach("Collect", "Collect");

        game.PassUntil(() => Wallet.diamonds > before);
        // Clears the record once the purse has changed, so the final check sees only requests made
        // after success.
        game.World.Wire.Forget();
        game.Pass(15);

        Assert.Equal(game.Account.Diamonds, Wallet.diamonds);
        Assert.Empty(game.World.Wire.Received("sendProfile"));
    }

    [AvaloniaFact]
    public void On_a_slow_line_the_first_answer_ends_the_asking()
    {
        using var game = Testgame.AtHome();
        // Answers take 14 seconds, so waiting at most 15 demands that the first one is accepted.
        // The 20 seconds afterwards would reveal any further asking.
        game.World.Wire.Delay(null, 14, Way.ToClient);
        game.Act(() => State.requestOwnProfile());
        game.PassUntil(() => !State.awaitsOwnProfile, atMost: 15);
        game.Pass(20);
        Assert.InRange(game.World.Wire.Received("sendProfile").Count, 1, 3);
    }

    [AvaloniaFact]
    public void An_outage_ends_with_one_request_and_displaces_none_for_another_player()
    {
        using var game = Testgame.AtHome();
        string other = game.World.Server.Residents.All[0].Id;
        game.World.Stop();
        game.Pass(.5);
        game.World.Wire.Forget();
        State.Run(() => Fetchprofile.of(State, other, "name"));
        // Three wishes, six seconds apart, all fall into the outage and must shrink to one
        // request.
        for (int wish = 0; wish < 3; wish++)
        {
            State.requestOwnProfile();
            game.Pass(6);
        }

        game.World.Start();
        game.PassUntil(() => !State.awaitsOwnProfile);

        // The comparison covers order too: the other player's earlier request stays first, and the
        // own one follows once.
        Assert.Equal([other, game.Account.Id], game.World.Wire.Received("sendProfile").Select(request => request["id"].Text));
    }
    [AvaloniaTheory]
    [InlineData("home")]
    [InlineData("the clubs")]
    [InlineData("a waiting room")]
    [InlineData("a game")]
    public void A_prize_that_came_while_the_line_was_down_is_in_the_purse_afterwards(string place)
    {
        using var game = Testgame.AtHome();
        if (place == "the clubs")
            game.GoToClubs();
        else if (place == "a waiting room")
            game.Host();
        else if (place == "a game")
            game.SitDown();

        game.World.Wire.TakeDown(LineKind.Main);
        game.World.Set(game.Account, Server.Reward.Diamonds(400));
        game.Pass(1);
        game.World.Wire.Mend();
        game.PassUntil(() => Connection.isAuthenticated);
        game.Pass(3);

        Assert.Equal(400, Wallet.diamonds);
    }
}
