/*
 * Lets the owner change the club's name, announcement, languages, flag and picture. All but the
 * picture go through send, which fires "updateClub" with the one changed field and keeps the
 * request in saving. The "clubUpdated" event then writes the new values into the own club's
 * records and tells the player, while the end of the request frees the key and closes the panels.
 * Opening a panel clears saving, so the end of an older request can't close it. The picture goes
 * by way of Clubpicture and the media service.
 */
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>The owner's changes. Each is only asked for: its panel stays open, and the club as it is, until "clubUpdated" comes.</summary>
public sealed class Clubedits : Clubpart<Clubedits>
{
    /// <summary>
    /// Checked only on saving, so more can be marked in the meantime: 4 are sent, 5 bring the
    /// warning.
    /// </summary>
    const int mostLanguages = 4;
    const double announcementHeight = 132;

    /// <summary>
    /// The order counts: the keys are built in it, matched to it by position and sent in it. The
    /// texts are compared exactly with those in the club's record, so a changed spelling would no
    /// longer mark a language that a club already has.
    /// </summary>
    static readonly string[] langString =
    [
        "English", "Urdu", "Punjabi", "Arabic", "Hindi", "Pashto", "Malayaiam", "Bengali", "Tamil",
        "Kurdish", "Turkish", "Telugu", "French", "Nepali", "Bahasa", "Filipino", "Sindhi",
    ];

    readonly PanelAnimManager<CodeentryView> changeClubNamePanel;
    readonly PanelAnimManager<CodeentryView> AnnoucementPanel;
    readonly PanelAnimManager<ClublanguagesView> lauangeChangePanel;
    readonly HashSet<string> selectedLanguages = [];

    /// <summary>The club for which the announcement's field holds a text.</summary>
    string announcedClub = "";

    /// <summary>The change that the open panel waits for. An earlier one closes nothing.</summary>
    Clubrequest? saving;

    public Clubedits()
    {
        changeClubNamePanel = new(this, Level.Tray, buildNamePanel) { onDismiss = closeAll };
        AnnoucementPanel = new(this, Level.Tray, buildAnnouncementPanel) { onDismiss = closeAll };
        lauangeChangePanel = new(this, Level.Tray, buildLanguagePanel) { onDismiss = closeAll };
    }

    /// <summary>
    /// Null until the owner first goes to change the picture. It is kept afterwards, as
    /// onClubUpdated asks it about each new address.
    /// </summary>
    public Clubpicture? picture { get; private set; }

    static string clubId => room?._id ?? "";

    /// <summary>The room, while it is the own one, and the own club's card.</summary>
    static IEnumerable<Clubsdata> ownRecords => new[] { room, data.myClub }.OfType<Clubsdata>().Where(club => club.isOwn);

    public void openNameChangePanel()
    {
        openWith(changeClubNamePanel, room?.name);
        connection.CallFireBase("openclubnamecahnge");
    }

    /// <summary>What was typed before and not saved is still there.</summary>
    public void openAnnoucementPanel()
    {
        openWith(AnnoucementPanel, announcedClub == clubId ? AnnoucementPanel.view.codeField.Text : room?.description);
        // Set only after the comparison above, which needs the club of the last opening. Going
        // from club A to B fills in B's description; opening B again keeps what was typed.
        announcedClub = clubId;
        connection.CallFireBase("annoucement_update_opend");
    }

    public void openChangeLaungage()
    {
        selectedLanguages.Clear();
        // Only languages of langString are marked. One that the club has beyond these is not
        // shown, and is left out of the next save.
        selectedLanguages.UnionWith(langString.Intersect(room?.laungages ?? []));
        setDataOnLangPanel();
        begin(lauangeChangePanel.view.saveKey);
        lauangeChangePanel.open();
        connection.CallFireBase("clublaungage_change_opend");
    }

    public void openChangeFlag()
    {
        Flagsui.picker.onFlagClick(room?.countryId ?? 0, onFlagChosen);
        connection.CallFireBase("clubflagchangepanel");
    }

