/*
 * Checks how the client takes over the server's snapshots: whole and partial profiles, short
 * refreshes, answers to edits, and rules. Most tests pass a message straight to the client with
 * game.Hear, often a sample from Samples with a few keys changed, and then read State, the popup
 * queue or the screen. Others sign in over the simulated wire to see which requests follow. What a
 * message leaves out matters as much as what it names, since some values are kept and others are
 * reset.
 */
using System.Text.Json.Nodes;
using static Game.Tests.Line;

namespace Game.Tests;

public sealed class SnapshotTests
{
    [AvaloniaFact]
    public void A_whole_profile_fills_the_record_and_a_partial_one_changes_only_what_it_names()
    {
        using var game = Quiet();
        // Taken before the first message and used to the end, so the record must be updated in
        // place and not replaced by another.
        var own = State.users;
        game.Hear("profileSent", Samples.Profile());
        Assert.Equal(7, own.countryId);
        Assert.Equal(900, State.totalvidoCreditsTime.WholeSecondsLeft);
        Assert.Equal(7260, State.freeRewards.nextMagicPicOpeningTime.WholeSecondsLeft);
        Assert.Equal(["badge-1"], own.badges);

        // Five billion does not fit into 32 bits, the legend points come as text, and the name is
        // a number. The first two must be understood, while the last must leave the username as it
        // was.
        game.Hear("profileSent", """
            {"assets":{"coins":5000000000,"dices":["dice-3"]},"stats":{"league":{"legendPoints":"40"}},"name":7}
            """);

        Assert.True(game.Sees("5B"));
        Assert.Equal(("Guest4821", 40, 75, 3, "Rookie", 35), (own.username, own.diamonds, own.xps, own.number, own.name, own.pawnKilled));
        Assert.Equal((40, "division-1", true, true), (own.legendPoints, own.currentLeagueID, own.hasMembership, State.userHaveXpBooster));
        Assert.Equal(["dice-3"], State.playerPurchasedDices);
        Assert.Equal(["skin-1"], State.boardsSkins);
        Assert.Equal("dice-2", State.freeRewards.levelupreward[1].diceId);
        // Not everything unnamed is kept: the country goes from 7 to 3, both timers stop and the
        // badges are emptied, although the second message mentions none of them.
        Assert.Equal((3, false), (own.countryId, State.totalvidoCreditsTime.IsRunning));
        Assert.False(State.freeRewards.nextMagicPicOpeningTime.IsRunning);
        Assert.Empty(own.badges);
    }

    [AvaloniaFact]
    public void A_refresh_that_names_only_the_id_at_the_social_network_keeps_the_picture_there()
    {
        using var game = Quiet();
        // With no image of the player's own, the avatar has to come from the social network's id.
        game.Hear("profileSent", Samples.Profile(profile => profile["image"] = ""));

        game.Hear("profileSent", """{"FB":{"id":"fb-77"}}""");

        Assert.EndsWith("fb-77.jpg", State.myAvatar);
    }

    [AvaloniaFact]
    public void Another_players_profile_never_touches_the_own_and_does_not_open_the_lobby()
    {
        using var game = Testgame.Launched();
        // Only the first profile gets the wrong id. The lobby must stay closed after it and open
        // within 5 more seconds, once a profile with the right id has come.
        game.World.Wire.Edit("profileSent", profile => profile["id"] = "stranger", times: 1);
        Connection.logintoServer();
        game.Pass(2);
        Assert.False(Connection.isLobbyLoaded);
        game.PassUntil(() => Connection.isLobbyLoaded, atMost: 5);
        var before = (State.users.username, State.users.diamonds, Connection.getuserId());

        game.Hear("profileSent", Samples.Profile(profile => profile["id"] = "stranger"));

        Assert.Equal(before, (State.users.username, State.users.diamonds, Connection.getuserId()));
        // The stranger's values are stored under the stranger's id, apart from the player's own,
        // and do not make the stranger a buddy.
        Assert.Equal(40, State.genericRanksUserInstance["stranger"].diamonds);
        Assert.Empty(State.gamebuddys);
    }

    [AvaloniaFact]
    public void What_is_asked_once_for_an_identity_is_asked_once()
    {
        using var game = Testgame.Launched();
        // Both messages that start the first requests come twice, and a further profile follows
        // after 12 seconds. Every request below must still go out once, in the listed order.
        game.World.Wire.Double("tokenAuthenticated");
        game.World.Wire.Double("profileSent");
        Connection.logintoServer();
        game.Pass(12);
        game.Hear("profileSent", Samples.Profile(profile => profile["stats"]!["withDraw"] = false));

        string[] requests = ["loadLobby", "sendRules", "sendVideoReward", "sendReferrals"];
        Assert.Equal(requests, game.Arrived().Where(requests.Contains));
    }

