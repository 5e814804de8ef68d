namespace Game;

/// <summary>The player types a line and sees it in a bubble. Nothing is sent.</summary>
public sealed class Tutorialchatmanager : Component
{
    const double typingSeconds = 3;
    const double readingSeconds = 3;

    /// <summary>From the bubble's near edge to the own face.</summary>
    const double tailFromEdge = 35;

    readonly GamePlayTutorial tutorial;
    readonly PanelAnimManager<ChatlessonView> chatCanvus;
    bool isTyping;

    public Tutorialchatmanager(GamePlayTutorial tutorial)
    {
        this.tutorial = tutorial;
        chatCanvus = new(this, Level.OnPage, build);
    }

    Key chatbutton => tutorial.table.bar.chatKey;

    public void startchattutorial()
    {
        tutorial.begin(Lesson.chat);
        (chatbutton.IsEnabled, tutorial.hint) = (true, chatbutton);
    }

    protected override void Created()
    {
        var bubble = tutorial.view.Messagebox;
        bubble.SizeChanged += (_, change) => bubble.TailAt = tailFromEdge / Math.Max(1, change.NewSize.Width);
        chatbutton.onTap(onChatbuttonClick);
    }

    ChatlessonView build()
    {
        var view = new ChatlessonView();
        view.chatInputfield.GotFocus += (_, _) => OnInputFiedClick();
        view.chatInputfield.TextChanging += (_, _) => OnInputFiedClick();
        view.chatInputfield.Submitted += (_, _) => Log.Guard(sendbutton);
        view.sendButton.onTap(sendbutton);
        return view;
    }

    void onChatbuttonClick()
    {
        (chatbutton.IsEnabled, tutorial.hint) = (false, chatCanvus.view.chatInputfield);
        chatCanvus.open();
        tutorial.instruct("Enter text in input field to send opponent");
    }

    void OnInputFiedClick()
    {
        if (isTyping)
            return;
        (isTyping, tutorial.hint) = (true, null);
        After(typingSeconds, endtyping);
    }

    void endtyping()
    {
        var send = chatCanvus.view.sendButton;
        (send.IsEnabled, tutorial.hint) = (true, send);
        tutorial.instruct("Now Press the send button");
    }

    void sendbutton()
    {
        var chat = chatCanvus.view;
        if (!chat.sendButton.IsEnabled)
            return;
        (chat.sendButton.IsEnabled, tutorial.hint) = (false, null);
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
