namespace Game;

/// <summary>The one way into a room, and back into it after a lost connection. The room itself opens on "clubVisiter".</summary>
public sealed class Clubentry : Clubpart<Clubentry>
{
    Clubrequest? request;
    Clubrequest? leaving;

    /// <summary>None once another entry was asked for.</summary>
    string? leftClub;

    public bool isEntering => request is { isOpen: true };

    public void visit(string clubId) => ask("visitClub", Visitclub.of(clubId));

    public void visitAny() => ask("joinRandomClub", Visitclub.of(""));

    /// <summary>Asks again for the room that the player is in, if any.</summary>
    public void resume()
    {
        if (room is not null)
            ask("visitClub", Visitclub.of(room._id), Urgency.first);
    }

    /// <summary>The player has gone from this room, whatever still comes from it.</summary>
    public bool hasLeft(string clubId) => clubId == leftClub;

    /// <summary>The server still has the player in a room. If they have left it, that news was lost with the line.</summary>
    public void returnTo(string? clubId)
    {
        if (string.IsNullOrEmpty(clubId))
            return;

        if (hasLeft(clubId))
        {
            tellOfLeaving(clubId);
            return;
        }

        if (room?._id == clubId)
            line.withdraw(request);
        ask("visitClub", Json.write(new Resumeclubs(clubId), Clubrecords.Default.Resumeclubs), Urgency.first);
    }

    /// <summary>The room has closed: the server is told, and the list that the player came from is asked for anew.</summary>
    public void leave(Clubsdata left)
    {
        line.withdraw(request);
        leftClub = left._id;
        tellOfLeaving(left._id);
        data.notePeopleIn(left._id, left.visiters.Count(visitor => visitor.userId != connection.getuserId()));
        Clubnavigationbar.instance.refreshAfterRoom();
    }

    void tellOfLeaving(string clubId)
    {
        line.withdraw(leaving);
        leaving = line.fireEvent("leaveClub", Visitclub.of(clubId));
    }

    void ask(string eventName, string json, Urgency urgency = Urgency.usual)
    {
        if (isEntering)
            return;

        leftClub = null;
        request = line.fireEvent(new Clubrequest(eventName, json, "clubVisiter", "joinRandomClubError")
        {
            covers = true,
            urgency = urgency,
            onEnd = onEnd,
        });
    }

    static void onEnd(Clubrequest ended)
    {
        if (ended.wasBlocked)
            tell("This club is closed.", "door");
        if (ended.answer != "clubVisiter" && room is not null)
            Clubchatmanager.instance.onClubChatExist();
    }
}
