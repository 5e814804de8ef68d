/*
 * Wires the waiting room's controls to this class and carries phrases both ways. Messages from the
 * server enter at onMessage and own taps at onSendMessage; both end in enableMessage, which opens
 * the bubble at the speaker's place and keeps its timer in bubbleTimers under the player's id.
 * Each board that takeBoard accepts is drawn by setDataOnWaitingPlayerPanel.
 */
namespace Game;

// What the waiting room shows, and what can be done in it: removing a guest and saying a phrase.
public sealed partial class Vipboarduser
{
    const double bubbleSeconds = 1.5;

    readonly Dictionary<string, Routine> bubbleTimers = [];
    readonly Trickle ownPhrases = Trickle.ofOwnWords();

    static VipwaitingView view => panel.view.viproomWaitingStatepanel;

    public void connect(VipwaitingView made)
    {
        made.startButton.onTap(startGame);
        made.copyButton.copies(() => instanceofvipboard?.code ?? 0);
        foreach (var (key, phrase) in made.messages)
            key.onTap(() => onSendMessage(phrase));
        foreach (var place in made.playersParents)
        {
            place.removeButton.onTap(() => onRemoveClick(place));
            place.chatButton.onTap(() => made.onChatButtonClick(place));
            place.seat.freeSeatButton.onTap(onJoinSpaceClick);
        }
    }

    public void onMessage(int senderSeat, string message)
    {
        // If the seat leads to no player, the last listed player other than the own one counts as
        // the speaker; with nobody else listed, the message is dropped without a sound.
        var sender = stay?.playerAt(senderSeat) ?? instanceofvipboard?.playerslist.LastOrDefault(player => !player.isOwn);
        if (sender is null)
            return;
        enableMessage(sender._id, Chatlines.limited(message));
        Sounds.sounds.playMessageSound();
    }

    /// <summary>
    /// Only the host is told anything; for a guest the tap does nothing.
    /// </summary>
    static void onJoinSpaceClick()
    {
        if (rooms.isCreatedVipPrivateBoard)
            Viproomsuimanager.say("Already Joined this board!");
    }

    void setDataOnWaitingPlayerPanel(MyListItemModelViprooms board)
    {
        view.show(board, rooms.isCreatedVipPrivateBoard);
        // The countdown lives in the stay, not in the board, and updateCountdown redraws it only
        // when the second changes, so a newly drawn room needs it set here.
        view.showCountdown(stay?.countdown?.WholeSecondsLeft);
    }

    void onRemoveClick(VipplaceView place)
    {
        // Hidden at once so that a second tap can't repeat the request; the next show brings the
        // key back if the guest still sits there.
        place.removeButton.IsVisible = false;
        if (place.seat.player is { } guest)
            onRemovePlayer(guest._id);
    }

    /// <summary>The seat is emptied when the server says so.</summary>
    void onRemovePlayer(string boardMemberId)
    {
        // With 1.9 seconds left nothing is sent; at exactly 2 the request still goes out.
        if (gameStartTimer < lastSecondsToRemove)
            return;
        string request = Json.write(new Removevipplayerfromroom(boardMemberId), Lobbyrecords.Default.Removevipplayerfromroom);
        state.send("ejectVipBoardMember", request);
    }

    /// <summary>A phrase that can't be said now is not said later.</summary>
    void onSendMessage(string phrase)
    {
        if (!ownPhrases.letsThrough())
            return;
        if (connection.isAuthenticated)
            state.send("sendMessage", Json.write(new Chat(phrase), Records.Default.Chat)).onLost = () => Chatlines.tellOfDoubt(phrase);
        view.onCloseChatButtonClick();
        enableMessage(connection.getuserId(), phrase);
    }

    /// <summary>A new phrase gets its full time.</summary>
    void enableMessage(string playerId, string text)
    {
        // Without this, a phrase said one second after another would vanish half a second later,
        // when the older timer fires.
        bubbleTimers.GetValueOrDefault(playerId)?.Stop();
        var place = view.playersParents.FirstOrDefault(place => place.seat.player?._id == playerId);
        place?.showBubble(text);
        bubbleTimers[playerId] = After(bubbleSeconds, () => place?.disableMessageBubble(playerId));
    }
}
