namespace Game;

/// <summary>Which scene is up, and what each consists of. A scene's components, with their views and routines, end with it.</summary>
public static class Scenemanager
{
    public static Scene active { get; private set; }

    /// <summary>The scene before this one.</summary>
    public static Scene cameFrom { get; private set; }

    public static bool inLobby => active == Scene.lobby;

    public static bool onBoard => active == Scene.board;

    /// <summary>The change happens at the end of the frame.</summary>
    public static void load(Scene scene) => GameLoop.Current.ChangeScene(() => openAtOnce(scene));

    /// <summary>Home from a page that is a scene of its own, unless a board opens in its place any moment.</summary>
    public static void goHome()
    {
        if (Lobby.lobby.attempt is { isOpening: true })
            return;
        state.clearEverything();
        load(Scene.lobby);
    }

    internal static void reset() => active = cameFrom = Scene.lobby;

    internal static void openAtOnce(Scene scene)
    {
        Device.Announcer.ForgetNews();
        cameFrom = active;
        active = scene;
        Sounds.sounds.stopBGMusic();
        LocalizationManager.create();
        Settings.create();
        if (scene == Scene.board)
            PushNotificationManager.manager.onNotificationWillShow(Words.of("Your game begins!"));
        Action build = scene switch
        {
            Scene.lobby => buildLobby,
            Scene.board => buildBoard,
            Scene.tutorial => buildTutorial,
            Scene.clubs => Clubsfeature.buildScene,
            Scene.cash => Cashfeature.buildScene,
        };
        build();
        foreach (var feature in Client.features)
            Log.Guard(() => feature.joinScene(scene));

        if (cameFrom != scene)
            tellName();
    }

    /// <summary>For who can't see where they are. The lobby tells it by itself: first there may be a login, and popups.</summary>
    static void tellName()
    {
        string? name = active switch
        {
            Scene.board => "Your game begins!",
            Scene.clubs => "Clubs",
            _ => null,
        };
        if (name is not null)
            Device.Announcer.Say(Words.of(name), weight: Weight.Call);
    }

    static void buildLobby()
    {
        var main = GameLoop.Add(new Main());
        GameLoop.Add(new Navigationbar(main.view));
        GameLoop.Add(new Gametypehandler());
        GameLoop.Add(new Vipboarduser());
        GameLoop.Add(new Viproomsuimanager());
        GameLoop.Add(new Backfromgameplay());
        Managevspanel.create();
        Joinpanels.create();
        GameLoop.Add(new Remoteconfig());
        GameLoop.Add(new Checkforupdates());
    }

    static void buildBoard()
    {
        Main.deleteForefullPanelFromQueueIfExist();
        EventListner.openBoard();
        GameLoop.Add(new Uicontroller(Zozigamecontroller.luocontroller!));
        GameLoop.Add(new Updateonboard());

        // The board has a cover of its own for the time in which it is out of step.
        GameLoop.Add(new Connectioncovers { isWaiting = () => false, needsNetwork = () => !state.board.gameEndDispalyed });
    }

    static void buildTutorial() => GameLoop.Add(new GamePlayTutorial());
}
