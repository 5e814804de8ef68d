using Avalonia.Controls;

namespace Game;

/// <summary>One room, over the lobby: it shows what the store holds, follows it, and can be deleted. Its room never changes.</summary>
public abstract class Conversation : Component
{
    const double secondsToSlideOut = .3;
    const double secondsToReadRefusal = 2;

    readonly PanelAnimManager<Control> page;
    readonly PanelAnimManager<Question> deletemessagespanel;
    readonly Chatthreadsmanager openedIn = Chatthreadsmanager.instance;
    List<Chatmessage> shown = [];
    bool isStale;

    protected Conversation(ChatThreadRowModel room)
    {
        this.room = room;
        page = new(this, Level.Room, build) { onDismiss = onEscape };
        deletemessagespanel = new(this, Level.Question, buildDeleteQuestion) { onDismiss = hideDeleteMessagesPanel };
    }

    protected ChatThreadRowModel room { get; }

    /// <summary>The room has gone from the store, and the page is about to close.</summary>
    protected bool isGone { get; private set; }

    /// <summary>Ends when the page has left the screen.</summary>
    public async Task show()
    {
        var reading = openedIn.markingAllMessagesAsRead(room);
        page.open();
        showStored();
        onShown();
        await Until(() => !page.isOpen);
        reading.RunNow();
        await Seconds(secondsToSlideOut);
    }

    protected abstract Control build();

    /// <param name="messages">The oldest first.</param>
    protected abstract void showMessages(List<Chatmessage> messages);

    protected virtual void onShown()
    {
    }

    protected virtual void onEscape() => closeConversationPanel();

    protected void showDeleteMessagesPanel() => deletemessagespanel.open();

    protected void closeConversationPanel()
    {
        hideDeleteMessagesPanel();
        page.close();
    }

    protected override void Created() => Chatthreadsmanager.changed.Listen(this, () => isStale = true);

    protected override void Update(float seconds)
    {
        if (!openedIn.IsAlive)
            closeConversationPanel();
        else if (isStale && page.isOpen && !isGone)
            showStored();
    }

    void showStored()
    {
        isStale = false;
        isGone = Database.instance.getRoom(room.serverRoomId) is null;
        if (isGone)
        {
            goBackRoomNotFund();
            return;
        }

        var messages = Database.instance.readMessageFromLocalDataBaseAgainstThread(room.serverRoomId);
        if (!messages.SequenceEqual(shown))
            showMessages(messages);
        shown = messages;
    }

    void goBackRoomNotFund() => After(secondsToReadRefusal, closeConversationPanel);

    Question buildDeleteQuestion()
    {
        var question = new Question { Picture = Art.Picture("trash"), YesTone = Tone.Rose };
        question.say("Delete all messages of this conversation?");
        question.sayNo("No", hideDeleteMessagesPanel);
        question.sayYes("Yes", onConfirmDeleteMessage);
        return question;
    }

    void hideDeleteMessagesPanel() => deletemessagespanel.close();

    void onConfirmDeleteMessage()
    {
        openedIn.deleteConversation(room);
        closeConversationPanel();
    }
}
