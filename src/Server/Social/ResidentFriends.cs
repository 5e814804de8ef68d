/*
 * Makes residents act towards people by answering events with delayed steps. A chat sign-in greets
 * a new player and starts a repeating look at which residents have come, gone or begun to play. A
 * request to a resident, a message or a started game can each set a timer for the resident's
 * reaction. ResidentHours decides where a resident is, and _lastSeen holds what was noted last, so
 * that just the changes are passed on.
 */
using System.Text.Json.Serialization;
using Rules;

namespace Server;

/// <summary>Residents as company: they ask and accept, come and go, answer a message, and open a board when asked for a game.</summary>
sealed partial class ResidentFriends
{
    const double SecondsToAccept = 2;
    const double SecondsToAnswer = 1.5;
    const double SecondsBetweenLooks = 20;
    const double SecondsIntoGame = 45;
    const double SecondsToWaitForGuest = 20;
    const int AsksInOneGameOf = 4;

    /// <summary>So many ask a new player, and no more ask while so many are unanswered.</summary>
    const int MostOpenRequests = 3;

    readonly GameServer _server;
    readonly ResidentHours _hours;
    readonly Acquaintances _acquaintances;
    readonly BuddyRequests _requests;
    readonly AccountRows<Welcome> _welcomes;
    readonly Dictionary<Account, (bool IsHere, bool IsPlaying)> _lastSeen = [];
    readonly HashSet<(Account Person, Account Resident)> _answering = [];
    readonly Random _chance;
    bool _isLooking;

    public ResidentFriends(GameServer server)
    {
        _server = server;
        _hours = server.Feature<ResidentHours>();
        _acquaintances = server.Feature<Acquaintances>();
        _requests = server.Feature<BuddyRequests>();
        _welcomes = new(server, "welcome", WelcomeRecords.Default.Welcome);
        _chance = server.Settings.NewChance();
        _requests.Asked += AcceptSoon;
        server.Feature<Conversations>().Written += AnswerSoon;
        server.Chat.SignedIn += OnSignedIn;
        server.Boards.Started += AskDuringGame;
    }

    void OnSignedIn(Session session)
    {
        if (_hours.KeepStill)
            return;
        Greet(session.Account);
        if (_isLooking)
            return;
        // Old notes would make the first look announce moves from the time when nobody was
        // looking. With none, it takes what it finds as the starting point.
        _lastSeen.Clear();
        LookWhoMoved();
    }

    void Greet(Account person)
    {
        if (_welcomes.Of(person).IsDone)
            return;
        // Noted before the greeting goes out, so a failure further down doesn't bring a second
        // greeting at the next sign-in.
        _welcomes.Put(person, new() { IsDone = true });
        _server.Feature<SystemMessages>().Send(
            person, "Welcome to Zozi Nuzo!", "Tap a player's picture at the board to become game buddies.");
        Account[] residents = [.. _server.Residents.All];
        _chance.Shuffle(residents);
        // DistinctBy keeps the first resident with each picture, and after the shuffle that is a
        // random one. Fewer than three ask if there are fewer pictures.
        foreach (var resident in residents.DistinctBy(one => one.Picture).Take(MostOpenRequests))
            _requests.Ask(resident, person);
    }

    void LookWhoMoved()
    {
        // Looking goes on while somebody is on both the chat and the main line. Otherwise no
        // further look is planned, and a later chat sign-in starts it again.
        _isLooking = _server.Chat.Sessions.Any(session => _server.Main.IsOnline(session.Account.Id));
        if (!_isLooking)
            return;
        _server.After(SecondsBetweenLooks, LookWhoMoved);
        _server.ForEach(_server.Residents.All, NoteWhereabouts);
    }

