using Avalonia.Controls;

namespace Game;

/// <summary>What the game itself has written to the player, the newest first.</summary>
public sealed class Conversationui(ChatThreadRowModel room) : Conversation(room)
{
    readonly SystemtalkView view = new();

    protected override Control build()
    {
        view.deleteButton.onTap(showDeleteMessagesPanel);
        return view;
    }

    protected override void showMessages(List<Chatmessage> messages) =>
        view.letters.Show(Enumerable.Reverse(messages), message => new SystemletterView(message));
}
