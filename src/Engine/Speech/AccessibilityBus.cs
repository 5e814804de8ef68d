/*
 * Sends sentences and keys to the screen reader over D-Bus, and answers what the reader then asks
 * about them. Say and Takes both hand their work to Send, which chains it behind all earlier work,
 * so that messages go out in the order of the calls. SendAfter connects when there is no
 * connection yet, and registers this object as the handler of incoming calls. An event names the
 * path of a sentence, and HandleMethodAsync serves role, state, name and parent for that path from
 * the stored sentences. After a failure the connection is dropped, and the next piece of work
 * looks for the bus again.
 */
using Tmds.DBus.Protocol;

namespace Engine;

/// <summary>
/// The screen reader of a Linux desktop. What stands on the page it learns from the window library, but that never has it read anything
/// out. So each sentence is announced; for a reader that knows no announcements it is a notification in a status bar, and both exist
/// only on the bus on which readers listen.
/// </summary>
public sealed partial class AccessibilityBus : IScreenReader, IPathMethodHandler
{
    const string Objects = "/org/a11y/atspi/accessible";
    const string Application = Objects + "/root";
    const string StatusBar = Objects + "/status";

    const string Registry = "org.a11y.atspi.Registry";

    /// <summary>Among the events for which readers have asked.</summary>
    const string Announcements = "Object:Announcement:";

    const int Polite = 1;
    const int Assertive = 2;

    const uint StatusBarRole = 54;
    const uint ApplicationRole = 75;
    const uint NotificationRole = 101;

    /// <summary>Enabled, showing, transient and visible. A reader keeps no copy of what is transient.</summary>
    const uint States = (1 << 8) | (1 << 25) | (1 << 28) | (1 << 30);

    /// <summary>A reader is told that there is a sentence, and asks for its words a moment later.</summary>
    readonly string[] _sentences = new string[16];

    /// <summary>
    /// Null until the first connection succeeds, and again after a failure. The methods that build
    /// messages for this bus need it set, so they are called from within Send.
    /// </summary>
    DBusConnection? _bus;
    /// <summary>
    /// The end of the chain: the piece of work that was handed in last.
    /// </summary>
    Task _sending = Task.CompletedTask;
    int _said;

    string IPathMethodHandler.Path => Objects;

    /// <summary>
    /// One handler answers for the root, the status bar and each sentence below it, and tells them
    /// apart by path.
    /// </summary>
    bool IPathMethodHandler.HandlesChildPaths => true;

    public void Say(string text, bool cutsIn) => Send(async bus =>
    {
        if (cutsIn)
            await bus.CallMethodAsync(KeyForNothing());
        // Asked anew before each sentence, so a reader that starts or ends in between is taken
        // into account. The name has to match as a whole.
        bool knowsAnnouncements = await bus.CallMethodAsync(AskForEvents(), ReadEvents) is var events && events.Contains(Announcements);
        bus.TrySendMessage(knowsAnnouncements ? Announce(text, cutsIn ? Assertive : Polite) : Show(text));
    });

    ValueTask IPathMethodHandler.HandleMethodAsync(MethodContext context)
    {
        string path = context.Request.PathAsString!;
        switch (context.Request.MemberAsString)
        {
            case "GetRole":
                using (var answer = context.CreateReplyWriter("u"))
                {
                    answer.WriteUInt32(RoleOf(path));
                    context.Reply(answer.CreateMessage());
                }

                break;
            case "GetState":
                using (var answer = context.CreateReplyWriter("au"))
                {
                    // The set of states is 64 bits wide and travels as two numbers, the low half
                    // first. All four states lie below bit 32, so the second is 0.
                    answer.WriteArray(new[] { States, 0u });
                    context.Reply(answer.CreateMessage());
                }

                break;
            // The guard reads the question. A property without a value falls through to the error
            // below, so the caller still gets an answer.
            case "Get" when PropertyOf(path, context.Request.GetBodyReader()) is { } value:
                using (var answer = context.CreateReplyWriter("v"))
                {
                    answer.WriteVariant(value);
                    context.Reply(answer.CreateMessage());
                }

                break;
            default:
                context.ReplyUnknownMethodError();
                break;
        }

        return default;
    }

    /// <summary>
    /// Any path but the two fixed ones counts as a sentence. Whether one is really there is found
    /// out only in SentenceAt.
    /// </summary>
    static uint RoleOf(string path) => path switch
    {
        Application => ApplicationRole,
        StatusBar => StatusBarRole,
        _ => NotificationRole,
    };

    /// <summary>Null where no reader listens.</summary>
    static async Task<string?> FindBus()
    {
        // Without a session bus there is nobody to ask. The work is then dropped without a
        // complaint in the log.
        if (DBusAddress.Session is null)
            return null;
        var desktop = DBusConnection.Session;
        bool isWanted = await desktop.CallMethodAsync(
            Ask(desktop, "org.freedesktop.DBus.Properties", "Get", "org.a11y.Status", "IsEnabled"),
            (reply, _) => reply.GetBodyReader().ReadVariantValue().GetBool());
        return isWanted
            ? await desktop.CallMethodAsync(Ask(desktop, "org.a11y.Bus", "GetAddress"), (reply, _) => reply.GetBodyReader().ReadString())
            : null;
    }

