using Server;

namespace Scenes;

// The lobby's gifts. Their popups open only if they are among the allowed ones.
public sealed partial class Testgame
{
    /// <summary>A new guest with the sign-up gift on the screen.</summary>
    public Testgame SignUp()
    {
        AllowedPopups.Add(Popup.loginrewards);
        Launch().Tap("Play as guest");
        return Await("Welcome! This is for you");
    }

    /// <summary>Ends the game, lets the server's days go by, and starts it again.</summary>
    public Testgame ComeBack(int days, params Popup[] allowed)
    {
        Kill();
        World.Server.Calendar.Advance(TimeSpan.FromDays(days));
        AllowedPopups.UnionWith(allowed);
        return GoHome();
    }

    /// <summary>The window stays open, and nobody touches it.</summary>
    public Testgame StayHours(double hours)
    {
        const double longFrame = 4;
        double usual = FrameSeconds;
        FrameSeconds = longFrame;
        Pass(TimeSpan.FromHours(hours).TotalSeconds);
        FrameSeconds = usual;
        Pass(1);
        return this;
    }

    /// <summary>The server brings the account to this much, and tells the client.</summary>
    public Testgame Own(Server.Reward item)
    {
        Act(() =>
        {
            World.Set(Account, item);
            World.Server.Profiles.SendOwn(Account);
        });
        Pass(.2);
        return this;
    }

    /// <summary>Waits until this is on the screen and its panel has come to rest.</summary>
    public Testgame Await(string name)
    {
        PassUntil(() => Sees(name));
        Pass(.6);
        return this;
    }

    /// <summary>Waits for the key and taps it.</summary>
    public Testgame TapWhenThere(string name)
    {
        PassUntil(() => CanTap(name));
        Tap(name);
        return this;
    }

    /// <summary>From home to the picked card with both its keys.</summary>
    public Testgame PickCard(int number = 1)
    {
        Tap("Magic pick");
        return TapWhenThere(Words.of("Card {0}", number)).Await("Collect");
    }

    /// <summary>From home to the summary of a chest that the player has just earned.</summary>
    public Testgame OpenChest()
    {
        Own(Server.Reward.Chests(1)).TapWhenThere("Open").TapWhenThere("Tap To Open Chest");
        for (int item = 1; item < Tables.ChestItems.Count; item++)
            TapWhenThere("Tap Again To Open Chest");
        return Await("Collect");
    }

    /// <summary>To the rewards of this level, ready to be claimed.</summary>
    public Testgame ReachLevel(int level)
    {
        AllowedPopups.Add(Popup.leveluppanel);
        return Own(Server.Reward.Xp(Levels.FirstXp(level))).Await("Claim");
    }

    /// <summary>Leaves a running game and is offered to win something back.</summary>
    public Testgame GiveUpGame()
    {
        AllowedPopups.Add(Popup.chancetorecovercoins);
        SitDown().Leave();
        return Await("No thanks");
    }

    /// <summary>Where its popup is not what a test is about, the gift is just there, and has displaced the welcome-back gift.</summary>
    void PassSignUpGift()
    {
        if (!State.checkPanelExisInPanelQueue(Popup.loginrewards))
            return;

        const double secondsAPlayerTakes = 2.5;
        State.checkPanelExisInPanelQueueOrNot(Popup.loginrewards);
        State.checkPanelExisInPanelQueueOrNot(Popup.welcomebackreward);
        Pass(secondsAPlayerTakes);
        Act(State.executePanelQueue);
    }
}
