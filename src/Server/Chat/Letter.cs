namespace Server;

/// <summary>What a message says.</summary>
public sealed record Letter(string Text, int Emoji = Letter.NoEmoji)
{
    public const int NoEmoji = -1;
    public const string EmojiText = "(Emoji)";

    /// <summary>The writer's own name for it, by which a second copy is known.</summary>
    public string Key { get; init; } = Secrets.NewId();

    public static Letter Of(Emoji emoji) => new(EmojiText, (int)emoji);
}

/// <summary>A message as it lies in one player's mailbox. Numbers only grow; the sender is empty for the game's own words.</summary>
sealed record Mail(long Number, string Sender, long At, Letter Letter);

/// <summary>A room with what a list says of it.</summary>
sealed record ListedRoom(ChatRoom Room, Mail? Latest, int Waiting);

/// <summary>A room as one of its people has it. The system's room has no partner.</summary>
sealed record ChatRoom(string Id, string Account, string Partner, long CreatedAt)
{
    public const string SystemId = "64009a1eda0e9cd5987c0c2a";

    public bool IsSystem => Partner == "";

    public string Slug => IsSystem ? "system" : string.Join('_', new[] { Account, Partner }.Order(StringComparer.Ordinal));

    public static ChatRoom SystemOf(string account) => new(SystemId, account, Partner: "", CreatedAt: 0);
}