    /// <summary>
    /// The popup needs a real rise between known levels. None comes for a last level of -1, for an
    /// equal level or for a new level of 0; going from 2 to 3 gives one.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(-1, 3, 0)]
    [InlineData(3, 3, 0)]
    [InlineData(2, 0, 0)]
    [InlineData(2, 3, 1)]
    public void A_level_that_differs_from_the_last_one_seen_queues_one_popup(int lastSeen, int level, int popups)
    {
        using var game = Quiet();
        for (int snapshot = 0; snapshot < 2; snapshot++)
        {
            // Sets the last level back before each snapshot, so the second looks like a new rise
            // too; a popup already queued must not be joined by another.
            Connection.setuserCurrentLevel(lastSeen);
            game.Hear("profileSent", Samples.Profile(profile => profile["stats"]!["level"]!["number"] = level));
        }

        Assert.Equal(popups, State.panelsQueue.Count(popup => popup.name == Popup.leveluppanel));
        // The level is remembered in every case, also when no popup was due.
        Assert.Equal(level, Connection.getuserCurrentLevel());
    }

    [AvaloniaFact]
    public void A_vip_reward_takes_the_place_of_the_daily_one_and_friends_are_merged()
    {
        using var game = Quiet();
        game.Hear("profileSent", Samples.Profile(profile => profile["stats"]!["withDraw"] = false));
        Assert.True(State.checkPanelExisInPanelQueue(Popup.vipdailyrewardpanel));

        game.Hear("profileSent", Samples.Profile(profile =>
        {
            // Without these two keys the rewards from the first profile must vanish, not linger.
            profile.Remove("dailyMembershipReward");
            profile.Remove("stats");
            profile["friends"] = JsonNode.Parse("""
                {"FB":[{"_id":"u-2002","name":"Renamed","isOnline":false},{"_id":"u-5","image":"a.png"}]}
                """);
        }));

        Assert.Empty(State.freeRewards.dailyrewards);
        Assert.Empty(Withdrawmanager.instance.nuzocashdailyrewards);
        Assert.False(State.checkPanelExisInPanelQueue(Popup.dailyrewardpanel));
        var friends = State.facebookfriends.Values.Select(friend => (friend.name, friend.isOnline, friend.image != ""));
        // The first friend takes the new name and online state. The second has no name in the
        // message and gets an empty one, and its image counts as missing although a.png was given.
        Assert.Equal([("Renamed", false, false), ("", false, false)], friends);
        Assert.Single(State.gamebuddys);
    }

    [AvaloniaFact]
    public void Friends_that_a_new_token_has_wiped_are_asked_for_again()
    {
        using var game = Quiet();
        game.Hear("profileSent", Samples.Profile());
        // A refused token makes the client sign in with a new one, after which its friends are no
        // longer there.
        game.World.Server.Commands.Refuse(game.Account);
        game.Pass(1);
        game.ExpectUsableHome();
        // Leaves out the requests of the sign-in, so that the one found below comes from joining
        // the board.
        game.World.Wire.Forget();

        Lobby.lobby.joinPrivateBoard(123456);
        game.Pass(.5);

        Assert.EndsWith(" friends", Assert.Single(game.World.Wire.Received("sendProfile"))["fields"].Text);
    }

    [AvaloniaFact]
    public void The_vip_mark_goes_when_its_time_is_over_even_during_sleep()
    {
        using var game = Quiet();
        game.Hear("profileSent", """{"timeBasedAssets":{"Membership":30}}""");
        // An empty profile must not end the membership; only its 30 seconds may, and the sleep of
        // 31 passes them.
        game.Hear("profileSent", "{}");
        Assert.True(State.users.hasMembership);
        game.Sleep(31);
        Assert.False(State.users.hasMembership);
    }

    [AvaloniaFact]
    public void A_short_refresh_ends_booster_and_credit_that_it_does_not_name()
    {
        using var game = Quiet();
        game.Hear("profileSent", Samples.Profile());
        // Names neither diamonds, booster nor credit: the diamonds stay at 40, but the booster and
        // the credit end.
        game.Hear("minimalProfileData", """{"coins":777,"pawnKilled":47}""");

        Assert.True(game.Sees("777"));
        Assert.Equal((40, 47), (State.users.diamonds, State.users.pawnKilled));
        Assert.False(State.userHaveXpBooster || State.totalvidoCreditsTime.IsRunning);
    }

