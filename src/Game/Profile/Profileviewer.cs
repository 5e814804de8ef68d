namespace Game;

/// <summary>
/// What the profile page and the small card share: whom they show. They open at once with what is known and then ask the server.
/// Each opening waits for the answer with its own id only, so a late one never lands on another player.
/// </summary>
public abstract class Profileviewer : Component
{
    const string fieldsOfOthers = "timeBasedAssets assets stats gender countryId name id";
    const string fieldsOfListRows = "timeBasedAssets assets stats gender countryId name friends id";

    Routine? fetching;
    (long coins, long diamonds, int xps, bool isVip, Language language) shownOwn;

    /// <summary>Null while closed.</summary>
    public Person? person { get; private set; }

    /// <summary>Null until the first answer about this player.</summary>
    protected Users? record { get; private set; }

    protected static string ownIdLine => Words.of("ID: {0}", Main.accountNumber);

    static (long, long, int, bool, Language) ownNow =>
        (purse.shown(Rewarditem.coins), purse.shown(Rewarditem.diamonds), state.users.xps, state.users.hasMembership, Words.language);

    public void close()
    {
        if (person is null)
            return;
        fetching?.Stop();
        person = null;
        record = null;
        hide();
    }

    protected static void CopyUserName()
    {
        TextCopy.CopyToClipboard("ID: " + Main.accountNumber);
        Genericbanner.banner.hideNotificationBanner("Copy ID Successfully");
    }

    protected abstract void fill(Person shown);

    protected abstract void hide();

    protected void show(Person wanted, bool isListRow)
    {
        fetching?.Stop();
        person = wanted;
        record = wanted.isOwn ? state.users : state.genericRanksUserInstance.GetValueOrDefault(wanted.id);

        // A player who came straight back into a game has had no whole profile yet.
        if (wanted.isOwn ? !connection.isLobbyLoaded : record?.name == "")
            record = null;
        refill();
        if (record != state.users || Userprofile.panel.line is not null)
            fetching = Run(() => fetch(wanted, isListRow ? fieldsOfListRows : fieldsOfOthers));
    }

    protected override void Created()
    {
        Signals.ownProfile.Listen(this, _ => refill());
        Signals.profileChanged.Listen(this, _ => refill());
        Signals.identityForgotten.Listen(this, close);
        connection.listen(this, [("errorMessageSent", _ => closeIfEmpty())]);
    }

    protected override void Update(float seconds)
    {
        if (person is not null && shownOwn != ownNow)
            refill();
    }

    void refill()
    {
        if (person is null)
            return;
        shownOwn = ownNow;
        if (record == state.users)
            person = Person.own();
        fill(person);
    }

    async Task fetch(Person wanted, string fields)
    {
        var answer = await (Userprofile.panel.line?.ask(wanted.id) ?? Fetchprofile.of(this, wanted.id, fields));
        if (answer is not { } profile || !profile.Has("assets") || !profile["stats"].Has("level"))
        {
            if (record is null)
                Genericbanner.banner.hideNotificationBanner("This profile could not be loaded. Please try again.", picture: "warning");
            closeIfEmpty();
            return;
        }

        if (record != state.users)
            take(wanted, profile);
        refill();
    }

    void take(Person wanted, Payload profile)
    {
        record = new Users().fill(profile);
        if (!wanted.isOwn)
            state.genericRanksUserInstance[wanted.id] = record;
        person = wanted with
        {
            name = profile["name"].Name is { Length: > 0 } name ? name : wanted.name,
            picture = Faces.pictureOf(profile) ?? wanted.picture,
            isVip = wanted.isVip || record.hasMembership,
        };
    }

    void closeIfEmpty()
    {
        if (record is null)
            close();
    }
}
