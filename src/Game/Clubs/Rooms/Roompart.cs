namespace Game;

/// <summary>A component of the clubs scene that has its place in the room's view.</summary>
public abstract class Roompart<TSelf> : Clubpart<TSelf> where TSelf : Roompart<TSelf>
{
    protected static Clubchatmanager host => Clubchatmanager.instance;

    protected static ClubroomView view => host.view;

    protected static string ownId => connection.getuserId();

    protected static Person me => Person.own();

    /// <summary>None for somebody who is not in the room. Only the list of members says who is a VIP.</summary>
    protected static Person? visitorWith(string id)
    {
        if (room?.visiters.Find(visitor => visitor.userId == id) is not { } found)
            return null;
        bool isVip = found.isVip || room.members.Exists(member => member.userId == id && member.isVip);
        return id == ownId ? me : new(id, found.name, found.image, isVip);
    }
}
