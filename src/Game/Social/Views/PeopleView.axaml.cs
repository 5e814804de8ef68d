/*
 * Shows either friends or game buddies, depending on which of the two fill methods is called. Both
 * pass their people through show, which sorts them, rebuilds the cards if needed and sets the busy
 * and empty states. They then set the words and keys that differ between the lists.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The friends or the game buddies as a house of windows, the lit ones first.</summary>
public sealed partial class PeopleView : UserControl
{
    /// <summary>
    /// The sorted list behind the present cards; null when nothing has been shown since clear().
    /// </summary>
    List<Friends>? shown;

    public PeopleView()
    {
        InitializeComponent();
        earnKey.onTap(() => Refferalui.refferalui?.openRefferalPanel());
        finderKey.onTap(() => Friendfinder.instance?.getFiends());
        playKey.onTap(() => Main.main_?.selectTab(Tab.home));
        signInKey.onTap(() => Facebookmanager.facebookmanager?.openBenefitsPanel());
    }

    public void clear()
    {
        shown = null;
        rows.Clear();
    }

    public void papulateDataInFriendsPanel()
    {
        bool isGuest = state.socialAccount is null;
        show(state.facebookfriends.Values, areBuddies: false);
        headline.say(Lettering.TextProperty, () => Words.of("No friends here yet"));
        advice.say(isGuest ? "Sign in with Facebook to see which of your friends play." : "Invite your friends, and meet them here.");
        signInKey.IsVisible = isGuest;
        playKey.IsVisible = false;
    }

    public void papulateDataInGameBuddiesPanel()
    {
        show(state.gamebuddys.Values, areBuddies: true);
        headline.say(Lettering.TextProperty, () => Words.of("No game buddies yet"));
        advice.say("Tap a player's picture at the board to become game buddies.");
        signInKey.IsVisible = false;
        playKey.IsVisible = true;
    }

    /// <summary>Each one who is here changes places with the first who is not, and all others stay where they are.</summary>
    static List<Friends> SortOnlineFriends(IEnumerable<Friends> people)
    {
        // Places before lit hold those who are here, and places from lit up to place hold those
        // who are away. With A away, B here, C away and D here, B changes with A and then D with
        // A, which gives B, D, C, A.
        List<Friends> sorted = [.. people];
        int lit = 0;
        for (int place = 0; place < sorted.Count; place++)
        {
            if (sorted[place].presence != Presence.Away)
            {
                (sorted[lit], sorted[place]) = (sorted[place], sorted[lit]);
                lit++;
            }
        }

        return sorted;
    }

    /// <summary>
    /// An empty list counts, but null does not. It reads rows.IsBusy, so show must set that first.
    /// </summary>
    void checkForNoFriendsImage() => nobody.IsVisible = shown is [] && !rows.IsBusy;

    void show(IEnumerable<Friends> people, bool areBuddies)
    {
        var sorted = SortOnlineFriends(people);
        // An equal list keeps its cards, along with the areBuddies they were made with. After
        // clear() the cards are built in any case.
        if (shown is null || !sorted.SequenceEqual(shown))
            rows.Show(sorted, one => new FriendCard(one, areBuddies));
        shown = sorted;
        finderKey.IsVisible = !areBuddies && sorted.Count > 0;
        // A repeated fetch doesn't mark the rows as busy once the friends are known.
        rows.IsBusy = state is { fetchingFriends: true, friendsAreKnown: false };
        checkForNoFriendsImage();
        totalfriendsandBuddiesOnlineCounter.IsVisible = state.socialAccount is not null;
        totalfriendsandBuddiesOnlineCounter.say("{0} online", state.calculatetotalFriendsAndBuddiesOnline());
    }
}
