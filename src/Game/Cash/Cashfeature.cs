namespace Game;

/// <summary>The cash programme. Its dashboard is a scene of its own; the lobby has the way there, the store the way out.</summary>
sealed class Cashfeature : IFeature
{
    public void startForSignIn()
    {
        Withdrawmanager.renew();
        GameLoop.AddForRun(new Programmenews());
    }

    public void joinScene(Scene scene)
    {
        if (scene == Scene.lobby)
        {
            GameLoop.Add(new Withdrawcashui());
            GameLoop.Add(new Cashwithdrawui());
        }

        if (scene is Scene.lobby or Scene.board)
            GameLoop.Add(new Leavingpurchase());
    }

    internal static void buildScene()
    {
        var dashboard = GameLoop.Add(new Cashwithdrawdashboard());
        var bankdetails = GameLoop.Add(new Bankdetails(dashboard));
        var verification = GameLoop.Add(new Emailverification(dashboard));
        var packages = GameLoop.Add(new Cashpackages(dashboard, bankdetails, verification));
        GameLoop.Add(new Transactions(dashboard, packages));
        GameLoop.Add(new Programmeloyalty(dashboard));
        GameLoop.Add(new Programmehelp(dashboard));
        Connectioncovers.addToSideScene(Cashwithdrawdashboard.loadLobby);
    }
}
