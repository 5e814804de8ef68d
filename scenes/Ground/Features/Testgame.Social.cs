using Server;

namespace Scenes;

// The people whom the player knows.
public sealed partial class Testgame
{
    /// <summary>Off at first: residents who ask, come and go would disturb a test that counts events.</summary>
    public bool ResidentsSeekCompany
    {
        set => World.Server.Feature<ResidentHours>().KeepStill = !value;
    }

    /// <summary>They are the player's game buddies on the server from now on. The client learns of it with its next list.</summary>
    public Testgame Befriend(params IEnumerable<Account> others)
    {
        foreach (var other in others)
            World.Server.Feature<Buddies>().Join(Account, other);
        return this;
    }

    public Testgame BefriendResidents(int count) => Befriend(World.Server.Residents.All.Take(count));

    /// <summary>Another person, signed in, who is the player's game buddy.</summary>
    public ScriptedPlayer Buddy(string name)
    {
        var buddy = World.Join();
        buddy.Account.Name = name;
        Befriend(buddy.Account).Pass(.2);
        return buddy;
    }

    /// <summary>A friend or buddy writes to the player.</summary>
    public void Receive(Account writer, string text) => Write(writer, new Letter(text));

    public void Write(Account writer, Letter letter) => Act(() => World.Server.Feature<Conversations>().Write(writer, Account, letter));

    public void ReceiveFromSystem(params string[] lines) => Act(() => World.Server.Feature<SystemMessages>().Send(Account, lines));

    public void BeAskedBy(Account inviter) => Act(() => World.Server.Feature<BuddyRequests>().Ask(inviter, Account));

    /// <summary>From home, by the key on the buddy's card.</summary>
    public Testgame TalkTo(string name)
    {
        TapEach("Social", "Game buddies", Words.of("Write to {0}", name));
        return this;
    }

    public void SendMessage(string text)
    {
        Type("Message", text);
        Tap("Send");
    }

    /// <summary>As if it were given to the program.</summary>
    public Testgame OpenLink(string address)
    {
        Act(() => Signals.linkOpened.Raise(address));
        return this;
    }

    /// <summary>Another person opens a private board or a team, and this is its link.</summary>
    public string LinkToBoardOf(ScriptedPlayer host, int bet = 500, bool isTeam = false)
    {
        Act(() => host.Emit(isTeam ? "createTeam" : "createPrivateBoard", $$"""{"modeType":"arrow","betAmount":{{bet}}}"""));
        Pass(.2);
        return $"{World.Address}deepLinks/{(isTeam ? "team" : "game")}{World.Server.Boards.Of(host.Account)!.Code}";
    }

    /// <summary>Goes to the board at which a friend waits.</summary>
    /// <param name="link">Null: the friend invites the player.</param>
    public void JoinFriend(ScriptedPlayer host, string? link)
    {
        if (link is not null)
        {
            OpenLink(link);
            return;
        }

        OtherSays(host, "challengeFriend", $$"""{"inviteeId":"{{Account.Id}}"}""");
        TapWhenThere("Accept");
    }

    /// <summary>A new player comes by the player's link, and finishes a game.</summary>
    public Account Refer(string name)
    {
        var friend = World.Join(referralId: Account.Id);
        friend.Account.Name = name;
        Pass(.2);
        Act(() => World.WinByDefault(friend.Account));
        Pass(.2);
        return friend.Account;
    }
}
