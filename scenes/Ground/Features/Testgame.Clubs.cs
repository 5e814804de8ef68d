namespace Scenes;

public sealed partial class Testgame
{
    /// <summary>A little more than the gap between two requests on the club line.</summary>
    public const double ClubGap = 1.4;

    public Server.ClubRegister Clubs => World.Server.Feature<Server.ClubRegister>();

    public Server.ClubRooms ClubRooms => World.Server.Feature<Server.ClubRooms>();

    public Server.Club ClubNamed(string name) => Clubs.All.First(club => club.Name == name);

    /// <summary>From anywhere before the lobby to the directory, with the catalogues and their pictures in.</summary>
    public Testgame GoToClubs()
    {
        if (_loop is null || Scenemanager.active != Game.Scene.clubs)
        {
            GoHome().Tap("Clubs");
            PassUntil(() => Clubsdatamanager.instance is { userHaveClubsData: true });
        }

        return SettleClubs();
    }

    /// <summary>Runs until every request has ended, and the next one would leave at once.</summary>
    public Testgame SettleClubs()
    {
        PassUntil(() => Clubsconnection.instance is { isAuthenticated: true, openRequests.Count: 0 });

        // Cards are built by the layout, and ask for their pictures only then.
        ShowWindow();
        Pass(ClubGap);
        return this;
    }

    public Testgame EnterClub(string name = "Tea and Sixes")
    {
        GoToClubs();
        Act(() => Clubentry.instance.visit(ClubNamed(name).Id));
        PassUntil(() => Clubchatmanager.instance.userisInsideClub);
        return SettleClubs();
    }

    /// <summary>Ends on the tab of the own club.</summary>
    public Testgame FoundClub()
    {
        GoToClubs().TapInClubs("My clubs", "Create your club");
        return this;
    }

    public Testgame EnterOwnClub() => FoundClub().TapInClubs("Enter");

    /// <summary>Taps the keys one after the other, and waits for the answer to each.</summary>
    public Testgame TapInClubs(params string[] names)
    {
        foreach (string name in names)
        {
            Tap(name);
            SettleClubs();
        }

        return this;
    }

    /// <summary>Calls into a screen as a key would, and waits for the answer.</summary>
    public Testgame DoInClubs(Action step)
    {
        Act(step);
        return SettleClubs();
    }

    /// <summary>Another person, on the club line and in this room.</summary>
    public ScriptedPlayer OtherEntersClub(string clubId, string name = "Guest")
    {
        ScriptedPlayer other = null!;
        Act(() => other = World.Join().On(LineKind.Club));
        other.Account.Name = name;
        OtherSays(other, "visitClub", $$"""{"clubId":"{{clubId}}"}""");
        return other;
    }
}
