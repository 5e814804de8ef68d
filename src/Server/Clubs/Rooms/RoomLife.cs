namespace Server;

/// <summary>The residents of one open room come and go, sit down, hum by turns, write and give. All of it hangs on one timer.</summary>
sealed partial class RoomLife : IDisposable
{
    const double ShortestPause = 2.5;
    const double SecondsToFirstDeed = 1.5;
    const double ShareOfSeats = .6;
    const double SecondsOfASong = 14;
    const double SecondsBetweenGifts = 20;

    /// <summary>A person always finds a seat.</summary>
    const int SeatsKeptFree = 2;

    /// <summary>So many stay. In a person's club so many drop in first.</summary>
    const int FewestResidents = 3;

    const int MostGuests = 6;

    readonly GameServer _server;
    readonly ClubRooms _rooms;
    readonly ClubRoom _room;
    readonly Random _chance;
    readonly Dictionary<Account, ResidentVoice> _voices = [];

    /// <summary>The first half minute is not left to chance.</summary>
    readonly Queue<Action> _opening;

    IDisposable _nextDeed;
    DateTimeOffset _endOfSong;
    DateTimeOffset _nextGift;
    bool _isChoir;

    public RoomLife(GameServer server, ClubRoom room, Random chance)
    {
        _server = server;
        _rooms = server.Feature<ClubRooms>();
        _room = room;
        _chance = chance;
        _speaksArabic = room.Club.Languages.Contains("Arabic") && !room.Club.Languages.Contains("English");
        _opening = new([Chat, Give, Chat]);
        foreach (var resident in room.Visitors)
            _voices[resident] = room.Voice.AddResident(resident);
        foreach (var resident in room.Visitors.Take(UsualSitters))
            Seat(resident);
        PassTheSong();
        room.Voice.Entered += Greet;
        room.Voice.TextSent += OnText;
        _nextDeed = server.After(SecondsToFirstDeed, Live);
    }

    /// <summary>For measuring a long stay in a short time: how many times as fast they write and give. With it a choir gives too.</summary>
    public int? Hurry { get; set; }

    int UsualSitters => (int)(_room.Seats.Count * ShareOfSeats);

    Account[] Residents => [.. _voices.Keys];

    Account[] Sitters => [.. _voices.Keys.Where(_room.Seats.Contains)];

    Account[] Standers => [.. _voices.Keys.Except(Sitters)];

    int[] FreeSeats => [.. Enumerable.Range(0, _room.Seats.Count).Where(seat => _room.Seats[seat] is null)];

    public void Dispose() => _nextDeed.Dispose();

    /// <summary>The busiest that a room can be, for measuring: every seat is taken and everybody hums. Returns how many.</summary>
    public int StartChoir()
    {
        _isChoir = true;
        foreach (var resident in _server.Residents.All.Except(Residents).Take(FreeSeats.Length - Standers.Length))
            LetIn(resident);
        foreach (var resident in Standers.Take(FreeSeats.Length))
            Seat(resident);
        foreach (var resident in Sitters)
            _voices[resident].IsHumming = true;
        return Sitters.Length;
    }

    void Live()
    {
        _nextDeed = _server.After(ShortestPause * (1 + _chance.NextDouble()) / (Hurry ?? 1), Live);
        if (!_isChoir && _server.Now >= _endOfSong)
            PassTheSong();
        NextDeed()();
    }

    Action NextDeed()
    {
        if (_answers.TryDequeue(out var answer))
            return answer;
        if (_isChoir)
            return Hurry is not null && _server.Now >= _nextGift ? Give : Chat;
        if (FreeSeats.Length < SeatsKeptFree && Sitters.Length > 0)
            return () => Rise(Any(Sitters));
        if (_voices.Count < FewestResidents)
            return Come;
        if (FindNewSpeaker() is { } speaker)
            return () => Say(Any(Residents), RoomRemarks.Seated, speaker);
        if (_opening.TryDequeue(out var deed))
            return deed;

        return _chance.Next(100) switch
        {
            < 48 => Chat,
            < 60 => Give,
            < 71 => ChangeSeats,
            < 79 => Come,
            < 86 => Go,
            _ => Rest,
        };
    }

    static void Rest() { }

    /// <summary>A club's own residents; to a person's club anybody.</summary>
    void Come()
    {
        var regulars = _room.Club.Regulars?.All;
        Account[] away = [.. (regulars ?? _server.Residents.All).Except(Residents)];
        if (away.Length == 0 || (regulars is null && _voices.Count >= MostGuests))
            return;

        var resident = Any(away);
        LetIn(resident);
        if (Sitters.Length == 0 && FreeSeats.Length > SeatsKeptFree)
            Seat(resident);
        if (_voices.Count == 1 && _room.People is [var host, ..])
            Owe(resident, () => Say(resident, RoomRemarks.FirstGuest, host));
    }

    void LetIn(Account resident)
    {
        _rooms.Admit(_room, resident);
        _voices[resident] = _room.Voice.AddResident(resident);
    }

    void Go()
    {
        Account[] free = [.. Standers.Where(resident => resident.Id != _room.Club.OwnerId)];
        if (_voices.Count <= FewestResidents || free.Length == 0)
            return;

        var resident = Any(free);
        _voices[resident].Dispose();
        _voices.Remove(resident);
        _rooms.Dismiss(_room, resident);
    }

    void ChangeSeats()
    {
        if (Sitters.Length < UsualSitters && Standers.Length > 0 && FreeSeats.Length > SeatsKeptFree)
            Seat(Any(Standers));
        else if (Sitters.Length > 1)
            Rise(Any(Sitters));
    }

    /// <summary>Residents like the front rows.</summary>
    void Seat(Account resident) => _room.Sit(resident, Math.Min(Any(FreeSeats), Any(FreeSeats)));

    void Rise(Account resident)
    {
        _voices[resident].IsHumming = false;
        _room.Rise(resident);
    }

    /// <summary>One hums at a time, and nobody while two people sit and may want to talk.</summary>
    void PassTheSong()
    {
        Account[] rested = [.. Sitters.Where(resident => !_voices[resident].IsHumming)];
        foreach (var voice in _voices.Values)
            voice.IsHumming = false;
        if (rested.Length > 0 && _room.People.Count(_room.Seats.Contains) < 2)
            _voices[Any(rested)].IsHumming = true;
        _endOfSong = _server.Now.AddSeconds(Sitters.Length == 0 ? 0 : SecondsOfASong);
    }

    /// <summary>Mostly a trifle, and rarely a palace.</summary>
    void Give()
    {
        if (_server.Now < _nextGift)
            return;

        _nextGift = _server.Now.AddSeconds(SecondsBetweenGifts / (Hurry ?? 1));
        var giver = Any(Residents);
        var gift = Tables.ClubGifts[(int)(Math.Pow(_chance.NextDouble(), 3) * Tables.ClubGifts.Count)];
        int count = gift == Tables.ClubGifts[0] ? Any([1, 3, 7, 12]) : 1;
        _server.Feature<RoomGifts>().Give(_room, new(giver, gift, count, [AnyBut(giver)]));
    }

    Account AnyBut(Account resident) => Any([.. _room.Visitors.Where(visitor => visitor != resident)]);

    T Any<T>(T[] choices) => choices[_chance.Next(choices.Length)];
}
