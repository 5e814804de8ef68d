using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>The editors of name, gender and bio. They change nothing themselves, and close when the server's answer has.</summary>
public sealed class Profileeditors : Component
{
    readonly PanelAnimManager<TexteditorView> changeUserNamePanel;
    readonly PanelAnimManager<TexteditorView> bioPanel;
    readonly PanelAnimManager<GenderView> genderPanel;

    public Profileeditors()
    {
        changeUserNamePanel = new(this, Level.Question, () => buildEditor("Your name", TypedText.LongestName, onNameChange))
        {
            onDismiss = closeAll,
        };
        bioPanel = new(this, Level.Question, buildBioEditor) { onDismiss = closeAll };
        genderPanel = new(this, Level.Question, buildGenderEditor) { onDismiss = closeAll };
    }

    int selectedGender =>
        genderPanel.view.male.IsChecked == true ? Genders.male
        : genderPanel.view.female.IsChecked == true ? Genders.female
        : Genders.secret;

    public static void openFlagPicker()
    {
        connection.CallFireBase("flag_button_profile_clicked");
        Flagsui.picker.onFlagClick(state.myFlagIndex, countryId =>
            Profileedit.send("countryId", Json.write(new FlagChanged(countryId), Profilerecords.Default.FlagChanged)));
    }

    public void openNameChangePanel() => openWith(changeUserNamePanel, state.users.username);

    public void onBioClick() => openWith(bioPanel, state.users.bio);

    public void openGenderClick()
    {
        connection.CallFireBase("gender_clicked_in_profile");
        genderPanel.view.male.IsChecked = state.users.geneder == Genders.male;
        genderPanel.view.female.IsChecked = state.users.geneder == Genders.female;
        genderPanel.view.secret.IsChecked = state.users.geneder is not (Genders.male or Genders.female);
        genderPanel.open();
    }

    public void closeAll()
    {
        changeUserNamePanel.close();
        bioPanel.close();
        genderPanel.close();
    }

    protected override void Created() => Signals.profileChanged.Listen(this, change =>
    {
        if (change.Has("name"))
            changeUserNamePanel.close();
        if (change.Has("bio"))
            bioPanel.close();
        if (change.Has("gender"))
            genderPanel.close();
    });

    static void openWith(PanelAnimManager<TexteditorView> editor, string text)
    {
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

    static TexteditorView buildBioEditor()
    {
        var editor = buildEditor("Enter your bio", TypedText.LongestBio, onUpdateBio);
        editor.inputfield.TextWrapping = Avalonia.Media.TextWrapping.Wrap;
        editor.inputfield.Height = 104;
        return editor;
    }

    static void onNameChange(string name) => sendUnless(
        TypedText.FaultOfName(name, state.users.username), "name", Json.write(new Changename(name), Profilerecords.Default.Changename));

    static void onUpdateBio(string bio) => sendUnless(
        bio == state.users.bio ? "No change in bio" : TypedText.FaultOfBio(bio),
        "bio",
        Json.write(new Bio(bio), Profilerecords.Default.Bio));

    static void sendUnless(string? fault, string field, string json)
    {
        if (fault is null)
            Profileedit.send(field, json);
        else
            Genericbanner.banner.hideNotificationBanner(fault, picture: "warning");
    }

    GenderView buildGenderEditor()
    {
        var editor = new GenderView();
        editor.saveKey.onTap(onUpdateGender);
        return editor;
    }

    void onUpdateGender() => sendUnless(
        selectedGender == state.users.geneder ? "No changes in gender" : null,
        "gender",
        Json.write(new Changegender(selectedGender), Profilerecords.Default.Changegender));
}
