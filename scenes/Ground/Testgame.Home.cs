namespace Scenes;

public sealed partial class Testgame
{
    /// <summary>The player's account on the server.</summary>
    public Server.Account Account => World.Server.Accounts.Find(Connection.getuserId())!;

    /// <summary>A new guest on the home page: the rules are in, the gift is in the purse, and nothing lies over the page.</summary>
    public static Testgame AtHome(int seed = 1) => new Testgame(seed).GoHome();

    /// <summary>The player signs in on a second machine, whose lines never touch this one's.</summary>
    public ScriptedPlayer SignInElsewhere()
    {
        ScriptedPlayer other = null!;
        Act(() => other = World.JoinElsewhere(Connection.deviceId));
        return other;
    }

    /// <summary>What lives on the frame loop, to compare before and after. The Kit's motions come and go as they are needed.</summary>
    public IReadOnlyList<string> ComponentNames() =>
        [.. _loop!.Components.Select(part => part.GetType()).Where(type => type.Namespace == "Game").Select(type => type.Name).Order()];

    /// <summary>Taps the keys one after the other, and gives each panel the time to open or close.</summary>
    public void TapEach(params string[] names)
    {
        foreach (string name in names)
        {
            Tap(name);
            Pass(.5);
        }
    }

    /// <summary>Launches the client if it doesn't run yet, and signs in as a guest unless the player is remembered.</summary>
    public Testgame GoHome()
    {
        if (_loop is null)
            Launch();
        if (!Connection.isRemembered)
            Click(Game.Main.main_!.loginScreenPanel.view.connectButton);
        PassUntil(() => State.userhaveGameRules);
        PassSignUpGift();
        Pass(.3);
        return this;
    }
}
