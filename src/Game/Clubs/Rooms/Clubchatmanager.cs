using Avalonia.Controls;

namespace Game;

/// <summary>The room that the player is in: its record, its header, and who is there.</summary>
public sealed class Clubchatmanager : Roompart<Clubchatmanager>
{
    const int facesInStrip = 6;
    const double faceWidth = 34;

    /// <summary>A visit begins. What is said once in each visit is said now.</summary>
    public readonly Signal opened = new();

    /// <summary>The server has told the whole room: at the start of a visit, and again after each loss.</summary>
    public readonly Signal admitted = new();

    /// <summary>Anything in <see cref="chatdata"/> but the seats has changed.</summary>
    public readonly Signal changed = new();

    /// <summary>The player has left the room: what was opened from it closes.</summary>
    public readonly Signal left = new();

    /// <summary>Something in the room itself is wanted: the lists that lie over it close.</summary>
    public readonly Signal uncovered = new();

    readonly PanelAnimManager<ClubroomView> cahtCanvas;
    List<Person> strip = [];

    public Clubchatmanager() => cahtCanvas = new(this, Level.Room, () => new()) { onDismiss = onEscape };

    public Clubsdata? chatdata { get; private set; }

    public bool userisInsideClub => chatdata is not null;

    public new ClubroomView view => cahtCanvas.view;

    /// <summary>The server has let the player in. The same club again means that the player is back after a loss.</summary>
    public void onClubClick(Clubsdata entered)
    {
        bool isNew = chatdata?._id != entered._id;
        if (isNew && userisInsideClub)
            endVisit();
        chatdata = entered;
        if (isNew)
            entered.picture = Faces.renewed(entered.picture);
        cahtCanvas.open();
        if (isNew)
            opened.Raise();
        admitted.Raise();
        changed.Raise();
    }

    public void onClubChatExist()
    {
        if (chatdata is not { } club)
            return;

        endVisit();
        cahtCanvas.close();
        Clubentry.instance.leave(club);
        connection.CallFireBase("exitclub");
    }

    protected override void Created()
    {
        line.listen(this, [("onlineUsers", onOnlineUsers), ("newVisitorArrived", onNewVisitorArrived)]);
        changed.Listen(this, showHeader);
        Signals.profileChanged.Listen(this, _ => showHeader());
        GameLoop.Add(new Clubtheme(view.theme));
        view.leaveKey.onTap(onClubChatExist);
        view.profileKey.onTap(openClubProfile);
        view.contributorsKey.onTap(() => Clubtopspenderslist.instance.openTopContributerPanel());
        view.storeKey.onTap(() => Clubshopui.instance.openClubShop());
    }

    static void openClubProfile()
    {
        connection.CallFireBase("clubprofileopend");
        Clubprofile.instance.openClubProfilePanel();
    }

    void endVisit()
    {
        chatdata = null;
        left.Raise();
    }

    void onEscape()
    {
        if (Clubgiftsuimanager.instance.isOpen)
            Clubgiftsuimanager.instance.goBack();
        else if (!Vivoxchatmanager.instance.abandon())
            onClubChatExist();
    }

    void onOnlineUsers(Payload answer)
    {
        if (chatdata is null || !answer["visiters"].IsList)
            return;

        chatdata.visiters = Clubvisitors.listOf(answer["visiters"]);
        changed.Raise();
    }

    void onNewVisitorArrived(Payload news)
    {
        if (chatdata is null || Clubvisitors.read(news) is not { } visitor)
            return;

        if (visitorWith(visitor.userId) is null)
            chatdata.visiters.Add(visitor);
        changed.Raise();
        if (visitor.userId != ownId)
            Clubsnotifications.instance.addUserEntryInstanceInQueue(visitorWith(visitor.userId)!);
    }

    void showHeader()
    {
        if (chatdata is not { } club)
            return;

        view.ClubName.Text = club.name;
        view.clubId.say("ID: {0}", club._id);
        view.totalOnlineUsersInAClub.Text = $"{club.visiters.Count}";
        view.totalXpsText.Text = Matchmaking.getBetAmuntInKM(club.totalXps);
        Clubsdatamanager.getClubImage(club.picture, view.clubPicture);
        papualteDataInSmallScroll(club.visiters.Count < facesInStrip ? [] : club.visiters.Take(facesInStrip));
    }

    void papualteDataInSmallScroll(IEnumerable<Clubvisitors> visitors)
    {
        List<Person> people = [.. visitors.Select(visitor => visitorWith(visitor.userId)!)];
        if (people.SequenceEqual(strip))
            return;

        strip = people;
        view.topUserSmallScroll.Children.Clear();
        view.topUserSmallScroll.Children.AddRange(people.Select(Control (person) => Clubpanels.faceKey(person, faceWidth)));
    }
}
