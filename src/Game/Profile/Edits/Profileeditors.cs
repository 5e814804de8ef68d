/*
 * Lets the player edit name, bio, gender and country, and sends each change through sendUnless,
 * which either shows a fault or remembers the edit in saved and sends it. An editor stays open
 * until onAnswer sees the field in a profile change, or a fresh own profile already shows the new
 * value. Opening or closing an editor and an error message from the server all clear saved, which
 * also ends the wait in findOutWhetherSaved.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>The editors of name, gender and bio. They change nothing themselves, and close when the server's answer or the profile has.</summary>
public sealed class Profileeditors : Component
{
    const double secondsForAnswer = 8;

    readonly PanelAnimManager<TexteditorView> changeUserNamePanel;
    readonly PanelAnimManager<TexteditorView> bioPanel;
    readonly PanelAnimManager<GenderView> genderPanel;

    /// <summary>What the open editor waits for. None until its key is tapped: the answer to an earlier edit closes nothing.</summary>
    (string field, Func<bool> isShown)? saved;

    public Profileeditors()
    {
        changeUserNamePanel = new(this, Level.Question, () => buildEditor("Your name", TypedText.LongestName, onNameChange))
        {
            onDismiss = closeAll,
        };
        bioPanel = new(this, Level.Question, buildBioEditor) { onDismiss = closeAll };
        genderPanel = new(this, Level.Question, buildGenderEditor) { onDismiss = closeAll };
    }

    /// <summary>
    /// Falls to secret when neither of the other two is checked, so there is a valid value even
    /// with no choice made.
    /// </summary>
    int selectedGender =>
        genderPanel.view.male.IsChecked == true ? Genders.male
        : genderPanel.view.female.IsChecked == true ? Genders.female
        : Genders.secret;

    public void openFlagPicker()
    {
        connection.CallFireBase("flag_button_profile_clicked");
        // The picker closes itself before it calls back, and confirms only a country other than
        // the current one, so there is no fault to check. The edit still goes through sendUnless
        // to get the check for a lost answer.
        Flagsui.picker.onFlagClick(state.myFlagIndex, countryId => sendUnless(
            null,
            "countryId",
            Json.write(new FlagChanged(countryId), Profilerecords.Default.FlagChanged),
            () => state.myFlagIndex == countryId));
    }

    public void openNameChangePanel() => openWith(changeUserNamePanel, state.users.username);

    public void onBioClick() => openWith(bioPanel, state.users.bio);

    public void openGenderClick()
    {
        // An answer to an edit sent earlier must not close the editor that is opening now.
        saved = null;
        connection.CallFireBase("gender_clicked_in_profile");
        genderPanel.view.male.IsChecked = state.users.geneder == Genders.male;
        genderPanel.view.female.IsChecked = state.users.geneder == Genders.female;
        // Any stored value that is neither male nor female is shown as secret.
        genderPanel.view.secret.IsChecked = state.users.geneder is not (Genders.male or Genders.female);
        genderPanel.open();
    }

    public void closeAll()
    {
        saved = null;
        changeUserNamePanel.close();
        bioPanel.close();
        genderPanel.close();
    }

    protected override void Created()
    {
        // The server says why it refuses, and the editor stays open for another try.
        connection.listen(this, [("errorMessageSent", _ => saved = null)]);
        Signals.profileChanged.Listen(this, onAnswer);
        Signals.ownProfile.Listen(this, _ =>
        {
            // A profile can arrive for other reasons, so it closes the editor only if it holds the
            // value that was sent.
            if (saved?.isShown() == true)
                closeAll();
        });
    }

    void openWith(PanelAnimManager<TexteditorView> editor, string text)
    {
        saved = null;
        editor.open();
        editor.view.inputfield.Text = text;
        editor.view.inputfield.takeKeyboard();
        editor.view.inputfield.SelectAll();
    }

    static TexteditorView buildEditor(string title, int longest, Action<string> save)
    {
        var editor = new TexteditorView();
        editor.tray.say(HeaderedContentControl.HeaderProperty, () => Words.of(title));
        editor.inputfield.say(TextBox.PlaceholderTextProperty, () => Words.of(title));
        editor.inputfield.countIn(editor.length, longest);
        editor.saveKey.onTap(() => save(editor.inputfield.Text ?? ""));
        return editor;
    }

    TexteditorView buildBioEditor()
    {
        var editor = buildEditor("Enter your bio", TypedText.LongestBio, onUpdateBio);
        editor.inputfield.TextWrapping = Avalonia.Media.TextWrapping.Wrap;
        editor.inputfield.Height = 104;
        return editor;
    }

    void onAnswer(Payload change)
    {
        // Goes by the field's presence, not its value: while a name is awaited, a change that
        // holds only a bio leaves the editor open.
        if (saved is { } edit && change.Has(edit.field))
            closeAll();
    }

    void onNameChange(string name) => sendUnless(
        TypedText.FaultOfName(name, state.users.username),
        "name",
        Json.write(new Changename(name), Profilerecords.Default.Changename),
        () => state.users.username == name);

    /// <summary>
    /// An unchanged bio is refused before its text is checked, with a message of its own.
    /// </summary>
    void onUpdateBio(string bio) => sendUnless(
        bio == state.users.bio ? "No change in bio" : TypedText.FaultOfBio(bio),
        "bio",
        Json.write(new Bio(bio), Profilerecords.Default.Bio),
        () => state.users.bio == bio);

    /// <summary>
    /// A null fault means that the edit may go. isShown tells whether the profile already has the
    /// new value, and is asked again each time an own profile arrives.
    /// </summary>
    void sendUnless(string? fault, string field, string json, Func<bool> isShown)
    {
        if (fault is not null)
        {
            Genericbanner.banner.hideNotificationBanner(fault, picture: "warning");
            return;
        }

        // Set before sending, so that the answer finds the edit it belongs to.
        saved = (field, isShown);
        Profileedit.send(field, json);
        Run(findOutWhetherSaved);
    }

    /// <summary>The answer may be lost. The profile closes the editor if it has the change.</summary>
    async Task findOutWhetherSaved()
    {
        var edit = saved;
        await Seconds(secondsForAnswer);
        // The comparison covers field and delegate. Each save makes a new closure, so a second
        // save of the same name also counts as another edit, and the earlier wait ends here
        // without a word.
        if (saved != edit)
            return;
        state.requestOwnProfile();
        // Ends when the edit is settled or the requested profile is no longer awaited. If the
        // profile has the change, the ownProfile listener has cleared saved through closeAll.
        await Until(() => saved != edit || !state.awaitsOwnProfile);
        // saved is kept after this banner, so a late answer can still close the editor.
        if (saved == edit)
            Genericbanner.banner.hideNotificationBanner("The server has not answered. Please try again.", picture: "offline");
    }

    GenderView buildGenderEditor()
    {
        var editor = new GenderView();
        editor.saveKey.onTap(onUpdateGender);
        return editor;
    }

    void onUpdateGender()
    {
        // Read once, so that the message sent and the later check speak of the same value even if
        // another choice is tapped meanwhile.
        int chosen = selectedGender;
        sendUnless(
            chosen == state.users.geneder ? "No changes in gender" : null,
            "gender",
            Json.write(new Changegender(chosen), Profilerecords.Default.Changegender),
            () => state.users.geneder == chosen);
    }
}
