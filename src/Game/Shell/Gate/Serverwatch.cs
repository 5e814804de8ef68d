/*
 * Watches the server that the device's web access knows, and is made only if there is one. A
 * routine meets a stranger again at intervals, while each frame matches the panel to the server's
 * present state. A server that belongs elsewhere ends the run and starts it again, unless the
 * player has already quit.
 */
namespace Game;

/// <summary>Acts on who the server turns out to be, where it is none of this computer's own.</summary>
public sealed class Serverwatch : Component
{
    const double askAgainAfter = 2;

    readonly KnownServer server;
    readonly PanelAnimManager<Question> strangerPanel;

    Serverwatch(KnownServer server)
    {
        this.server = server;
        strangerPanel = new(this, Level.Alert, buildStrangerQuestion);
    }

    internal static void create()
    {
        if (Device.Web.Known is { } server)
            GameLoop.AddForRun(new Serverwatch(server));
    }

    /// <summary>On the login page nothing else would ask.</summary>
    protected override void Started() => Run(() => this.every(askAgainAfter, () =>
    {
        if (server.IsStranger)
            Device.Web.Meet(server);
    }));

    protected override void Update(float seconds)
    {
        // Called in each frame with the current answer, so the question needs no key to close it
        // once the known server is back.
        strangerPanel.show(server.IsStranger);
        if (server.BelongsElsewhere && !Desktop.current.hasQuit)
            Client.settings.startAgain();
    }

    Question buildStrangerQuestion()
    {
        var question = new Question { Picture = Art.Picture("key"), Content = new Waiting { Margin = new(0, 14, 0, 0) } };
        question.say("Another server answers at {0}. It learns nothing of you: the game waits for the one that you know.", server.Address.Authority);
        question.sayYes("Quit", Desktop.current.quit);
        question.sayNo("New account", () =>
        {
            // Noted before the restart, since `startAgain` ends this run.
            ServerFolders.NoteAbsence(Device.Files);
            Client.settings.startAgain();
        });
        return question;
    }
}
