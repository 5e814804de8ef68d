using System.Text.Json.Nodes;

namespace Server;

/// <summary>A club's room. It exists only while a person is in it.</summary>
public sealed partial class ClubRoom
{
    readonly GameServer _server;
    readonly Club _atOpening;

    /// <param name="postNews">The way to the loop of all rooms' <see cref="RoomNews"/>.</param>
    internal ClubRoom(GameServer server, Club club, Action<Action> postNews)
    {
        _server = server;
        _warnings = new(server.Time, times: 1, seconds: 5);
        _visitors = [.. club.Regulars?.PresentAt(server.Now) ?? []];
        _atOpening = club;
        _seats = new Account?[server.Feature<ClubRegister>().SeatsOf(club)];
        _firstList = new(server, postNews, this);
        _newerList = new(server, postNews, this);
        _arrivals = News(TellArrivals);
        _seatList = News(TellSeats);
        _announcement = News(TellAnnouncement);
        GiftLimit = new(this, server.Time);
        WordLimit = new(this, server.Time);
        Voice = server.Voice.NewRoom(hasPictures: false);
        Voice.LetSpeak([]);
        Voice.Editor = Edit;

        RoomNews News(Action tell) => new(server, postNews, this, PauseAfterWord, tell);
    }

    /// <summary>As it is now; after its deletion, as it was at the opening.</summary>
    public Club Club => _server.Feature<ClubRegister>().Find(_atOpening.Id) ?? _atOpening;

    /// <inheritdoc cref="EventLine.Send(IEnumerable{Account}, string, Func{Session, JsonObject})"/>
    public void Send(string name, Func<Session, JsonObject> payload, Account? except = null) =>
        _server.Club.Send(People.Where(person => person != except), name, payload);
}
