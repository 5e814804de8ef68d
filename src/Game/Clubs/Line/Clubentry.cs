namespace Game;

/// <summary>The one way into a room, and back into it after a lost connection. The room itself opens on "clubVisiter".</summary>
public sealed class Clubentry : Clubpart<Clubentry>
{
    /// <summary>Left, or asked for in vain. What still comes from them is too late, until the player asks for them again.</summary>
    readonly HashSet<string> leftClubs = [];

    Clubrequest? request;
    Clubrequest? leaving;

    public bool isEntering => request is { isOpen: true };

    public void visit(string clubId) => ask("visitClub", clubId, Visitclub.of(clubId));

    public void visitAny() => ask("joinRandomClub", clubId: null, Visitclub.of(""));

    /// <summary>Asks again for the room that the player is in, if any.</summary>
    public void resume()
    {
        if (room is not null)
            ask("visitClub", room._id, Visitclub.of(room._id), Urgency.first);
    }

    /// <summary>Asks for the room again, and tells whether that part of it is another now. If nothing comes the player stays in it all the same.</summary>
    public async Task<bool> hasChanged(Func<Clubsdata, object> part)
    {
        var before = room;
        if (room is not null)
            ask("visitClub", room._id, Visitclub.of(room._id), Urgency.background);
        await Until(() => !isEntering);
        return before is not null && room?._id == before._id && !part(room).Equals(part(before));
    }

    /// <summary>The server has let the player in. No room opens once they have given it up: then it is told that they are not there.</summary>
    public bool mayOpen(string clubId, bool isAnswer)
    {
        if (!leftClubs.Contains(clubId) && (isAnswer || room is not null))
            return true;

        if (room is null && !isEntering)
            tellOfLeaving(clubId);
        return false;
    }

    /// <summary>The server still has the player in a room. If they have left it, that news was lost with the line.</summary>
    public void returnTo(string? clubId)
    {
        if (string.IsNullOrEmpty(clubId))
            return;

        if (leftClubs.Contains(clubId))
        {
            tellOfLeaving(clubId);
            return;
        }

        if (room?._id == clubId)
            line.withdraw(request);
        ask("visitClub", clubId, Json.write(new Resumeclubs(clubId), Clubrecords.Default.Resumeclubs), Urgency.first);
    }

    /// <summary>The room has closed: the server is told, and the list that the player came from is asked for anew.</summary>
    public void leave(Clubsdata left)
    {
        line.withdraw(request);
        leftClubs.Add(left._id);
        tellOfLeaving(left._id);
        data.notePeopleIn(left._id, left.visiters.Count(visitor => visitor.userId != connection.getuserId()));
        Clubnavigationbar.instance.refreshAfterRoom();
    }

    void tellOfLeaving(string clubId)
    {
        line.withdraw(leaving);
        leaving = line.fireEvent("leaveClub", Visitclub.of(clubId));
    }

    /// <param name="clubId">None for any.</param>
    void ask(string eventName, string? clubId, string json, Urgency urgency = Urgency.usual)
    {
        if (request is { isOpen: true, urgency: not Urgency.background })
            return;

        line.withdraw(request);
        if (clubId is null)
            leftClubs.Clear();
        else
            leftClubs.Remove(clubId);
        request = line.fireEvent(new Clubrequest(eventName, json, "clubVisiter", "joinRandomClubError")
        {
            covers = urgency != Urgency.background,
            isHeardLate = true,
            urgency = urgency,
            isAnsweredBy = answer => !leftClubs.Contains(answer["club"]["_id"].Text ?? ""),
            onEnd = ended => onEnd(ended, clubId),
        });
    }

    /// <summary>The server may have let the player in, and only its answer was lost. Which room it chose by itself, only that tells.</summary>
    void giveUp(string? clubId)
    {
        if (clubId is null)
            return;
        leftClubs.Add(clubId);
        if (room is null)
            tellOfLeaving(clubId);
    }

    void onEnd(Clubrequest ended, string? clubId)
    {
        if (ended is { answer: null, urgency: Urgency.background })
            return;
        if (ended.answer is null)
            giveUp(clubId);
        if (ended.wasBlocked)
            tell("This club is closed.", "door");
        if (ended.answer != "clubVisiter" && room is not null)
            Clubchatmanager.instance.onClubChatExist();
    }
}
