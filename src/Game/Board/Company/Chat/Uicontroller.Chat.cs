/*
 * Shows chat lines as bubbles at the seats and keeps them in state.userMessages, from which the
 * chat panel is drawn. Typed lines come through sendTyped and ready-made ones through
 * onPredefinedMessagesSend; both end in sendLine, which records and shows the line before it sends
 * it. If the sending is lost, doubt marks that same entry and redraws an open panel. The listener
 * drops lines of muted seats before it calls in here.
 */
namespace Game;

// Typed and quick lines, as bubbles at the seats and as history.
public sealed partial class Uicontroller
{
    const int mostLines = 200;

    Tablepanel<ChatView> chatPanel = null!;

    public void displayMessageOverHead(string text, int seat)
    {
        speech[seat].showLine(text);
        Sounds.sounds.playMessageSound();
        Sounds.sounds.playButtonClickSound();
    }

    public void addMessageData(int seat, string text)
    {
        // Room is made before the new line goes in: with 200 lines held, 200 + 1 - 200 = 1 old
        // line goes; with 150 the sum is negative and becomes 0.
        int surplus = Math.Max(0, state.userMessages.Count + 1 - mostLines);
        state.userMessages.RemoveRange(0, surplus);
        state.userMessages.Add(new(seat, text));
        if (!chatPanel.isOpen)
            return;

        // The open view gains the same line and loses the same number from its top, so it stays in
        // step with the list. A closed panel needs neither, as opening it rebuilds the history.
        chatPanel.view.chatScrollview.Append([state.userMessages[^1]], displayChatOnPanel);
        chatPanel.view.chatScrollview.RemoveFirst(surplus);
    }

    protected override void Paused() => onCloseChatButtonPressed();

    static ChatlineView displayChatOnPanel(Messages entry) => new(entry, state.board.playerAt(entry.locationid), entry.locationid == ownSeat);

    static void onMuteChatButton(int seat)
    {
        // Remove tells whether the seat was muted, so one call both lifts the mute and decides
        // what follows.
        bool wasMuted = state.mutechat.Remove(seat);
        if (!wasMuted)
            state.mutechat.Add(seat);
        connection.CallFireBase(wasMuted ? "opponent_chat_unmuted" : "opponent_chat_muted");
    }

    ChatView buildChatPanel()
    {
        var chat = new ChatView();
        chat.sendButton.onTap(onSendPressed, clicks: false);
        chat.messageField.Submitted += (_, _) => Log.Guard(onEnterPressed);
        return chat;
    }

    void onChatButtonPressed()
    {
        closeCompanyPanels();
        chatPanel.open();
        chatPanel.view.chatScrollview.Clear();
        chatPanel.view.chatScrollview.Show(state.userMessages, displayChatOnPanel);

        // A field can't take the keyboard before it is laid out.
        Client.window.UpdateLayout();
        chatPanel.view.chatScrollview.ScrollToEnd();
        chatPanel.view.messageField.Focus();
        connection.CallFireBase("chat_button_pressed");
    }

    void showChatPanel()
    {
        chatPanel.view.chatIsOffText.IsVisible = !Settings.chatIsOn;
        chatPanel.view.sendButton.IsEnabled = !ownLines.isUsedUp;
    }

    void onCloseChatButtonPressed() => chatPanel.close();

    void onEnterPressed()
    {
        // Enter leaves the panel open for the next line, while the send button closes it. Once
        // typedMessageFirebase is set, further lines are not reported.
        if (!sendTyped() || state.typedMessageFirebase)
            return;
        state.typedMessageFirebase = true;
        connection.CallFireBase("typed_message_sent");
    }

    void onSendPressed()
    {
        if (sendTyped())
            onCloseChatButtonPressed();
    }

    /// <returns>Whether a line went out.</returns>
    bool sendTyped()
    {
        var field = chatPanel.view.messageField;
        if (!chatPanel.isOpen)
            return false;

        // The player types on, and Space must not roll the die.
        field.Focus();
        if (field.Text?.Trim() is not { Length: > 0 } text || ownLines.isUsedUp)
            return false;
        // Emptied before the filter is asked, so a refused line is gone from the field; one held
        // back by ownLines stays there.
        field.Text = "";
        // True from either call refuses the line.
        if (Profanityfilter.intance.isThisStringClean(text) || Profanityfilter.intance.isThisStringCleanFromSexEtc(text))
        {
            Run(() => field.Shake());
            return false;
        }

        sendLine(text);
        return true;
    }

    void onPredefinedMessagesSend(int index)
    {
        if (!sendEmojisPnael.isOpen || ownLines.isUsedUp)
            return;
        closeEmoijisPanel();
        sendLine(Chatlines.predefinedMessages[index]);
        connection.CallFireBase($"predefined_message_sent_message_index_{index}");
    }

    void sendLine(string text)
    {
        // The result can be dropped because both callers have already checked isUsedUp.
        ownLines.letsThrough();
        addMessageData(ownSeat, text);
        displayMessageOverHead(text, ownSeat);
        // Taken right after the line was added, so the callback keeps hold of this entry when
        // newer ones follow.
        var line = state.userMessages[^1];
        state.send("sendMessage", Json.write(new Chat(text), Records.Default.Chat)).onLost = () => doubt(line);
    }

    void doubt(Messages line)
    {
        line.isDoubtful = true;
        if (chatPanel.isOpen)
            chatPanel.view.chatScrollview.Show(state.userMessages, displayChatOnPanel);
        Chatlines.tellOfDoubt(line.message);
    }
}
