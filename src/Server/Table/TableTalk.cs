using Wire;

namespace Server;

/// <summary>Passes lines, emojis and gifts on to the others at a running board, and charges for the gifts.</summary>
public sealed class TableTalk
{
    public const int LongestLine = 200;

    readonly GameServer _server;
    /// <summary>Twice what a client lets its player say: after a stall of the line it all comes at once.</summary>
    readonly Allowance _lines;
    readonly Allowance _emojis;

    /// <summary>More than a client can send: it has one gift at a time on the way to each seat.</summary>
    readonly Allowance _gifts;

    internal TableTalk(GameServer server)
    {
        _server = server;
        _lines = new(server.Time, times: 10, seconds: 5);
        _emojis = new(server.Time, times: 10, seconds: 5);
        _gifts = new(server.Time, times: 6, seconds: 4);
        server.Boards.On("sendMessage", RelayLine);
        server.Boards.On("sendEmoji", RelayEmoji);
        server.Main.On("sendGift", RelayGift);
    }

    public event Action<Board, string>? Said;

    public event Action<Board, Emoji>? Shown;

    /// <summary>A person has paid for a gift: the sender, then the receiver.</summary>
    public event Action<Board, Player, Player, Gift>? Thrown;

    public static void Say(Board board, Player sender, string line) =>
        board.SendToOthers(sender, "messageSent", new() { ["message"] = line, ["senderLocationId"] = sender.Seat });

    public static void Show(Board board, Player sender, Emoji emoji) =>
        board.SendToOthers(sender, "emojiSent", new() { ["senderLocationId"] = sender.Seat, ["emojiIndex"] = (int)emoji });

    public static void Throw(Board board, Player sender, Player receiver, Gift gift) => board.SendToOthers(sender, "giftSent", new()
    {
        ["senderLocationId"] = sender.Seat,
        ["receiverLocationId"] = receiver.Seat,
        ["giftIndex"] = (int)gift,
    });

    void RelayLine(Board board, Player sender, Payload request)
    {
        string line = TypedText.OnOneLine(request["message"].OnlyText ?? "", LongestLine);
        if (!board.IsStarted || line.Length == 0 || !_lines.TryUse(sender))
            return;
        Say(board, sender, line);
        _server.Tell(Said, listener => listener(board, line));
    }

    void RelayEmoji(Board board, Player sender, Payload request)
    {
        if (!board.IsStarted || (Emoji?)request["emojiIndex"].Int is not { } emoji || !Enum.IsDefined(emoji))
            return;
        if (!_emojis.TryUse(sender))
            return;
        Show(board, sender, emoji);
        _server.Tell(Shown, listener => listener(board, emoji));
    }

    /// <summary>The client has taken the price off its own wallet already, so every refusal carries the true one.</summary>
    void RelayGift(Session session, Payload request)
    {
        var account = session.Account;
        if (TryThrow(account, request) is { } refusal)
            session.Send("sendGiftError", new() { ["message"] = refusal, ["diamonds"] = account.Diamonds, ["coins"] = account.Coins });
    }

    string? TryThrow(Account account, Payload request)
    {
        if (_server.Boards.Of(account) is not { IsStarted: true } board || board.PlayerOf(account) is not { } sender)
            return "The game has ended";
        if ((Gift?)request["giftIndex"].Int is not { } gift || !Enum.IsDefined(gift))
            return "There is no such gift";
        if (board.PlayerAt(request["receiverLocationId"].Int ?? -1) is not { } receiver || receiver == sender || board.HasLeft(receiver))
            return "This player is not at the table";
        if (!_gifts.TryUse(sender))
            return "Too many gifts at once";

        bool costsGems = gift is Gift.Donkey or Gift.Bucket;
        var price = costsGems ? Reward.Diamonds(Tables.GiftGems) : Reward.Coins(Tables.GiftCoins);
        if (_server.Wallets.Book(account, Reasons.Gift, take: [price]) != Booking.Done)
            return costsGems ? "Not enough gems" : "Not enough coins";

        Throw(board, sender, receiver, gift);
        _server.Tell(Thrown, listener => listener(board, sender, receiver, gift));
        return null;
    }
}