    void NoteWhereabouts(Account resident)
    {
        var now = (IsHere: _hours.IsHere(resident), IsPlaying: _hours.IsPlaying(resident));
        // A resident not noted before counts as unchanged. By the clock, going from second 710 of
        // the round to 730 is a start of play and from 950 to 970 a departure, both announced;
        // from 1190 to 10 is an arrival.
        var before = _lastSeen.GetValueOrDefault(resident, now);
        _lastSeen[resident] = now;
        if (now.IsHere && !before.IsHere)
            _acquaintances.Arrive(resident);
        else if (now != before)
            _acquaintances.Announce(resident);
    }

    void AcceptSoon(Account inviter, Account invitee)
    {
        // The request may have been answered in these two seconds; Accept then returns false and
        // does nothing.
        if (invitee.IsResident)
            _server.After(SecondsToAccept, () => _requests.Accept(inviter, invitee));
    }

    void AskDuringGame(Board board)
    {
        // Next(4) gives 0 to 3, so on average one game in four goes on to the timer.
        if (_hours.KeepStill || _chance.Next(AsksInOneGameOf) != 0)
            return;
        board.After(SecondsIntoGame, () =>
        {
            var resident = board.Players.FirstOrDefault(player => !player.IsPerson);
            if (resident is not null && board.People is [var person, ..] && _requests.CountFor(person.Account) < MostOpenRequests)
                _requests.Ask(resident.Account, person.Account);
        });
    }

    /// <summary>Several messages in a row get one answer.</summary>
    void AnswerSoon(Account person, Account resident, Letter letter)
    {
        // The second account is the one written to, so a resident's answer to a person sets off no
        // further answer. Add fails while an answer is pending, so the one answer is to the first
        // message of several.
        if (!resident.IsResident || !_answering.Add((person, resident)))
            return;
        _hours.Call(resident);
        // Call has just brought the resident to the lobby. Noting it now spares the person a wait
        // of up to 20 seconds for the next look.
        NoteWhereabouts(resident);
        // 1.5 seconds times a factor from 1 to just under 2, so between 1.5 and 3 seconds.
        _server.After(SecondsToAnswer * (1 + _chance.NextDouble()), () =>
        {
            // Taken out before answering, so a failure in Answer can't keep the resident silent
            // towards this person from then on.
            _answering.Remove((person, resident));
            Answer(person, resident, letter);
        });
    }

    void Answer(Account person, Account resident, Letter letter)
    {
        var conversations = _server.Feature<Conversations>();
        if (letter.Emoji != Letter.NoEmoji)
        {
            conversations.Write(resident, person, Letter.Of(Any(Remarks.AnswerTo((Emoji)letter.Emoji).Emojis)));
            return;
        }

        var remark = Remarks.AnswerInPrivate(letter.Text);
        string line = Any(Remarks.IsArabic(letter.Text) ? remark.Arabic : remark.English);
        if (conversations.Write(resident, person, new(line)) && remark == Remarks.Challenge)
            _server.After(SecondsToAnswer, () => Challenge(resident, person));
    }

    void Challenge(Account resident, Account person)
    {
        // Checked when the timer fires, since the person may have left or taken a stake at a board
        // after writing.
        if (_server.Boards.IsShut || _server.Boards.StakeOf(person) is not null || !_server.Main.IsOnline(person.Id))
            return;
        var board = _server.Boards.Open(new(Mode.Quick, Bet: 0, Seats.Count, IsPrivate: true));
        board.Seat(resident);
        _server.Feature<PrivateBoards>().SendInvitation(board, resident, person);
        // If no person has sat down by then, the board is closed; the resident alone would leave
        // it waiting.
        board.After(SecondsToWaitForGuest, () =>
        {
            if (board.IsWaiting && board.People.Count == 0)
                board.Close();
        });
    }

    /// <summary>
    /// The choices must not be empty: Next(0) gives 0, and that index would be out of range.
    /// </summary>
    T Any<T>(T[] choices) => choices[_chance.Next(choices.Length)];

    sealed class Welcome
    {
        public bool IsDone { get; set; }
    }

    [JsonSerializable(typeof(Welcome))]
    sealed partial class WelcomeRecords : JsonSerializerContext;
}
