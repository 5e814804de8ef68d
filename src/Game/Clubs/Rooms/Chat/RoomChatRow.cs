using System.Text.RegularExpressions;

namespace Game;

public enum RoomChatRowType
{
    text,
    welcome,
    gift,
    announcement,
    reply,
    giftReply,
}

/// <param name="messageOwner">The name of who gave it.</param>
/// <param name="recieverName">One name, or <see cref="everybody"/>.</param>
public sealed record Roomgift(string giftId, int qunatity, string messageOwner, string recieverName)
{
    public const string everybody = "All members";

    public string described => $"{Words.of(itemName)} {Words.of("to {0}", shownReceiver)} x{qunatity}";

    public string shownReceiver => recieverName == everybody ? Words.of(everybody) : recieverName;

    string itemName => GiftManager.instance.gifts.entryOf(giftId)?.giftData.itemName ?? "";
}

/// <summary>One row of a room's chat. It holds all that it shows, its quote too.</summary>
public sealed partial class RoomChatRow(RoomChatRowType kind, Person sender, string text = "")
{
    public const int longestLine = 300;

    public RoomChatRowType kind { get; } = kind;

    public Person sender { get; } = sender;

    /// <summary>As it travels. A tagged name stands in its marks, and no other marks mean anything.</summary>
    public string mSrtMsg { get; } = TypedText.StartOf(TypedText.OnOneLine(text), longestLine, "…");

    /// <summary>Of a gift, and of a reply to one.</summary>
    public Roomgift? gift { get; init; }

    /// <summary>The name of whom a reply quotes.</summary>
    public string senderOld { get; init; } = "";

    public string messageOld { get; init; } = "";

    /// <summary>The <see cref="number"/> of the quoted row; none if that was written before the player came.</summary>
    public int? messageIndex { get; init; }

    /// <summary>Counts the rows of a visit.</summary>
    public int number { get; set; }

    /// <summary>A gift plays when it first comes into view, and then only when it is tapped.</summary>
    public bool hasPlayed { get; set; }

    /// <summary>An own line that was under way when the connection was lost. Sent again, it might be said twice.</summary>
    public bool isInDoubt { get; set; }

    /// <summary>For who can't see it.</summary>
    public string spoken =>
        $"{sender.name}: {(gift is { } given && mSrtMsg == "" ? given.described : Words.closed(plain(mSrtMsg)))}"
        + (isInDoubt ? $". {Words.of("Perhaps not sent")}" : "");

    public static string mention(string name) => $"<b>@{name}</b>";

    /// <summary>Every second piece is a tagged name.</summary>
    public static string[] piecesOf(string line) => mentions().Split(line);

    public static string plain(string line) => string.Concat(piecesOf(line));

    [GeneratedRegex("<b>(@[^<]{1,40})</b>")]
    private static partial Regex mentions();
}
