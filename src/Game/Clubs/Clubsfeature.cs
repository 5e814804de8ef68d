namespace Game;

/// <summary>The clubs have a scene and a line of their own. The lobby has only the key that leads there, and a promotion.</summary>
public sealed class Clubsfeature : IFeature
{
    static string? wantedClub;

    /// <param name="clubId">The room that opens there.</param>
    public static void openClubs(string analyticsEvent, string? clubId = null)
    {
        connection.CallFireBase(analyticsEvent);
        wantedClub = clubId;
        Scenemanager.load(Scene.clubs);
    }

    public void joinScene(Scene scene)
    {
        if (scene != Scene.lobby || Main.main_ is not { } main)
            return;
        main.offerKey(main.view.clubsKey, () => openClubs("clubbtn_lobby"));
        GameLoop.Add(new Clubspromotion());
    }

    /// <summary>Each component is reached through its <c>instance</c>, and only while the scene lives.</summary>
    internal static void buildScene()
    {
        GameLoop.Add(new Clubsdatamanager());
        GameLoop.Add(new Clubsconnection());
        GameLoop.Add(new Clubsevenetsmanager());
        GameLoop.Add(new Clubsconnectivitymanager());
        GameLoop.Add(new Clubentry());
        GameLoop.Add(new Clubpausestatehandler());
        GameLoop.Add(new Clubshopmanager());

        // The directory.
        GameLoop.Add(new Exploresection());
        GameLoop.Add(new Hotsection());
        GameLoop.Add(new Myclubsection());
        GameLoop.Add(new Clubcountriessort());
        GameLoop.Add(new Searchclubs());
        GameLoop.Add(new Randomclubentry());
        GameLoop.Add(new Clubnavigationbar());

        // The room.
        GameLoop.Add(new Clubchatmanager());
        GameLoop.Add(new Clubsnotifications());
        GameLoop.Add(new Vivoxconnectionmanager());
        GameLoop.Add(new Vivoxvoicemanager());
        GameLoop.Add(new GiftManager());
        GameLoop.Add(new RoomChatListView());
        GameLoop.Add(new Vivoxchatmanager());
        GameLoop.Add(new Clubgiftsuimanager());
        GameLoop.Add(new Clubchatonlineusers());
        GameLoop.Add(new Clubfolloworjoin());
        GameLoop.Add(new Clubprofilecard());

        // What opens from the room.
        GameLoop.Add(new Clubshopui());
        GameLoop.Add(new Clubedits());
        GameLoop.Add(new Cluballmembers());
        GameLoop.Add(new Clubprofile());
        GameLoop.Add(new Clubtopspenderslist());
        GameLoop.Add(new Weeklygiftstars());
        GameLoop.Add(new Userclubprofile());

        if (wantedClub is { } club)
            Clubentry.instance.visit(club);
    }
}
