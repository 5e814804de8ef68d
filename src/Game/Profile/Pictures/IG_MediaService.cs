/*
 * Runs the panel where a picture is picked for the player or a club, previewed and sent. An avatar
 * tap or a cropped photo ends in choose, which shows the preview and the save key; confirming
 * hands the pick to the target's change. Update then watches the target and closes the panel once
 * that pick is taken. Everything reads target, so open has to set other before it draws, and
 * picker exists only after Created has run.
 */
namespace Game;

/// <summary>Where a new picture is chosen, one of the server's avatars or a photo. The <see cref="Upload"/> then needs no panel.</summary>
public sealed partial class IG_MediaService : Component
{
    public static IG_MediaService instance { get; private set; } = null!;

    readonly PanelAnimManager<PicturesView> profilesandAvatarsPanel;
    readonly PanelAnimManager<Question> openRulesImage;
    Picturepicker picker = null!;

    /// <summary>None for the player's own picture.</summary>
    Picturetarget? other;

    /// <summary>
    /// The pick that is previewed but not necessarily sent; null while the current picture is
    /// shown.
    /// </summary>
    Newpicture? chosen;
    /// <summary>
    /// This and shownWait remember what was last drawn, so that Update redraws only when something
    /// differs.
    /// </summary>
    string shownAddress = "";
    (int seconds, Language language) shownWait;

    IG_MediaService()
    {
        profilesandAvatarsPanel = new(this, Level.Question, build) { onDismiss = closeChangeImageAndvatarsPanel };
        openRulesImage = new(this, Level.Question, buildRules) { onDismiss = closeRules };
    }

    PicturesView view => profilesandAvatarsPanel.view;

    Picturetarget target => other ?? state.ownPicture;

    /// <summary>
    /// A price of 0 passes even without gems; at a price of 50, 49 gems are too few.
    /// </summary>
    bool lacksGems => state.users.diamonds < target.price;

    internal static void create() => instance = GameLoop.Add(new IG_MediaService());

    public void changeImageButton()
    {
        connection.CallFireBase("change_image_button_profile_clicked");
        open(whose: null);
    }

    public void changeClubImage(Picturetarget club) => open(club);

    public void closeChangeImageAndvatarsPanel()
    {
        // A crop still under way would otherwise deliver its photo to a panel that has closed.
        picker.cancel();
        profilesandAvatarsPanel.close();
    }

    /// <summary>The club is out of reach. The own picture's panel stays.</summary>
    public void closeClubImage()
    {
        if (other is not null)
            closeChangeImageAndvatarsPanel();
    }

    protected override void Created()
    {
        picker = GameLoop.Add(new Picturepicker(onCropped));
        Signals.identityForgotten.Listen(this, closeChangeImageAndvatarsPanel);
    }

    protected override void Update(float seconds)
    {
        if (!profilesandAvatarsPanel.isOpen)
            return;
        view.savevatarButton.IsBusy = target.isUploading;
        // Comparing the pictures keeps the panel open if an earlier upload is taken after
        // something else was chosen.
        if (chosen is not null && target.upload is { isTaken: true } done && done.picture == chosen)
            closeChangeImageAndvatarsPanel();
        else if (shownAddress != target.address)
            choose(chosen);
        else if (shownWait != (state.imageUpdatePendingTime.WholeSecondsLeft, Words.language))
            updateCurrentImageChangeCostOnUploadButton();
    }

    static void tell(string message, string picture = "warning") => Genericbanner.banner.hideNotificationBanner(message, picture: picture);

    void open(Picturetarget? whose)
    {
        // A crop begun for the previous target must not end up as the pick for this one.
        picker.cancel();
        other = whose;
        view.tray.Header = Words.of(target.title);
        view.hint.say(target.hint);
        choose(null);
        profilesandAvatarsPanel.open();
        // The items ask target whether they are in use, so this has to follow the change of other.
        view.content.Show(state.avatarsURLs, avatarItem);
    }

    void choose(Newpicture? next)
    {
        chosen = next;
        shownAddress = target.address;
        view.savevatarButton.IsVisible = next is not null;
        view.hint.IsVisible = next is null;
        // Draws the current picture first; a preview then covers it, and without one the current
        // picture remains.
        target.showIn(view.profilePicIcon);
        if (next is not null)
            view.profilePicIcon.showPicture(next.preview);
        updateCurrentImageChangeCostOnUploadButton();
    }

    void updateCurrentImageChangeCostOnUploadButton()
    {
        shownWait = (state.imageUpdatePendingTime.WholeSecondsLeft, Words.language);
        // The price alone decides between the two looks: free without a countdown, or the cost in
        // gems with the time left until the next free upload.
        bool isFree = target.price == 0;
        var key = view.savevatarButton;
        key.Tone = isFree ? Tone.Go : Tone.Gold;
        key.IsDefault = isFree;
        key.Picture = isFree ? null : Art.Picture("gem");
        key.Explain(isFree ? null : () => Words.of("Gems"));
        key.Content = isFree ? Words.of("Upload Free") : Words.of("Upload for {0}", target.price);
        view.timerOfProfilePicUpdate.IsVisible = !isFree;
        view.timerOfProfilePicUpdate.Text = Words.of("Next Free Upload {0}", Durations.inShort(shownWait.seconds));
    }

    void onUploadButtonClick()
    {
        connection.CallFireBase("upload_image_button_profile_clicked");
        // Checked before a photo is picked, and once more on confirming: avatars do not pass
        // through here, and gems or price may change in between.
        if (lacksGems)
            tell("Not Enough Gems", picture: "gem");
        else
            picker.open();

        string rulesKey = Ownkeys.of(Ownkeys.pictureRulesSeen);
        if (Device.Preferences.GetText(rulesKey) == "")
            openRulesImage.open();
        // Marked as seen on the first tap, whether or not the rules are confirmed, and also when
        // the tap was refused for lack of gems. The rules therefore open by themselves once per
        // key; rulesKey opens them at any time.
        Device.Preferences.SetText(rulesKey, "displayed");
    }

    /// <summary>
    /// The same bytes serve twice: decoded for the preview, and as Base64 text in the pick.
    /// </summary>
    void onCropped(byte[] jpeg, string imageSource) =>
        choose(new(PictureLoader.Decode(jpeg), imageSource) { text = Convert.ToBase64String(jpeg) });

    void onConfirmAvatarChange()
    {
        if (lacksGems)
            tell("Not enough Gems", picture: "gem");
        else if (chosen is not null)
            target.change(chosen);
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
}
