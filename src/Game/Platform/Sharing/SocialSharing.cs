/*
 * Runs one act of sharing as a component that lives while its sheet or alert is open. The public
 * methods end in begin, which drops the call if another sharing is alive, and otherwise stores the
 * new one in a static field and runs its steps as a routine. Invitations go through
 * CreateDynamicLink to a short or long link and a text sheet; pictures are taken of the page after
 * its keys are hidden. Destroying the component, at the routine's end or by cancel, clears the
 * field and lets the next one begin.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media.Imaging;

namespace Game;

/// <summary>Shares an invitation or a picture of the page. It lives from the tap until the sheet is closed, one at a time.</summary>
public sealed class SocialSharing : Component
{
    /// <summary>
    /// These names are compared with the words in missingComposers and also shown to the player in
    /// the sheet's advice, so a change here affects both.
    /// </summary>
    public const string allSocial = "All Social";
    public const string whatsApp = "WhatsApp";
    public const string facebook = "Facebook";

    const double secondsBeforePicture = 1;
    const double secondsToClose = .2;

    static SocialSharing? instance;

    public static bool isSharingOpened => instance is { IsAlive: true };

    public static void shareReferral(string shareType) => CreateDynamicLink(
        Gamelink.ofReferral(),
        shareType,
        shareType == whatsApp
            ? "WhatsApp not avaialble or unable to share Referral URL"
            : "Facebook not avaialble or unable to share Referral URL");

    /// <summary>A public team's code, or a private board's, with or without teams.</summary>
    public static void shareCodeOnSocialMedia(Linkkind kind, int code) => CreateDynamicLink(new(kind, $"{code}"), allSocial);

    public static void shareGameCodeWithWhatsApp(Linkkind kind, int code) =>
        CreateDynamicLink(new(kind, $"{code}"), whatsApp, "WhatsApp not avaialble or unable to share game code");

    /// <summary>
    /// The callback gets the result once the sheet has closed. It is not called when begin drops
    /// the request because another sharing is open.
    /// </summary>
    public static void sharePost(string text, string link, Action<Shareresult> closed) =>
        begin(async sharing => closed(await new Sharesheet(sharing).showText(text, link, facebook)));

    /// <param name="keys">They stay out of the picture, and return when the sheet closes.</param>
    public static void shareGameScreenShoot(params Control[] keys)
    {
        // Reported before begin decides, so a tap that begin ignores is counted too.
        connection.CallFireBase(Scenemanager.inLobby ? "sharing_level_up_on_social_Media_button" : "sharing_game_end_stats_button");
        begin(sharing => sharing.openSharingSheet(secondsBeforePicture, keys));
    }

    public static void shareGameScreenShootRanks(params Control[] keys)
    {
        connection.CallFireBase("sharing_ranks_reward_on_social_Media_button");
        begin(sharing => sharing.openSharingSheet(secondsBefore: 0, keys));
    }

    /// <summary>What was being shared is over: the game has begun.</summary>
    public static void cancel() => instance?.Destroy();

    /// <summary>
    /// Without this the static field would keep holding the finished component.
    /// </summary>
    protected override void Destroyed() => instance = null;

    static void begin(Func<SocialSharing, Task> steps)
    {
        if (isSharingOpened)
            return;
        var sharing = GameLoop.Add(new SocialSharing());
        instance = sharing;
        sharing.Run(async () =>
        {
            // Registered before the steps run. The component outlives them by 0.2 seconds, and
            // isSharingOpened stays true for that time, so a tap just after closing starts
            // nothing.
            Routine.AtEnd(() => sharing.After(secondsToClose, sharing.Destroy));
            await steps(sharing);
        });
    }

    /// <summary>
    /// The setting is a list of names parted by spaces: with "WhatsApp Facebook" both bring the
    /// alert instead of a sheet. The general share is never refused.
    /// </summary>
    static void CreateDynamicLink(Gamelink link, string shareType, string unavailable = "") => begin(sharing =>
        shareType != allSocial && Client.addresses.missingComposers.Split(' ').Contains(shareType)
            ? sharing.alert(unavailable)
            : sharing.inviteFriendsForRewardReferral(link, shareType));

    /// <summary>
    /// A game link gets the private wording only if the current board has no teams; on a team board
    /// it shares the wording of a team link. The board is read when the sheet opens, after the wait
    /// for the short link.
    /// </summary>
    static string greetingOf(Linkkind kind) => kind switch
    {
        Linkkind.referral => Words.of("Try Zozi Nuzo its Awesome :D "),
        Linkkind.game when !state.board.isTeam => Words.of("Let's Play Zozi Nuzo,Join My Private Game By Clicking The Link below :D "),
        Linkkind.team or Linkkind.game => Words.of("Let's Play Zozi Nuzo,Join My Team Game By Clicking The Link below :D "),
    };

    static void onDoneSharing(Control[] hiddenKeys) => Array.ForEach(hiddenKeys, key => key.IsVisible = true);

    /// <summary>The game's name, at the foot of the page where the keys were.</summary>
    static Viewbox signature() => new()
    {
        Height = 74,
        Margin = new(0, 0, 0, 22),
        VerticalAlignment = VerticalAlignment.Bottom,
        Child = new Logo(),
    };

    static RenderTargetBitmap photographPage()
    {
        var page = Client.window.layers;
        // Applies the hidden keys and the new signature to the layout before the size is read and
        // the page is drawn.
        page.UpdateLayout();
        // At scale 1 a page of 400 by 800 units gives a picture of 400 by 800 pixels, whatever the
        // screen's scaling.
        var picture = new RenderTargetBitmap(PixelSize.FromSize(page.Bounds.Size, 1));
        var banners = page.Children.OfType<Layers.Sheet>().Where(sheet => sheet.Level == Level.Banner).ToList();
        // Banners are made transparent rather than invisible, which leaves the layout just
        // computed as it is. They come back right after the drawing, with no await in between.
        banners.ForEach(banner => banner.Opacity = 0);
        picture.Render(page);
        banners.ForEach(banner => banner.Opacity = 1);
        return picture;
    }

    Task alert(string message)
    {
        var question = new Question { Picture = Art.Picture("warning") };
        var panel = new PanelAnimManager<Question>(this, Level.Question, () => question) { closesOnDismiss = true };
        question.sayTitle("Alert");
        question.say(message);
        question.sayYes("Close", panel.close);
        return panel.showUntilClosed();
    }

    async Task inviteFriendsForRewardReferral(Gamelink link, string shareType)
    {
        // A null from shorten means that the player has already been told to expect the long form.
        string address = await Shortlinks.shorten(link) ?? link.longForm;
        var result = await new Sharesheet(this).showText(greetingOf(link.kind), address, shareType);
        Log.Note($"{(shareType == allSocial ? "Share Sheet" : "Social Share Composer")} was closed. Result code: {result}");
    }

    async Task openSharingSheet(double secondsBefore, Control[] keys)
    {
        // Only keys that are visible now are remembered, so one that was hidden before the picture
        // does not appear when the sheet closes.
        var hidden = Array.FindAll(keys, key => key.IsVisible);
        Array.ForEach(hidden, key => key.IsVisible = false);
        Routine.AtEnd(() => onDoneSharing(hidden));
        var sign = this.mount(signature(), Level.Effects);
        await Seconds(secondsBefore);
        var picture = photographPage();
        // The signature belongs to the picture alone, and goes once that is taken, before the
        // sheet opens.
        Client.window.layers.Hide(sign);
        var result = await new Sharesheet(this).showPicture(picture);
        Log.Note($"sharing closed:{result}");
    }
}