    /// <summary>
    /// The banner is not always the message sent: a new flag has its own text. An image costs 15
    /// gems, so 40 become 25, but with displayMessage false neither the cost nor the name in the
    /// same answer is taken.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("""{"name":"Mina","message":"Name changed"}""", "Name changed", "Mina", 40, 7)]
    [InlineData("""{"countryId":9,"message":"unused"}""", "Flag Updated", "Guest4821", 40, 9)]
    [InlineData("""{"email":"a@b.c"}""", "Email Updated!", "Guest4821", 40, 7)]
    [InlineData("""{"image":"a.txt","displayMessage":true,"message":"Nice","currentImageUpdateCost":15}""", "Nice", "Guest4821", 25, 7)]
    [InlineData("""{"image":"a.txt","displayMessage":false,"name":"Mina","currentImageUpdateCost":15}""", null, "Guest4821", 40, 7)]
    public void An_edit_is_taken_and_announced(string answer, string? banner, string name, int gems, int flag)
    {
        using var game = Quiet();
        game.Hear("profileSent", Samples.Profile());
        game.Hear("profileUpdated", answer);

        Assert.Equal((name, gems, flag), (State.users.username, State.users.diamonds, State.myFlagIndex));
        // A null banner means that there is no text to look for.
        Assert.True(banner is null || game.Sees(banner));
    }

    [AvaloniaFact]
    public void Rules_that_arrive_twice_replace_every_list()
    {
        using var game = Quiet();
        game.Hear("rulesSent", Samples.Rules());
        // Repeats the sample with two changes. Lists that were added to instead of replaced would
        // show each entry twice.
        game.Hear("rulesSent", Samples.Rules(rules =>
        {
            rules["cashWithDraw"] = false;
            rules["prizes"]!["threePlayer"]!["first"] = 70;
        }));

        Assert.Equal([500, 2000, 5000, 10000, 50000, 100000], State.bestAmountList);
        Assert.Equal([5000, 25000, 100000], State.betsAmountVip);
        Assert.Equal((70, 2), (State.threeplayersprize, State.avatarsURLs.Count));
        // Writes each level as one text, such as "2: 300 coins"; the trim removes the space left
        // where an item has no dice id.
        Assert.Equal(
            ["2: 300 coins", "5: 5 diamonds, 3600 xpBoosters, 1 dice dice-2"],
            State.freeRewards.levlReawardsListFromServer.Select(stop =>
                $"{stop.LevelNo}: {string.Join(", ", stop.items.Select(item => $"{item.quantity} {item.name} {item.diceId}".Trim()))}"));
        Assert.Equal(new(120, 240), Adshandler.instance.config.unusualAdsTimeRange);
        Assert.Equal(120, State.ads.adDealyTimeRewardedIntServer);
        // Stays on although the second rules say false for cashWithDraw.
        Assert.True(Withdrawmanager.instance.isWithdrawEnabled);
        Assert.Equal(2, game.World.Wire.Received("sendABTestingReward").Count);
    }

    /// <summary>
    /// Where two switches are named, the later one wins: true then false turns the season off,
    /// false then true turns it on.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("""{"eidRanks":true}""", true, false, 90)]
    [InlineData("""{"eidRanks":true,"ramadanWorldCupRanks":false}""", false, true, 90)]
    [InlineData("""{"independenceRanks":false,"eidNuzoPointRanks":true}""", true, true, 600)]
    public void The_last_season_that_the_rules_name_decides(string switches, bool isOn, bool isFreedom, int refresh)
    {
        using var game = Quiet();
        // Cuts off the closing brace to append the refresh rate and the reward, so each case
        // remains one JSON object.
        game.Hear("rulesSent", switches[..^1] + ""","ramadanRanksRefreshRate":90,"rankReward":{"ramadanDailyRank":{"first":[]}}}""");

        var season = State.season;
        Assert.Equal((isOn, isFreedom, refresh), (season.enableRamdanRanks, season.enableFreedomRanks, season.ramadanRankRefreshTimer));
        // The reward is in every message, but it may be kept only while the season is on.
        Assert.Equal(isOn, season.ramadanRankRewardDaily is not null);
    }
}
