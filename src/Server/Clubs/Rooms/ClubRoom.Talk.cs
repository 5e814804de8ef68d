using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <param name="Author">The name under which it was written.</param>
sealed record RoomLine(string Author, string Text);

/// <param name="Receiver">One name, or <see cref="ClubRoom.Everybody"/>.</param>
sealed record RoomGift(string GiftId, int Count, string Giver, string Receiver);

// What has been written and given lately. Quotes are taken from here, so that nobody reads what another has never said.
public sealed partial class ClubRoom
{
    public const string Everybody = "All members";

    const int LongestLine = 300;

    /// <summary>No client shows more.</summary>
    const int Remembered = 300;

    readonly Queue<RoomLine> _lines = [];
    readonly Queue<RoomGift> _gifts = [];
    readonly Allowance _warnings;

    internal RoomNewsLimit GiftLimit { get; }

    /// <summary>Of lines, and of replies to gifts.</summary>
    internal RoomNewsLimit WordLimit { get; }

    /// <summary>Remembers a line, and gives the form in which it travels.</summary>
    internal string Write(Account writer, string text, RoomLine? quoted = null)
    {
        Remember(_lines, new(writer.Name, text));
        return new JsonObject
        {
            ["isReplay"] = quoted is not null,
            ["isGiftReplay"] = false,
            ["message"] = text,
            ["oldMessageReplay"] = quoted?.Text ?? "",
            ["giftId"] = "",
            ["senderId"] = quoted is null ? "" : writer.Id,
            ["senderName"] = quoted?.Author ?? writer.Name,
            ["recieverName"] = quoted?.Author ?? "",
            ["giftQuantity"] = 0,
        }.ToJsonString();
    }

    internal void Remember(GivenGift given) => Remember(_gifts, FormOf(given));

    internal bool Remembers(RoomGift gift) => _gifts.Contains(gift);

    internal static RoomGift FormOf(GivenGift given) =>
        new(given.Gift.Id, given.Count, given.Giver.Name, given.Receivers.Count > 1 ? Everybody : given.Receivers[0].Name);

    static void Remember<T>(Queue<T> latest, T item)
    {
        latest.Enqueue(item);
        if (latest.Count > Remembered)
            latest.Dequeue();
    }

    /// <summary>What the others get of a person's text. A quote that nobody has written is left out.</summary>
    string? Edit(Account writer, string json)
    {
        var message = Payload.Parse(json);
        string text = LineIn(message["message"]);
        if (text == "" || !TryBeHeard(writer))
            return null;
        return Write(writer, text, message["isReplay"].Flag == true ? QuotedBy(message) : null);
    }

    /// <summary>Whoever is not heard in a crowd is told so, but not for each word.</summary>
    internal bool TryBeHeard(Account writer)
    {
        bool isHeard = WordLimit.TryTell(writer);
        if (!isHeard && _warnings.TryUse(writer))
            _server.Main.SessionOf(writer.Id)?.ShowError(Allowance.TooManyTries);
        return isHeard;
    }

    RoomLine? QuotedBy(Payload reply)
    {
        var claimed = new RoomLine(reply["senderName"].OnlyText ?? "", LineIn(reply["oldMessageReplay"]));
        if (_lines.Contains(claimed))
            return claimed;
        return claimed.Text != "" && claimed.Text == Club.Announcement ? claimed with { Author = "Announcement" } : null;
    }

    static string LineIn(Payload text) => TypedText.OnOneLine(text.OnlyText ?? "", LongestLine);
}
