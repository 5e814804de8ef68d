/*
 * Gives the five keys of the explore tab their actions; it has no view of its own. One key lets
 * Clubentry pick a club. The other four count the tap and show a message: two of them lead the eye
 * to the random key, and two put the player off.
 */
namespace Game;

/// <summary>The key that lets the server choose a club, and the four interests round it.</summary>
public sealed class Randomclubentry : Clubpart<Randomclubentry>
{
    /// <summary>
    /// Reached through Exploresection's instance, so the keys wired here are those that the player
    /// sees.
    /// </summary>
    static ExploreView view => Exploresection.instance.view;

    protected override void Created()
    {
        view.randomKey.onTap(onJoinRandomClub);
        view.newHereKey.onTap(onNewHereClick);
        view.smallTalkKey.onTap(onSmallTalkClick);
        view.findFriendsKey.onTap(findFriends);
        view.musicKey.onTap(enjoyMusic);
    }

    static void onJoinRandomClub() => Clubentry.instance.visitAny();

    static void onNewHereClick() => pointToRandomJoin("newhere_club");

    static void onSmallTalkClick() => pointToRandomJoin("smalltalk_club");

    static void findFriends() => putOff("findfriend_club");

    static void enjoyMusic() => putOff("enjoymusic_club");

    static void pointToRandomJoin(string analyticsEvent)
    {
        connection.CallFireBase(analyticsEvent);
        tell("Tap Random join to meet new people.", "wave");
        view.randomKey.Swell();
    }

    static void putOff(string analyticsEvent)
    {
        connection.CallFireBase(analyticsEvent);
        tell("Comming soon!", "sparkles");
    }
}
