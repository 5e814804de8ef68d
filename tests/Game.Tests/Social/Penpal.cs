/*
 * Speaks the chat protocol directly over a scripted player's line. Write queues a text per room
 * and sends it; Hear removes what the server has stored, collects new messages in Read and
 * confirms them. Nothing is repeated on a timer: after a lost line the test has to call TryAgain,
 * which sends the queue again.
 */
using System.Text.Json.Nodes;

namespace Game.Tests;

/// <summary>A person on the chat line without a client, who repeats until the receipt and confirms what has come.</summary>
sealed class Penpal
{
    readonly ScriptedPlayer _line;
    /// <summary>
    /// The texts of each room that still lack a receipt, oldest first; the order matters to both
    /// Send and Hear.
    /// </summary>
    readonly Dictionary<string, List<string>> _unsent = [];
    readonly Dictionary<string, long> _lastNumbers = [];

    public Penpal(ScriptedPlayer person)
    {
        _line = person.On(LineKind.Chat, "chatReceipts=yes&");
        _line.Hears += Hear;
    }

    public string Id => _line.Id;

    public List<(string Room, string Text)> Read { get; } = [];

    /// <summary>The text is also the message's name, so it must be new.</summary>
    public void Write(string room, string text)
    {
        _unsent.TryAdd(room, []);
        _unsent[room].Add(text);
        Send(room, _unsent[room].Count - 1);
    }

    public void Delete(string room) => Say("recordChatDeleteDate", new() { ["roomId"] = room });

    public void TryAgain()
    {
        _line.Forget();
        if (!_line.IsSignedIn)
            _line.Connect();
        foreach (var (room, texts) in _unsent)
        {
            // Sends at most the 20 oldest per room; later ones wait until receipts have shortened
            // the queue.
            for (int index = 0; index < Math.Min(texts.Count, 20); index++)
                Send(room, index);
        }
    }

    void Send(string room, int index) => Say("sendNewMessage", new()
    {
        ["messageId"] = _unsent[room][index],
        ["after"] = _unsent[room].ElementAtOrDefault(index - 1),
        ["data"] = new JsonObject { ["roomId"] = room, ["message"] = _unsent[room][index], ["emoji"] = -1 },
    });

    /// <summary>
    /// Signed out, a frame is dropped silently. Written texts survive in the queue, but a deletion
    /// or a confirmation does not.
    /// </summary>
    void Say(string name, JsonObject frame)
    {
        if (_line.IsSignedIn)
            _line.Emit(name, frame);
    }

    void Hear(Message frame)
    {
        string room = frame.Body["roomId"].Text ?? "";
        // A receipt covers everything up to its message: with a, b, c waiting, one for b leaves
        // only c. For an unknown name IndexOf gives -1, so nothing is removed.
        if (frame.Name == "messageStored")
            _unsent[room].RemoveRange(0, _unsent[room].IndexOf(frame.Body.NeedText("messageId")) + 1);
        if (frame.Name != "newMessagesSent")
            return;
        // The filter runs lazily while the loop raises the last number, so a message repeated
        // within one frame is skipped as well.
        foreach (var message in frame.Body["data"].Items.Where(message => message["number"].Long > _lastNumbers.GetValueOrDefault(room)))
        {
            _lastNumbers[room] = message.NeedInt("number");
            Read.Add((room, message.NeedText("message")));
        }

        // Also sent when a frame brought nothing new, so a confirmation that got lost is made good
        // by the next repeat.
        Say("markAsRead", new() { ["roomId"] = room, ["upTo"] = _lastNumbers[room] });
    }
}
