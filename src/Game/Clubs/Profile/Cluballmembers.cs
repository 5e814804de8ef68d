/*
 * Fills the members' tab twice: at once from the room's record, and again when the
 * "getClubMembers" request ends. The listener for "clubMembers" writes the answer into the record,
 * and show only reads it from there, so a request that ends in vain just draws the known members
 * again.
 */
namespace Game;

/// <summary>The second tab of the club's profile. The members that came with the room stand there until the fresh list has come.</summary>
public sealed class Cluballmembers : Clubpart<Cluballmembers>
{
    Clubrequest? request;

    public void openllClubMemebersList(ClubprofileView view)
    {
        if (room is null)
            return;

        view.members.Clear();
        show(view);
        line.withdraw(request);
        request = line.fireEvent(new Clubrequest("getClubMembers", Visitclub.of(room._id), "clubMembers") { onEnd = _ => show(view) });
    }

    public void closeAllMembersList() => line.withdraw(request);

    protected override void Created() => line.listen(this, [("clubMembers", onClubMembers)]);

    static void onClubMembers(Payload answer)
    {
        // listOf turns a missing list into an empty one, so without this check such an answer
        // would wipe the members.
        if (room is null || !answer["members"].IsList)
            return;

        room.members = Clubvisitors.listOf(answer["members"]);
        room.maxUsersAllowed = answer["maxUsersAllowed"].Int ?? room.maxUsersAllowed;
        Clubchatmanager.instance.changed.Raise();
    }

    static void show(ClubprofileView view)
    {
        if (room is null)
            return;
        view.maxUsersAllowedText.Text = $"{room.members.Count}/{room.maxUsersAllowed}";
        view.members.Show(room.members.Index(), member => new ClubpersonKey(member.Item, member.Index + 1));
    }
}
