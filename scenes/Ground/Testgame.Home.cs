namespace Scenes;

public sealed partial class Testgame
{
    /// <summary>The player's account on the server.</summary>
    public Server.Account Account => World.Server.Accounts.Find(Socketconnection.connection.getuserId())!;

    /// <summary>A new guest on the home page: the rules are in, the gift has landed, and nothing lies over the page.</summary>
    public static Testgame AtHome(int seed = 1) => new Testgame(seed).GoHome();

    /// <summary>Launches the client if it doesn't run yet, and signs in as a guest unless the player is remembered.</summary>
    public Testgame GoHome()
    {
        if (_loop is null)
            Launch();
        if (Socketconnection.connection.getGuestLoginState() != "yes")
            Click(Game.Main.main_!.loginScreenPanel.view.connectButton);
        PassUntil(() => Multiplayersettings.instance is { userhaveGameRules: true } state && !state.checkPanelExisInPanelQueue("loginrewards"));
        Pass(.3);
        return this;
    }
}