    static MessageBuffer Ask(DBusConnection desktop, string group, string method, params string[] words)
    {
        using var question = desktop.GetMessageWriter();
        // The signature has one "s" for each word: "ss" for the two words of Get, and nothing for
        // GetAddress.
        question.WriteMethodCallHeader("org.a11y.Bus", "/org/a11y/bus", group, method, new string('s', words.Length));
        foreach (string word in words)
            question.WriteString(word);
        return question.CreateMessage();
    }

    VariantValue? PropertyOf(string path, Reader question)
    {
        // Get sends the name of the interface first, then that of the property. The first is read
        // only to reach the second.
        question.ReadString();
        return (question.ReadString(), RoleOf(path)) switch
        {
            ("Name", NotificationRole) => SentenceAt(path),
            ("Parent", NotificationRole) => Place(StatusBar),
            ("Parent", StatusBarRole) => Place(Application),
            ("Parent", ApplicationRole) => VariantValue.Struct("", new ObjectPath("/org/a11y/atspi/null")),
            _ => default(VariantValue?),
        };
    }

    /// <summary>
    /// The last part of the path is the place: ".../status/3" gives _sentences[3]. Null if it is no
    /// number, lies outside the array, or nothing was stored there yet.
    /// </summary>
    VariantValue? SentenceAt(string path) =>
        int.TryParse(path.Split('/')[^1], out int place) && _sentences.ElementAtOrDefault(place) is { } sentence ? sentence : default(VariantValue?);

    /// <summary>
    /// A reference to an object is the name of its owner on the bus together with its path.
    /// </summary>
    VariantValue Place(string path) => VariantValue.Struct(_bus!.UniqueName!, new ObjectPath(path));

    /// <summary>Beside the game's own thread: what a routine waits for ends with it.</summary>
    void Send(Func<DBusConnection, Task> send)
    {
        // Taken before the field changes. Read inside the lambda, it could already be the new
        // task, which would then wait for itself.
        var earlier = _sending;
        _sending = Task.Run(() => SendAfter(earlier, send));
    }

    async Task SendAfter(Task earlier, Func<DBusConnection, Task> send)
    {
        // Faults of earlier work were caught in its own run, so one failed message doesn't hold up
        // the next.
        await earlier;
        try
        {
            if (_bus is null && await FindBus() is { } address)
            {
                var bus = new DBusConnection(address);
                await bus.ConnectAsync();
                // Before any event goes out, since the reader may ask about its path right away.
                bus.AddMethodHandler(this);
                _bus = bus;
            }

            // Still null where no reader is wanted: the work is dropped, and the next one asks
            // again.
            if (_bus is not null)
                await send(_bus);
        }
        catch (Exception fault)
        {
            // What failed is not sent again. The next piece of work connects anew.
            _bus = null;
            Log.Once($"The screen reader can't be reached: {fault.Message}");
        }
    }

    MessageBuffer AskForEvents()
    {
        using var question = _bus!.GetMessageWriter();
        question.WriteMethodCallHeader(Registry, "/org/a11y/atspi/registry", Registry, "GetRegisteredEvents");
        return question.CreateMessage();
    }

    /// <summary>Each comes with who has asked for it.</summary>
    static List<string> ReadEvents(Message answer, object? state)
    {
        var reader = answer.GetBodyReader();
        List<string> events = [];
        for (var end = reader.ReadArrayStart(DBusType.Struct); reader.HasNext(end);)
        {
            // A struct begins at a multiple of 8 bytes, so the padding before it has to be skipped
            // first.
            reader.AlignStruct();
            reader.ReadString();
            events.Add(reader.ReadString());
        }

        return events;
    }

    /// <summary>
    /// The words travel in the event itself, along with how urgent they are.
    /// </summary>
    MessageBuffer Announce(string text, int politeness) => EventOf(NoteSentence(text), "Announcement", "", politeness, text);

    /// <summary>
    /// This event carries no words, only that "showing" is now 1. The reader gets them by asking
    /// for the name at the path.
    /// </summary>
    MessageBuffer Show(string text) => EventOf(NoteSentence(text), "StateChanged", "showing", 1, 0);

    string NoteSentence(string text)
    {
        // Goes round the 16 places: the 17th sentence gets place 0 again and overwrites the first.
        // A reader can thus still ask for the last 16.
        int place = _said++ % _sentences.Length;
        _sentences[place] = text;
        return $"{StatusBar}/{place}";
    }

    MessageBuffer EventOf(string path, string kind, string detail, int value, VariantValue more)
    {
        using var news = _bus!.GetMessageWriter();
        // The writes below have to follow this signature in order and type. No receiver is named,
        // so the signal goes to all who listen for it.
        news.WriteSignalHeader(null, path, "org.a11y.atspi.Event.Object", kind, "siiva{sv}");
        news.WriteString(detail);
        news.WriteInt32(value);
        news.WriteInt32(0);
        news.WriteVariant(more);
        news.WriteDictionary(new Dictionary<string, VariantValue>());
        return news.CreateMessage();
    }
}
