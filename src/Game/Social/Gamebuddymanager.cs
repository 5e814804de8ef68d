/*
 * Asks whether a game buddy shall go, and on a yes tells the server and updates the local list.
 * OnBuddyRemove notes the id and opens the question; the confirmation reads that id back. The
 * removal shows locally at once, without waiting for an answer.
 */
namespace Game;

/// <summary>Takes a game buddy off the list, after asking.</summary>
public sealed class Gamebuddymanager : Component
{
    public static Gamebuddymanager? gamebuddymanager { get; private set; }

    readonly PanelAnimManager<Question> removeGameBuddyPanel;
    /// <summary>
    /// Set at each OnBuddyRemove, before the question opens, and read only by the confirmation.
    /// </summary>
    string removingBuddyServerSpecificId = "";

    public Gamebuddymanager() => removeGameBuddyPanel = new(this, Level.Question, build) { onDismiss = onHideRemoveGameBuddy };

    public void OnBuddyRemove(Friends buddy)
    {
        removingBuddyServerSpecificId = buddy.serverId;
        removeGameBuddyPanel.view.say("Are you sure you want to remove {0} from your GameBuddy?", buddy.name);
        removeGameBuddyPanel.open();
    }

    protected override void Created() => gamebuddymanager = this;

    protected override void Destroyed() => gamebuddymanager = null;

    Question build()
    {
        var question = new Question { Picture = Art.Picture("wave"), YesTone = Tone.Rose };
        question.sayNo("No", onHideRemoveGameBuddy);
        question.sayYes("Yes", onHonRemoveGameBuddyConfirmation);
        return question;
    }

    void onHideRemoveGameBuddy() => removeGameBuddyPanel.close();

    /// <summary>With one who is a friend as well, the talk goes on.</summary>
    void onHonRemoveGameBuddyConfirmation()
    {
        string id = removingBuddyServerSpecificId;
        onHideRemoveGameBuddy();
        state.claim("removeGameBuddy", Json.write(new RemoveGameBudyy(id), Socialrecords.Default.RemoveGameBudyy));
        state.forgetBuddy(id);
        // The buddy has to be forgotten before this test. friendOf searches the buddies too, so it
        // would otherwise still find the id and the conversation would never be dropped.
        if (state.friendOf(id) is null)
            Chatthreadsmanager.instance.forgetPartner(id);
    }

    internal sealed record RemoveGameBudyy(string friendId);
}
