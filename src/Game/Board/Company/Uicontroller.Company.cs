using Avalonia;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Rules;

namespace Game;

// What chat, emojis and gifts have in common: their keys in the bar and on the seats, and one open panel at a time.
public sealed partial class Uicontroller
{
    /// <summary>Bubbles lie over the board. While a pawn is to be chosen, the pawns show through them.</summary>
    const double speechOpacityOverPawns = .55;

    readonly Trickle ownLines = Trickle.ofOwnWords();
    readonly Trickle ownEmojis = Trickle.ofOwnWords();
    Seatkeys[] otherscontrols = [];

    /// <summary>The face at this seat was tapped while the game runs.</summary>
    public event Action<int>? seatTapped;

    /// <summary>A line of another seat's chat has been shown.</summary>
    public event Action<int>? lineShown;

    /// <summary>What is left of the own clock; null while the player has nothing to do.</summary>
    public int? secondsToAct => board.offered is null ? null : (int)Math.Ceiling(board.timer.totaltime);

    /// <summary>By seat.</summary>
    public IReadOnlyList<Seatspeech> speech { get; private set; } = [];

    GameBar bar => board.table.bar;

    public void noteLineOf(int seat) => lineShown?.Invoke(seat);

    void setUpCompany()
    {
        chatPanel = new(this, bar.chatButton, () => Words.of("Chat"), buildChatPanel, takeTurn);
        sendEmojisPnael = new(this, bar.emojisButton, () => Words.of("Emojis"), buildEmojisPanel, takeTurn);
        sendGiftsPanel = new(this, bar.giftKey, () => Words.of("Gifts"), buildGiftsPanel, takeTurn);
        bar.chatButton.onTap(() => toggle(chatPanel.isOpen, onChatButtonPressed));
        bar.emojisButton.onTap(() => toggle(sendEmojisPnael.isOpen, openEmoijisPanel));
        bar.giftKey.onTap(() => toggle(sendGiftsPanel.isOpen, openGiftsForLastReceiver));
        view.AddHandler(InputElement.PointerPressedEvent, closePanelsByTap, RoutingStrategies.Tunnel);

        var seats = Enumerable.Range(0, Seats.Count).ToList();
        speech = [.. seats.Select(seat => new Seatspeech(this, board.table.seat(seat)))];
        view.chatpopupParient.Children.AddRange(speech);
        otherscontrols = [.. seats.Select(connectSeat)];
    }

    Seatkeys connectSeat(int seat)
    {
        var panel = board.table.seat(seat);
        var keys = new Seatkeys(panel, view.seatKeys);
        keys.mutechatButton.onTap(() => onMuteChatButton(seat));
        keys.giftButton.onTap(() => openSendGiftsPanel(seat));
        panel.faceKey.onTap(() => onFaceTapped(seat), clicks: false);
        panel.die.onTap(closeCompanyPanels, clicks: false);
        return keys;
    }

    void onFaceTapped(int seat)
    {
        if (!isWaitingRoom)
            seatTapped?.Invoke(seat);
    }

    void showCompany()
    {
        enableChatButtons();
        enableothersUsersControls();
        followOpenPanel();
        bool isPanelOpen = chatPanel.isOpen || sendEmojisPnael.isOpen || sendGiftsPanel.isOpen;
        for (int seat = 0; seat < speech.Count; seat++)
        {
            speech[seat].Opacity = board.offered == Due.Move ? speechOpacityOverPawns : 1;

            // Of the lower bubbles only the tails would look out from under a panel.
            speech[seat].IsVisible = !isPanelOpen || board.table.seat(seat).isAbove;
        }
    }

    void enableChatButtons()
    {
        bar.chatButton.IsEnabled = !isWaitingRoom;
        bar.emojisButton.IsEnabled = !isWaitingRoom;
        bar.giftKey.IsEnabled = !isWaitingRoom;
    }

    void enableothersUsersControls()
    {
        for (int seat = 0; seat < otherscontrols.Length; seat++)
            otherscontrols[seat].show(isOtherPlayer(seat), takesGifts(seat), state.mutechat.Contains(seat));
    }

    void followOpenPanel()
    {
        int? secondsLeft = secondsToAct;
        chatPanel.showTurn(secondsLeft);
        sendEmojisPnael.showTurn(secondsLeft);
        sendGiftsPanel.showTurn(secondsLeft);
        if (chatPanel.isOpen)
            showChatPanel();
        if (sendEmojisPnael.isOpen)
            showEmojisPanel();
        if (sendGiftsPanel.isOpen)
            showGiftsPanel();
    }

    bool isOtherPlayer(int seat) =>
        !isWaitingRoom && seat != ownSeat && state.board.playerAt(seat) is not null && !board.userleftlist.Contains(seat);

    void toggle(bool isOpen, Action open)
    {
        if (isOpen)
            closeCompanyPanels();
        else
            open();
    }

    /// <summary>A line that was begun stays in its field.</summary>
    void closeCompanyPanels()
    {
        onCloseChatButtonPressed();
        closeEmoijisPanel();
        closeSendGiftsPanel();
    }

    void closePanelsByTap(object? sender, PointerPressedEventArgs tap)
    {
        if (!bar.IsVisualAncestorOf(tap.Source as Visual))
            closeCompanyPanels();
    }

    void takeTurn()
    {
        closeCompanyPanels();
        if (board.table.seat(ownSeat).die is { canRoll: true } die)
            die.press();
    }
}
