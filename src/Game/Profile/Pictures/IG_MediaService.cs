using Avalonia.Media;

namespace Game;

/// <summary>Changes the own picture or a club's: to one of the server's avatars, or to a photo. Only the own one can cost gems.</summary>
public sealed partial class IG_MediaService : Component
{
    const double longestUpload = 15;

    public static IG_MediaService instance { get; private set; } = null!;

    readonly PanelAnimManager<PicturesView> profilesandAvatarsPanel;
    readonly PanelAnimManager<Question> openRulesImage;
    Picturepicker picker = null!;
    Club? club;
    Choice? chosen;
    Routine? upload;
    string replacedPicture = "";
    (int seconds, Language language) shownWait;

    IG_MediaService()
    {
        profilesandAvatarsPanel = new(this, Level.Question, build) { onDismiss = closeChangeImageAndvatarsPanel };
        openRulesImage = new(this, Level.Question, buildRules) { onDismiss = closeRules };
    }

    PicturesView view => profilesandAvatarsPanel.view;

    bool startUpload => upload is { IsRunning: true };

    bool isFree => club is not null || !state.imageUpdatePendingTime.IsRunning;

    bool lacksGems => !isFree && state.users.diamonds < state.currentUploadProfilePictureCost;

    /// <summary>Without the fragment that the client may have added to it.</summary>
    static string ownPicture => state.userImageURLTxt.Split('#')[0];

    internal static void create() => instance = GameLoop.Add(new IG_MediaService());

    public void changeImageButton()
    {
        connection.CallFireBase("change_image_button_profile_clicked");
        open(forClub: null);
    }

    /// <param name="send">Sends the confirmed picture. Whoever hears the answer calls <see cref="endUpload"/>.</param>
    public void changeClubImage(string? currentPicture, Action<uploadImage> send) => open(new(currentPicture, send));

    /// <summary>The server has taken the picture.</summary>
    public void endUpload()
    {
        if (!startUpload)
            return;
        upload!.Stop();
        closeChangeImageAndvatarsPanel();
    }

    /// <summary>The server has refused the picture, or not answered. It stays chosen.</summary>
    public void abandonUpload() => upload?.Stop();

    public void closeChangeImageAndvatarsPanel()
    {
        picker.cancel();
        profilesandAvatarsPanel.close();
    }

    protected override void Created()
    {
        picker = GameLoop.Add(new Picturepicker(onCropped));
        Signals.profileChanged.Listen(this, change =>
        {
            if (change.Has("image"))
                onPictureTaken();
        });
        Signals.ownProfile.Listen(this, _ =>
        {
            // The answer can be lost with the line, after the picture was taken and paid.
            if (startUpload && ownPicture != replacedPicture)
                onPictureTaken();
        });
        Signals.identityForgotten.Listen(this, closeChangeImageAndvatarsPanel);
        connection.listen(this, [("errorMessageSent", _ => abandonUpload())]);
    }

    protected override void Update(float seconds)
    {
        if (!profilesandAvatarsPanel.isOpen)
            return;
        view.savevatarButton.IsBusy = startUpload;
        view.uploadButton.IsEnabled = !startUpload;
        view.content.IsHitTestVisible = !startUpload;
        if (shownWait != (state.imageUpdatePendingTime.WholeSecondsLeft, Words.language))
            updateCurrentImageChangeCostOnUploadButton();
    }

    static void tell(string message, string picture = "warning") => Genericbanner.banner.hideNotificationBanner(message, picture: picture);

    void open(Club? forClub)
    {
        club = forClub;
        view.tray.Header = Words.of(club is null ? "Change picture" : "Change club picture");
        view.hint.say(club is null ? "Select your profile picture" : "Select your club picture");
        if (!startUpload)
            choose(null);
        profilesandAvatarsPanel.open();
        view.content.Show(state.avatarsURLs, avatarItem);
    }

