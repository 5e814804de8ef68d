namespace Game;

/// <summary>The key that lets the server choose a club, and the four interests round it.</summary>
public sealed class Randomclubentry : Clubpart<Randomclubentry>
{
    static ExploreView view => Exploresection.instance.view;

    protected override void Created()
    {
        view.randomKey.onTap(Clubentry.instance.visitAny);
        view.newHereKey.onTap(() => pointToRandomJoin("newhere_club"));
        view.smallTalkKey.onTap(() => pointToRandomJoin("smalltalk_club"));
        view.findFriendsKey.onTap(() => putOff("findfriend_club"));
        view.musicKey.onTap(() => putOff("enjoymusic_club"));
    }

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
