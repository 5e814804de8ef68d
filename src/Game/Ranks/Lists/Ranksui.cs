/*
 * Shows any Rankingkind on one reused page and its rules on another. ShowRanks stores the kind,
 * sets the fixed parts of the page, opens it and asks for data; refreshList fills in the rest, at
 * once and again at each RankingManager.changed. A timer renews the caption every second. The
 * delegates made in build read the kind field when they run, so they follow the list now shown.
 */
namespace Game;

/// <summary>The page of one whole list, expert, billionaire, legend or elite, and the rules of the one that was opened last.</summary>
public sealed class Ranksui : Component
{
    readonly PanelAnimManager<RankingView> panel;
    readonly PanelAnimManager<RankrulesView> rulesPanel;
    Rankingkind kind = Rankingkind.global;

    public Ranksui()
    {
        panel = new(this, Level.Room, build) { closesOnDismiss = true };
        rulesPanel = new(this, Level.Room, () => new RankrulesView()) { closesOnDismiss = true };
    }

    /// <summary>Which of the two weekly rankings was opened last.</summary>
    public Weeklykind rankingState { get; private set; } = Rankingkind.global;

    public void ShowRanks(Rankingkind wanted)
    {
        kind = wanted;
        // Legend and elite are no Weeklykind and leave this alone: after billionaire and then
        // legend it is still billionaire.
        rankingState = wanted as Weeklykind ?? rankingState;
        var view = panel.view;
        view.room.say(Room.TitleProperty, () => Words.of(wanted.title));
        view.room.House = wanted.house;
        view.caption.Picture = Art.Picture(wanted.captionPicture);
        view.list.currency = wanted.currency;
        view.list.unit = wanted.unit;
        view.list.amountOf = wanted.amountOf;
        // Puts the reused list into its waiting state before the page opens, in place of the
        // ranking shown before.
        view.list.showWaiting();
        // refreshList and the request's condition both test isOpen, so the panel must be open
        // before they run.
        panel.open();
        wanted.requestRanks(this, () => panel.isOpen);
        refreshList();
        Run(() => this.popInTurn(view.list.winnersBestLast));
    }

    public void openRules(Rankingkind explained)
    {
        rulesPanel.view.show(explained.title, explained.picture, explained.prizes, explained.rules);
        rulesPanel.open();
        if (explained is Weeklykind)
            connection.CallFireBase("Ranks_Rule_Button_Clicked");
    }

    protected override void Created()
    {
        RankingManager.changed.Listen(this, refreshList);
        Run(() => this.every(1, showCaption));
    }

    RankingView build()
    {
        var view = new RankingView();
        // The view is built without knowing its list, so kind must be read at the tap and not
        // captured here.
        view.rulesKey.onTap(() => openRules(kind));
        view.list.toneOf = _ => kind.tone;
        view.list.onTap = Ranklists.OpenProfile;
        return view;
    }

    void refreshList()
    {
        // Changes are also reported while the page is closed; the next ShowRanks draws them.
        if (!panel.isOpen)
            return;

        showCaption();
        panel.view.showLastWinners(kind.lastWinners);
        var list = panel.view.list;
        // Without a document there is only the waiting state, told whether the request has failed;
        // a later change brings the list.
        if (!kind.document.hasArrived)
        {
            list.showWaiting(kind.document.hasFailed);
            return;
        }

        list.show(kind.players);
        list.showOwn(Ranklists.ownPlaceText(kind.players), kind.ownAmount, inCapitals: kind is Weeklykind);
    }

    void showCaption()
    {
        // The timer keeps running after the page is closed, hence the test.
        if (panel.isOpen)
            panel.view.caption.showTime(kind.caption);
    }
}
