using System.Text.Json.Nodes;

namespace Server;

/// <summary>A club's room. It exists only while a person is in it.</summary>
public sealed partial class ClubRoom
{
    readonly GameServer _server;
    readonly List<Account> _visitors;
    readonly Club _atOpening;

    internal ClubRoom(GameServer server, Club club)
    {
        _server = server;
        _visitors = [.. club.Regulars?.PresentAt(server.Now) ?? []];
        _atOpening = club;
        _seats = new Account?[server.Feature<ClubRegister>().SeatsOf(club)];
        Voice = server.Voice.NewRoom(hasPictures: false);
        Voice.LetSpeak([]);
        Voice.Editor = Edit;
    }

    /// <summary>As it is now; after its deletion, as it was at the opening.</summary>
    public Club Club => _server.Feature<ClubRegister>().Find(_atOpening.Id) ?? _atOpening;

    /// <summary>People and residents, in the order of their coming.</summary>
    public IReadOnlyList<Account> Visitors => _visitors;

    public IReadOnlyList<Account> People => _visitors.FindAll(visitor => !visitor.IsResident);

    /// <summary>When the people in it may be told again who is there.</summary>
    internal DateTimeOffset NextList { get; set; }

    /// <inheritdoc cref="EventLine.Send(IEnumerable{Account}, string, Func{Session, JsonObject})"/>
    public void Send(string name, Func<Session, JsonObject> payload, Account? except = null) =>
        _server.Club.Send(People.Where(person => person != except), name, payload);

    internal void Add(Account visitor) => _visitors.Add(visitor);

    internal bool Remove(Account visitor) => _visitors.Remove(visitor);
}
