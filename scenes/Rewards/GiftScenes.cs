/*
 * Brings a test game to the daily gifts, magic picks, chests, reward videos and level rewards for
 * drawing. Some scenes play their way there by days, taps and ads; others feed the game a server
 * message or queue a popup directly, which saves the long way. A popup must be allowed before it
 * is queued or its message is heard. The level scenes form a chain, from LevelExtra through
 * LevelDone to LevelShared, so a change to an early one moves the later ones.
 */
using Server;

namespace Scenes;

static class GiftScenes
{
    /// <summary>
    /// Seven days for a player whose stats allow withdrawing. Only the first is collected, so the
    /// second is next in line, and the days hold one, two or three prizes, which lets the panel be
    /// seen with differing lengths.
    /// </summary>
    const string ProgrammeWeek = """
        {"stats":{"withDraw":true},"dailyRewardNuzoCash":[
          {"hasCollected":true,"reward":[{"name":"nuzoPoints","quantity":20}]},
          {"hasCollected":false,"reward":[{"name":"coins","quantity":500},{"name":"nuzoPoints","quantity":30}]},
          {"hasCollected":false,"reward":[{"name":"diamonds","quantity":5}]},
          {"hasCollected":false,"reward":[{"name":"xpBoosters","quantity":1800},{"name":"nuzoPoints","quantity":40}]},
          {"hasCollected":false,"reward":[{"name":"coins","quantity":2000},{"name":"diamonds","quantity":10}]},
          {"hasCollected":false,"reward":[{"name":"nuzoPoints","quantity":80}]},
          {"hasCollected":false,"reward":[
            {"name":"coins","quantity":9000},{"name":"diamonds","quantity":50},{"name":"nuzoPoints","quantity":200}]}]}
        """;

    [Scene("gifts-sign-up")]
    static void SignUp(Testgame game) => game.SignUp().Pass(2);

    [Scene("gifts-tab")]
    static void Tab(Testgame game)
    {
        // The two chests are owned before the tab opens, so it is built with them.
        game.GoHome().ComeBack(days: 1).Own(Server.Reward.Chests(2)).TapEach("Rewards");
        game.Pass(1);
    }

    [Scene("gifts-home-waiting")]
    static void HomeWaiting(Testgame game)
    {
        game.GoHome().PickCard().Tap("Collect");
        game.Pass(3);
        // First allowed, then queued; the other way round the popup could be turned away. The wait
        // before it lets the collected card finish.
        game.AllowedPopups.Add(Popup.freerewardindicatorafter24hours);
        State.queuePopup(Popup.freerewardindicatorafter24hours);
        game.Pass(1);
    }

    [Scene("gifts-daily")]
    static void Daily(Testgame game)
    {
        game.GoHome();
        // Two days are collected in full, each with a return, the opened gift and OK. The return
        // after the loop stops at the open panel, so the third day is drawn with two behind it.
        for (int day = 0; day < 2; day++)
            game.ComeBack(days: 1, Popup.dailyrewardpanel).TapWhenThere("Open the gift").TapWhenThere("OK").Pass(1);
        // Names no popup, since the returns in the loop have already named it.
        game.ComeBack(days: 1).Await("Close");
    }

    [Scene("gifts-daily-card")]
    static void DailyCard(Testgame game) =>
        game.GoHome().ComeBack(days: 1, Popup.dailyrewardpanel).TapWhenThere("Open the gift").Pass(2.5);

    [Scene("gifts-daily-programme")]
    static void Programme(Testgame game)
    {
        game.AllowedPopups.Add(Popup.dailyrewardpanel);
        // The week is heard as a message after going home, so it comes later than the profile from
        // signing in and is the one shown.
        game.GoHome().Hear("profileSent", ProgrammeWeek).Await("Close");
    }

    [Scene("gifts-member")]
    static void Member(Testgame game)
    {
        game.AllowedPopups.Add(Popup.vipdailyrewardpanel);
        // The gift is written from the server's own table, so the picture follows the table when
        // its amounts change.
        game.GoHome().Hear("profileSent", $$"""{"dailyMembershipReward":{{Server.Reward.List(Tables.MemberGift).ToJsonString()}}}""");
        game.Await("Collect").Pass(2);
    }

