using Avalonia;
using Avalonia.Layout;

namespace Game;

/// <summary>The one place for a short message, in every scene. A new message replaces the old one and gets its full time.</summary>
public sealed class Genericbanner : Component
{
    public const double usualSeconds = 3;

    /// <summary>For long sentences, and beside a running game.</summary>
    public const double longSeconds = 2 * usualSeconds;

    public static Genericbanner banner { get; private set; } = null!;

    readonly PanelAnimManager<Toast> panel;
    string latest = "";

    public Genericbanner() => panel = new(this, Level.Banner, () => new Toast
    {
        Margin = new Thickness(12, 96, 12, 0),
        VerticalAlignment = VerticalAlignment.Top,
    });

    public bool isOpen => panel.isOpen;

    internal static void create() => banner = GameLoop.AddForRun(new Genericbanner());

    /// <summary>Shows the message, in the player's language where the word list has it.</summary>
    public void hideNotificationBanner(string message, double seconds = usualSeconds, string picture = "bell")
    {
        latest = message;
        panel.view.say(Widget.TextProperty, () => Words.of(message));
        panel.view.Picture = Art.Picture(picture);
        panel.openFor(seconds);
    }

    /// <summary>What has become of a game and its bet: if another message takes its place, it is shown once more after that.</summary>
    public void sayUntilRead(string message) => Run(async () =>
    {
        do
        {
            await Until(() => !panel.isOpen);
            hideNotificationBanner(message, longSeconds);
            await Until(() => latest != message, usualSeconds);
        }
        while (latest != message);
    });

    protected override void Update(float seconds)
    {
        if (!panel.isOpen && Log.TakeTrouble() is { } sentence)
            hideNotificationBanner(sentence, longSeconds);
    }
}
