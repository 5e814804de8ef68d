/*
 * Runs the chat lesson, from the chat button to the closing panel. startchattutorial enables the
 * button, which opens the panel; the first focus or change in the field starts a timer that
 * enables sending. sendbutton then closes the panel, copies the text into the bubble and, three
 * seconds later, shows the closing panel. The hint follows each step and is null during the waits.
 */
namespace Game;

/// <summary>The player types a line and sees it in a bubble. Nothing is sent.</summary>
public sealed class Tutorialchatmanager : Component
{
    const double typingSeconds = 3;
    const double readingSeconds = 3;

    /// <summary>From the bubble's near edge to the own face.</summary>
    const double tailFromEdge = 35;

    readonly GamePlayTutorial tutorial;
    readonly ChatlessonView chat = new();
    readonly PanelAnimManager<Boardveil> chatCanvus;
    bool isTyping;

    public Tutorialchatmanager(GamePlayTutorial tutorial)
    {
        this.tutorial = tutorial;
        chatCanvus = new(this, Level.OnPage, () => TablecardView.forLesson(() => Words.of("Chat"), chat));
    }

    Key chatbutton => tutorial.table.bar.chatButton;

    public void startchattutorial()
    {
        tutorial.begin(Lesson.chat);
        chatbutton.IsEnabled = true;
        tutorial.hint = chatbutton;
    }

    protected override void Created()
    {
        var bubble = tutorial.view.Messagebox;
        // TailAt is a share of the width: a bubble 280 wide gets 35 / 280 = .125. Max avoids
        // dividing by a zero width.
        bubble.SizeChanged += (_, change) => bubble.TailAt = tailFromEdge / Math.Max(1, change.NewSize.Width);
        chatbutton.onTap(onChatbuttonClick);
        chat.chatInputfield.GotFocus += (_, _) => OnInputFiedClick();
        chat.chatInputfield.TextChanging += (_, _) => OnInputFiedClick();
        chat.chatInputfield.Submitted += (_, _) => Log.Guard(sendbutton);
        chat.sendButton.onTap(sendbutton);
    }

    void onChatbuttonClick()
    {
        chatbutton.IsEnabled = false;
        tutorial.hint = chat.chatInputfield;
        chatCanvus.open();
        tutorial.instruct("Enter text in input field to send opponent");
    }

    void OnInputFiedClick()
    {
        // Focus and changes of text both come here, but isTyping is never cleared, so one timer
        // runs in all.
        if (isTyping)
            return;
        isTyping = true;
        tutorial.hint = null;
        After(typingSeconds, endtyping);
    }

    void endtyping()
    {
        chat.sendButton.IsEnabled = true;
        tutorial.hint = chat.sendButton;
        tutorial.instruct("Now Press the send button");
    }

    void sendbutton()
    {
        // Enter in the field gets here without the button, so its state is checked again: once
        // sent, a second Enter does nothing.
        if (!chat.sendButton.IsEnabled)
            return;
        chat.sendButton.IsEnabled = false;
        tutorial.hint = null;
        tutorial.instruct("Finally message delivered to the opponent");
        chatCanvus.close();
        tutorial.view.message.Text = chat.chatInputfield.Text;
        tutorial.view.message.FlowDirection = Client.window.layers.FlowDirection;
        tutorial.view.Messagebox.IsVisible = true;
        Sounds.sounds.playMessageSound();
        After(readingSeconds, TutorialOverScreen);
    }

    void TutorialOverScreen() => tutorial.showClosingPanel();
}