    [Scene("gifts-welcome-back")]
    static void WelcomeBack(Testgame game) => game.GoHome().ComeBack(days: 1, Popup.welcomebackreward).Await("No thanks");

    [Scene("gifts-recover")]
    static void Recover(Testgame game)
    {
        // The label is put together from the first recovery offer and the words of the current
        // language. Written out by hand, it would miss the button as soon as the offer or the
        // language changed.
        game.GoHome().GiveUpGame().TapForAd(Words.of("Watch a video for {0}", $"{Server.Tables.RecoveryOffers[0].Quantity}"));
        game.TapWhenThere("Claim").Pass(2);
    }

    [Scene("gifts-lesson")]
    static void Lesson(Testgame game)
    {
        game.GoHome().AllowedPopups.Add(Popup.watchadstoearnrewards);
        State.queuePopup(Popup.watchadstoearnrewards);
        game.Await("GOT IT");
    }

    [Scene("gifts-picks-dealt")]
    static void Dealt(Testgame game)
    {
        game.GoHome().Tap("Magic pick");
        // Stops after a fixed time, while the cards are dealt. Picks takes the same way but waits
        // for the prompt, so it shows the moment after.
        game.Pass(2);
    }

    [Scene("gifts-picks")]
    static void Picks(Testgame game)
    {
        game.GoHome().Tap("Magic pick");
        game.Await("Pick one card");
    }

    [Scene("gifts-picks-picked")]
    static void Picked(Testgame game) => game.GoHome().PickCard();

    [Scene("gifts-chest")]
    static void Chest(Testgame game) => game.GoHome().Own(Server.Reward.Chests(1)).TapEach("Open");

    [Scene("gifts-chest-item")]
    static void ChestItem(Testgame game)
    {
        Chest(game);
        game.TapWhenThere("Tap To Open Chest").TapWhenThere("Tap Again To Open Chest");
        // The same label is tapped once above and awaited again here: when it can be tapped anew,
        // the first item has come out and the chest is ready for the next.
        game.PassUntil(() => game.CanTap("Tap Again To Open Chest"));
    }

    [Scene("gifts-chest-summary")]
    static void ChestSummary(Testgame game) => game.GoHome().OpenChest().Pass(2);

    [Scene("gifts-videos")]
    static void Videos(Testgame game)
    {
        game.GoHome().TapEach("Free Rewards");
        game.TapForAd("Watch");
        game.TapForAd("Watch");
        game.Pass(4);
    }

    [Scene("gifts-videos-done")]
    static void VideosDone(Testgame game)
    {
        game.GoHome().TapEach("Free Rewards");
        // The refusal is heard with the page already open, which spares watching videos until the
        // server itself says no.
        game.Hear("sendVideoRewardError", """{"remainingTime":9000}""").Pass(.5);
    }

    /// <summary>
    /// Earns the xp at which level 9 starts according to the level table, so the scene stays at
    /// that level if the table changes.
    /// </summary>
    [Scene("gifts-road")]
    static void Road(Testgame game) => game.GoHome().Own(Server.Reward.Xp(Levels.FirstXp(9))).TapEach("Rewards", "Level rewards");

    [Scene("gifts-level")]
    static void Level(Testgame game) => game.GoHome().ReachLevel(5).Pass(1);

    [Scene("gifts-levels")]
    static void ManyLevels(Testgame game) => game.GoHome().ReachLevel(41).Pass(1);

    [Scene("gifts-level-extra")]
    static void LevelExtra(Testgame game) => game.GoHome().ReachLevel(5).TapWhenThere("Claim").Await("Share");

    [Scene("gifts-level-done")]
    static void LevelDone(Testgame game)
    {
        LevelExtra(game);
        // One ad for each extra in the table, so none is left open. If the table grew and the page
        // did not, the tap would find no button.
        foreach (var _ in Tables.LevelExtras)
            game.TapForAd("Extra reward");
        game.Pass(2);
    }

    [Scene("gifts-level-shared")]
    static void LevelShared(Testgame game)
    {
        LevelDone(game);
        game.Tap("Share");
        game.Pass(1.6);
    }
}
