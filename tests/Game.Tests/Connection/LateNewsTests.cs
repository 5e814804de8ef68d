/*
 * Holds back, drops or alters single messages on the simulated wire and checks what the game shows
 * or remembers meanwhile. Where a test needs a fault, it sets it on World.Wire before the traffic
 * it is meant for, lets time run with Pass or PassUntil, and then reads State, Connection or the
 * page. The figures given to Delay, Pass and atMost belong together: they decide whether a check
 * falls before or after the late message.
 */
namespace Game.Tests;

/// <summary>What a page shows while it waits follows from what was asked, and ends with it.</summary>
public sealed class LateNewsTests
{
    [AvaloniaFact]
    public void Friends_are_awaited_until_the_profile_that_brings_them_comes()
    {
        using var game = new Testgame { HasPlainServer = false }.GoHome();
        game.World.Wire.Delay("sendProfile", 3, Way.ToServer);
        game.Act(State.requestFriends);
        game.Pass(.5);

        // The server sends a profile unasked while the question is still held back (.5 + 1 of 3
        // have passed). It cannot be the answer with the friends, so it must not end the wait.
        game.Act(() => game.World.Server.Profiles.SendOwn(game.Account));
        game.Pass(1);
        Assert.True(State.fetchingFriends);

        game.PassUntil(() => !State.fetchingFriends, atMost: 8);
        Assert.True(State.friendsAreKnown);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Daily_videos_are_awaited_no_longer_than_an_answer_can_come(bool isLost)
    {
        using var game = new Testgame();
        if (isLost)
            game.World.Wire.Drop("videoRewardSent");
        else
            game.World.Wire.Edit("videoRewardSent", answer => answer["videoReward"] = "none");
        game.GoHome();
        Assert.InRange(game.PassUntil(() => RewardedAdsManager.rewardedAdsManager.timeRemaning == "No Free Reward Available"), 0, 12);
    }

    /// <summary>The player's lists are older than the friendship, and the new ones take long.</summary>
    [AvaloniaFact]
    public void A_friend_whom_only_a_slow_list_names_can_invite_and_be_invited()
    {
        using var game = new Testgame { HasPlainServer = false }.GoHome().BefriendResidents(1);
        var friend = game.World.Server.Residents.All[0];
        // The server still counts the two as friends; only the game's own list loses the entry,
        // which makes it older than the friendship.
        game.Act(() => State.forgetBuddy(friend.Id));
        game.World.Wire.Delay("profileSent", 8);
        game.Hear("invitationSent", $$"""{"code":123456,"inviter":"{{friend.Id}}","modeType":"arrow","betAmount":0}""");
        // The invitation names its sender by id alone. The name can be shown once the profile is
        // in, so 10 must stay above the delay of 8.
        game.Pass(10);
        Assert.True(game.Sees(friend.Name.ToUpperInvariant()));

        game.TapEach("Decline", "Private", "Start");
        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(10);
        game.Act(() => State.forgetBuddy(friend.Id));
        game.TapEach("Invite");
        // At 7 of 8 the list is still on its way, and the page must not yet behave as if there
        // were no friend to invite. The 3 that follow reach past the delay.
        game.Pass(7);
        Assert.DoesNotContain(game.Names(), name => name.EndsWith("Share the code!"));
        game.PassUntil(() => game.CanTap($"Invite {friend.Name}"), atMost: 3);
    }

    [AvaloniaFact]
    public void Nothing_is_blamed_on_a_line_that_stands_nor_at_once_when_it_breaks_later()
    {
        using var game = Testgame.AtHome();
        Connection.noteFailure("https://game.test", "It answers with an error.");
        game.Pass(5);
        Assert.Equal("", Connection.trouble);

        // The failure noted while the line stood must not come up as the reason as soon as the
        // line really breaks.
        game.World.Wire.IsOffline = true;
        game.Pass(1);
        Assert.Equal("", Connection.trouble);
    }

    [AvaloniaFact]
    public void Of_two_equal_prizes_the_second_follows_the_first()
    {
        using var game = new Testgame { HasPlainServer = false }.GoHome();
        game.AllowedPopups.Add(Popup.ranksreward);
        const string prize = """{"type":"xp","position":1,"reward":[{"name":"coins","quantity":900}]}""";
        game.Hear("profileSent", $$"""{"rankReward":[{{prize}},{{prize}}]}""").TapWhenOffered("Collect");
        game.Pass(1);

        // One of the two was collected, so a profile that still lists one means the other. Content
        // alone cannot tell them apart.
        game.Hear("profileSent", $$"""{"rankReward":[{{prize}}]}""").PassUntil(() => game.Sees("900 Coins"), atMost: 5);
    }

    [AvaloniaFact]
    public void A_friendship_that_is_asked_for_in_a_club_is_pending_however_slow_the_main_line_is()
    {
        using var game = new Testgame().EnterRoom();
        var ann = game.OtherEntersRoom();
        game.OtherSits(ann, 0);
        game.TapInClubs("Seat of Ann");
        game.World.Wire.Delay("requestGameBuddy", 1, Way.ToServer);

        game.TapInClubs("Add Friend");

        game.PassUntil(() => game.Sees("Pending"), atMost: 5);
    }
}