    public void changeClubImage()
    {
        if (room is not { } club)
            return;
        // A picture that is still uploading keeps its target. Otherwise a new one is made for the
        // room that the player is in now.
        if (picture is not { isUploading: true })
            picture = new(club);
        IG_MediaService.instance.changeClubImage(picture);
    }

    /// <summary>The address of the own club's picture, for which the server is asked; null if it doesn't tell.</summary>
    internal async Task<string?> askForPicture()
    {
        var question = line.fireEvent(new Clubrequest("fetchMyClub", Deleteclub.own, "myClub") { urgency = Urgency.background });
        // The wait ends when the request closes, whether or not an answer has come, so both cases
        // are told apart below.
        await Until(() => !question.isOpen);
        // Answered but without a picture gives "", not answered gives null, so the caller can tell
        // the two apart.
        if (question.payload["myClub"]["picture"].OnlyText is not { } address)
            return question.answer is null ? null : "";
        showPicture(address);
        return address;
    }

    protected override void Created()
    {
        line.listen(this, [("clubUpdated", onClubUpdated)]);
        Clubchatmanager.instance.left.Listen(this, closeAll);
    }

    void onFlagChosen(int countryId) => send(new(clubId, countryId: countryId), "countryId");

    void openWith(PanelAnimManager<CodeentryView> panel, string? text)
    {
        begin(panel.view.okButton);
        panel.openForTyping();
        panel.view.codeField.Text = text;
        panel.view.codeField.SelectAll();
    }

    void begin(Key saveKey)
    {
        // With no request to match, onEnd ignores whatever was sent before. That is also why the
        // key is freed here: the end of the old request won't do it any more.
        saving = null;
        saveKey.IsBusy = false;
    }

    void send(Updateclub change, string field, Key? key = null)
    {
        key?.IsBusy = true;
        // Every change is answered by the same event, so the field tells them apart: a new name
        // isn't taken as saved by an answer that bears only "countryId". For wasDone the languages
        // are joined into one string, because two lists with the same items don't compare as
        // equal.
        saving = line.fireEvent(new Clubrequest("updateClub", Json.write(change, Clubrecords.Default.Updateclub), "clubUpdated")
        {
            isAnsweredBy = answer => answer.Has(field),
            wasDone = () => Clubentry.instance.hasChanged(club =>
                (club.name, club.countryId, club.description, string.Join(' ', club.laungages))),
            onEnd = ended => onEnd(ended, key),
        });
    }

    void onEnd(Clubrequest ended, Key? key)
    {
        // A panel was opened or another change was sent since, so this end has no say over the key
        // or the panels.
        if (ended != saving)
            return;

        key?.IsBusy = false;
        // After any other end the panel stays open with its contents, and the freed key allows
        // another try.
        if (ended.answer == "clubUpdated")
            closeEditors();
    }

    void closeEditors()
    {
        changeClubNamePanel.close();
        AnnoucementPanel.close();
        lauangeChangePanel.close();
    }

    void closeAll()
    {
        closeEditors();
        // Only here and not in closeEditors, so a saved name or language doesn't shut the picture
        // panel.
        IG_MediaService.instance.closeClubImage();
    }

    void onUpdateclubName(string name)
    {
        if (name == "" || name == room?.name)
        {
            tell(name == "" ? "Please enter club name" : "Try different name", "warning");
            return;
        }

        send(new(clubId, name), "name", changeClubNamePanel.view.okButton);
        connection.CallFireBase("clubname_updated");
    }

    void onSaveAnno(string text)
    {
        // Only the empty text is held back. Unlike the name, an unchanged announcement is sent
        // again.
        if (text == "")
            tell("Please enter some text", "warning");
        else
            send(new(clubId, description: text), "description", AnnoucementPanel.view.okButton);
        connection.CallFireBase("annoucement_updated");
    }