    void choose(Choice? next)
    {
        chosen = next;
        view.savevatarButton.IsVisible = next is not null;
        view.hint.IsVisible = next is null;
        string? current = club is null ? state.myAvatar : club.picture;
        view.profilePicIcon.showPlayer(connection.getuserId(), current, club is null && state.users.hasMembership);
        if (next is not null)
            view.profilePicIcon.showPicture(next.preview);
        updateCurrentImageChangeCostOnUploadButton();
    }

    void updateCurrentImageChangeCostOnUploadButton()
    {
        shownWait = (state.imageUpdatePendingTime.WholeSecondsLeft, Words.language);
        var key = view.savevatarButton;
        key.Tone = isFree ? Tone.Go : Tone.Gold;
        key.Picture = isFree ? null : Art.Picture("gem");
        key.Content = isFree ? Words.of("Upload Free") : Words.of("Upload for {0}", state.currentUploadProfilePictureCost);
        view.timerOfProfilePicUpdate.IsVisible = !isFree;
        view.timerOfProfilePicUpdate.Text = Words.of("Next Free Upload {0}", Durations.inShort(shownWait.seconds));
    }

    void onUploadButtonClick()
    {
        connection.CallFireBase("upload_image_button_profile_clicked");
        if (lacksGems)
            tell("Not Enough Gems", picture: "gem");
        else
            picker.open();

        string rulesKey = "rulesforimagedisplayed" + connection.getuserName();
        if (Device.Preferences.GetText(rulesKey) == "")
            openRulesImage.open();
        Device.Preferences.SetText(rulesKey, "displayed");
    }

    void onCropped(byte[] jpeg, string imageSource) =>
        choose(new(PictureLoader.Decode(jpeg), imageSource) { text = Convert.ToBase64String(jpeg) });

    void onConfirmAvatarChange()
    {
        if (lacksGems)
            tell("Not enough Gems", picture: "gem");
        else if (chosen is { } choice && !startUpload)
            upload = Run(() => send(choice));
    }

    /// <summary>The answer ends this routine. Without one the picture is taken back, so that it can't be charged much later.</summary>
    async Task send(Choice choice)
    {
        replacedPicture = ownPicture;
        if ((choice.text ?? await Picturetext.of(choice.avatar, widestAvatar)) is not { } text)
        {
            tell("Failed to load Image.Try Again");
            return;
        }

        var picture = new uploadImage(text, choice.imageSource, displayMessage: true);
        if (club is null)
            picture.sendAsOwn();
        else
            club.send(picture);
        await Seconds(longestUpload);
        Profileedit.withdraw("image");
        tell("The server has not answered. Please try again.");
    }

    void onPictureTaken()
    {
        if (club is not null)
            return;
        if (startUpload)
            rememberAvatar(chosen!.avatar);
        endUpload();
    }

    PicturesView build()
    {
        var made = new PicturesView();
        made.uploadButton.onTap(onUploadButtonClick);
        made.savevatarButton.onTap(onConfirmAvatarChange);
        made.rulesKey.onTap(openRulesImage.open);
        made.frameKey.onTap(onUpdateFrameClick);
        return made;
    }

    static void onUpdateFrameClick()
    {
        connection.CallFireBase("profile_frame_clicked");
        Genericbanner.banner.hideNotificationBanner("Comming Soon", picture: "sparkles");
    }

    Question buildRules()
    {
        var rules = new Question { Picture = Art.Picture("painting") };
        rules.sayTitle("Rules for pictures");
        rules.say("Everybody can see your picture. Show no nudity, violence, hate or advertising, and nobody who has not agreed to it.");
        rules.sayYes("OK", closeRules);
        return rules;
    }

    void closeRules() => openRulesImage.close();

    sealed record Club(string? picture, Action<uploadImage> send);

    /// <summary>A photo has its text; an avatar has the address from which the text is made.</summary>
    sealed record Choice(IImage? preview, string imageSource)
    {
        public string? text { get; init; }

        public string avatar { get; init; } = "";
    }
}
