/*
 * Shows a club's ranking in a panel whose two tabs draw from one answer of the club line. A
 * subclass supplies the titles, rules and periods and calls open, which sends the request and
 * shows the panel waiting. When the request ends, onAnswer either closes the panel or passes the
 * payload to setDataForTopContributers, which reads the rows of the chosen period, lets the
 * subclass set up the list, draws it and fills in the player's own row. The fields request and
 * category carry the state from opening to answer to tab switch.
 */
namespace Game;

/// <summary>One player in a ranking of a club. The place follows from the order of the list.</summary>
public sealed record Clubratinglists(string userId, string name, string image, long count, int gender, bool hasMembership)
{
    public static List<Clubratinglists> listOf(Payload rows) => rows.ListOf(read) ?? [];

    /// <summary>
    /// The gender is not passed on, so the list's flagOf has to look it up again by place.
    /// </summary>
    public Ranked at(int place) => new(userId, name, image, hasMembership, place, count);

    static Clubratinglists? read(Payload row) => Clubvisitors.read(row) is { } person
        ? new(person.userId, person.name, person.image, row["count"].Long ?? 0, person.gender, row["hasMembership"].Flag == true)
        : null;
}

/// <summary>One of the two tabs of a ranking.</summary>
/// <param name="listKey">Where its list lies in the answer.</param>
public sealed record Clubperiod(string label, string listKey, string analyticsEvent);

/// <summary>What the two rankings of a club share. Each opening asks for both periods; the tabs only redraw.</summary>
public abstract class Clubranking<TSelf> : Clubpart<TSelf> where TSelf : Clubranking<TSelf>
{
    readonly PanelAnimManager<ClubrankingView> panel;
    readonly PanelAnimManager<Question> rulesPanel;
    /// <summary>
    /// Kept after it has ended, because a tab switch draws from its payload. Null until the first
    /// opening.
    /// </summary>
    Clubrequest? request;
    int category;

    protected Clubranking()
    {
        panel = new(this, Level.Room, build) { onDismiss = close };
        rulesPanel = new(this, Level.Question, buildRules) { onDismiss = closerulesPanel };
    }

    protected abstract string title { get; }

    protected abstract string rules { get; }

    protected abstract string rulesEvent { get; }

    protected abstract Clubperiod[] periods { get; }

    protected ClubrankingView view => panel.view;

    protected override void Created()
    {
        Clubchatmanager.instance.left.Listen(this, close);
        Clubchatmanager.instance.uncovered.Listen(this, close);
    }

    protected void open(string requestName, string answerName)
    {
        if (room is null)
            return;

        // Only one request is followed at a time: an earlier one is given up before the field is
        // overwritten.
        line.withdraw(request);
        request = line.fireEvent(new Clubrequest(requestName, Followclub.of(room._id), answerName) { covers = true, onEnd = onAnswer });
        showTab(0);
        view.list.showWaiting();
        panel.open();
    }

    /// <summary>Sets the look of the list, before it is drawn.</summary>
    protected virtual void prepare(Payload answer)
    {
    }

    /// <summary>Adds to the podium, after it is drawn.</summary>
    protected virtual void finishPodium(List<Clubratinglists> rows, bool isFirstPeriod)
    {
    }

    static Person personOf(Ranked player) => new(player.id, player.shownName, player.picture, player.isVip);

    void close()
    {
        line.withdraw(request);
        closerulesPanel();
        panel.close();
    }

    void closerulesPanel() => rulesPanel.close();

    void openrulesPanel()
    {
        connection.CallFireBase(rulesEvent);
        rulesPanel.open();
    }

    void onAnswer(Clubrequest ended)
    {
        if (ended.answer is null || ended.wasBlocked)
            close();
        else
            setDataForTopContributers(ended.payload);
    }

    void showTab(int index)
    {
        // The field is set before the control, so the reader of category handed to onChosen
        // already gives the new index when the control changes.
        category = index;
        view.tabs.SelectedIndex = index;
    }

    void onSwitchCategory(int index)
    {
        showTab(index);
        // While the answer is still awaited, only category changes, and onAnswer then draws the
        // tab chosen meanwhile.
        if (request is { isOpen: false })
            setDataForTopContributers(request.payload);
        connection.CallFireBase(periods[index].analyticsEvent);
    }

    void setDataForTopContributers(Payload answer)
    {
        var rows = Clubratinglists.listOf(answer[periods[category].listKey]);
        prepare(answer);
        // Places count from one and rows from zero, so place 3 reads rows[2]. The function holds
        // on to this very list of rows, and is therefore set anew at each drawing, before show
        // uses it.
        view.list.flagOf = player => player.isVip ? Clubpanels.genderMark(rows[player.place - 1].gender) : null;
        view.list.rows.Clear();
        view.list.show([.. rows.Select((row, index) => row.at(index + 1))]);
        finishPodium(rows, isFirstPeriod: category == 0);
        setUserOwnDataInList(rows);
    }

    void setUserOwnDataInList(List<Clubratinglists> rows)
    {
        // The place comes from the position: index 4 shows as "5" with the player's count. A
        // player missing from 20 rows gets "+20" and "0", and an empty list gives "0" twice.
        int index = rows.FindIndex(row => row.userId == connection.getuserId());
        if (index >= 0)
            view.list.showOwn($"{index + 1}", Matchmaking.getBetAmuntInKM(rows[index].count));
        else
            view.list.showOwn(rows.Count == 0 ? "0" : $"+{rows.Count}", "0");
    }

    ClubrankingView build()
    {
        var made = new ClubrankingView();
        made.page.say(Room.TitleProperty, () => Words.of(title));
        made.firstPeriod.say(periods[0].label);
        made.secondPeriod.say(periods[1].label);
        made.tabs.onChosen(onSwitchCategory, () => category);
        made.rulesKey.onTap(openrulesPanel);
        made.list.onTap = player => Clubpanels.openProfileCard(personOf(player));
        made.list.ownRow.Tapped += (_, _) => Log.Guard(openMyProfileCard);
        return made;
    }

    static void openMyProfileCard() => Clubpanels.openProfileCard(Person.own());

    Question buildRules()
    {
        var question = new Question { Picture = Art.Picture("trophy") };
        question.sayTitle(title);
        question.say(rules);
        question.sayYes("OK", closerulesPanel);
        return question;
    }
}
