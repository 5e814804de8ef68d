using Rules;

namespace Game;

// The others' lines, emojis and gifts. The own ones never come back: they were shown when they were sent.
public sealed partial class EventListner
{
    /// <summary>By seat: a server should hold nobody's hail of gifts against the others' windows.</summary>
    readonly Trickle[] company = [.. Enumerable.Range(0, Seats.Count).Select(_ => new Trickle(most: 10, seconds: 2))];

    void onMessageSent(Payload news)
    {
        if (!Settings.chatIsOn || news["message"].OnlyText is not { } line || string.IsNullOrWhiteSpace(line))
            return;
        if (companionIn(news) is not { } seat || state.mutechat.Contains(seat))
            return;
        line = Chatlines.limited(line);
        Uicontroller.uicontroller?.displayMessageOverHead(line, seat);
        Uicontroller.uicontroller?.addMessageData(seat, line);
        Uicontroller.uicontroller?.noteLineOf(seat);
    }

    void onEmojiSent(Payload news)
    {
        if (companionIn(news) is not { } seat)
            return;
        if (news.NeedInt("emojiIndex") is var index and >= 0 && index < Emojikind.all.Count)
            Uicontroller.uicontroller?.showEmoji(seat, index);
    }

    void onGiftSent(Payload news)
    {
        if (companionIn(news) is not { } sender || takenSeat(news, "receiverLocationId") is not { } receiver)
            return;
        if (news.NeedInt("giftIndex") is var index and >= 0 && index < Giftkind.all.Count)
            Uicontroller.uicontroller?.instantiateAndsendGift(sender, receiver, index);
    }

    /// <summary>In every scene, and also while a board state is awaited: none carries the wallet, so the price would stay lost.</summary>
    void onSendGiftError(Payload refusal) => Run(async () =>
    {
        // A result that still waits to be replayed would add its prize to a wallet that holds it already.
        await Until(() => Listnerqueue.listnerqueue is not { holdsResult: true });
        purse.takeFromServer(refusal);
    });

    static void tellGiftRefusal(Payload refusal) => Uicontroller.cannotdisableAutoPanel(
        refusal["message"].OnlyText is { Length: > 0 } reason
            ? Words.of("Your gift was not delivered: {0}", Words.of(reason))
            : Words.of("Your gift was not delivered"));

    int? companionIn(Payload news) => takenSeat(news, "senderLocationId") is { } seat && company[seat].letsThrough() ? seat : null;

    static int? takenSeat(Payload news, string key) => news[key].asSeat is { } seat ? state.board.playerAt(seat)?.locationId : null;
}