    void onSelectLaungage(string language)
    {
        // Remove tells whether the language was marked, so a tap on a marked one takes it off and
        // a tap on another adds it.
        if (!selectedLanguages.Remove(language))
            selectedLanguages.Add(language);
        setDataOnLangPanel();
    }

    void setDataOnLangPanel()
    {
        // Keys and languages are paired by position, so the panel must hold its keys in the order
        // of langString.
        foreach (var (language, key) in langString.Zip(lauangeChangePanel.view.laungageButtons.Children.OfType<Key>()))
            key.Tone = selectedLanguages.Contains(language) ? Tone.Violet : Tone.Card;
    }

    void onSaveLaungage()
    {
        if (selectedLanguages.Count > mostLanguages)
        {
            tell("Your can only select 4 laungages", "warning");
            return;
        }

        // Filtering langString gives its order and not that of the taps: Hindi tapped before Urdu
        // is still sent as Urdu, Hindi. With nothing marked the list is empty, which passes the
        // check above.
        send(new(clubId) { language = [.. langString.Where(selectedLanguages.Contains)] }, "language", lauangeChangePanel.view.saveKey);
        connection.CallFireBase("clublanguage_updated");
    }

    /// <summary>The answer names no club. It is about the own one, also when the player is in another room by now.</summary>
    void onClubUpdated(Payload change)
    {
        void take(Action<Clubsdata> apply, string news)
        {
            // The room and the own club's card can be two separate objects, and both must get the
            // value, or one screen would show the old one.
            foreach (var club in ownRecords)
                apply(club);
            tell(news, "sparkles");
        }

        // Each field is looked at by itself. One that is absent leaves the record as it is, and an
        // event with several brings a notice for each.
        if (change["language"].Texts is { } languages)
            take(club => club.laungages = languages, "Club laungage Updated!");
        if (change["name"].Name is { } name)
            take(club => club.name = name, "Club name Updated!");
        if (change["countryId"].Int is { } countryId)
            take(club => club.countryId = countryId, "Club Flag Updated!");
        // Only a plain false from takes holds the address back. If no picture change was begun
        // here, picture is null, the comparison holds and the address is taken.
        if (change["picture"].OnlyText is { } address && picture?.takes(change) != false)
        {
            showPicture(address);
            tell("Club picture Updated!", "sparkles");
        }

        if (change["description"].Line is { } description)
            take(club => club.description = description, "Annoucement Updated!");
        // Stands after the description was written, so the room's record is already up to date
        // when it is announced.
        if (room is { isOwn: true } && change["description"].OnlyText is not null)
            Vivoxchatmanager.instance.announce();
        if (room is not null)
            Clubchatmanager.instance.changed.Raise();
    }

    static void showPicture(string address)
    {
        foreach (var club in ownRecords)
            club.picture = Faces.changed(club.picture, address);
        // Needed here too, since askForPicture calls this without any "clubUpdated" that would
        // redraw the screens.
        if (room is not null)
            Clubchatmanager.instance.changed.Raise();
    }

    CodeentryView buildNamePanel()
    {
        var view = Clubpanels.wordEntry(TypedText.LongestClubName, "Save", onUpdateclubName);
        view.dress("palace", "Club name", "Everybody sees it on your club's card.", "Club name");
        return view;
    }

    CodeentryView buildAnnouncementPanel()
    {
        var view = Clubpanels.wordEntry(TypedText.LongestAnnouncement, "Save", onSaveAnno);
        view.dress("notice", "Announcement", "Visitors read it as they come in.", "Announcement");
        view.codeField.TextWrapping = TextWrapping.Wrap;
        view.codeField.Height = announcementHeight;
        return view;
    }

    ClublanguagesView buildLanguagePanel()
    {
        var view = new ClublanguagesView();
        foreach (string language in langString)
        {
            var key = new Key { Classes = { "small" }, HorizontalAlignment = HorizontalAlignment.Stretch };
            key.say(language);
            key.onTap(() => onSelectLaungage(language));
            view.laungageButtons.Children.Add(key);
        }

        view.saveKey.onTap(onSaveLaungage);
        return view;
    }
}
