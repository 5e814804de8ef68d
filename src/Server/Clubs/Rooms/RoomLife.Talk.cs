/*
 * Lets residents answer and chatter. Arrivals, gifts and people's texts queue an answer in
 * _answers, which NextDeed serves one at a time on the room's timer, before anything else. Chat
 * and the remark to a new speaker come from NextDeed itself. LineOf picks the words by
 * _speaksArabic, and Say or RoomGifts.Reply delivers them.
 */
using System.Globalization;
using Wire;

namespace Server;

// What the residents write.
sealed partial class RoomLife
{
    const int MostWaitingAnswers = 2;
    /// <summary>
    /// Chatter has 17 lines in each language, so at least 5 of them stay fresh. Shorter remarks can
    /// run out and then repeat.
    /// </summary>
    const int LinesRemembered = 12;
    const int LongestQuote = 300;

    /// <summary>What is owed to somebody goes before any other deed.</summary>
    readonly Queue<Action> _answers = [];

    readonly Queue<string> _lastLines = [];
    /// <summary>
    /// Not emptied while the room is open, so somebody who comes back gets no second welcome.
    /// </summary>
    readonly HashSet<Account> _greeted = [];
    readonly HashSet<Account> _cheered = [];

    /// <summary>Residents take up the language in which a person last wrote.</summary>
    bool _speaksArabic;

    public void OnGift(GivenGift given)
    {
        Account[] thankful = [.. given.Receivers.Where(_voices.ContainsKey)];
        if (thankful.Length == 0)
            return;

        var resident = Any(thankful);
        Owe(resident, () => RoomGifts.Reply(_room, resident, LineOf(RoomRemarks.Thanks, given.Giver), ClubRoom.FormOf(given)));
    }

    void Greet(Account person)
    {
        // The residents are counted first, so whoever enters while there are none isn't marked as
        // greeted.
        if (_voices.Count == 0 || !_greeted.Add(person))
            return;

        var resident = Any(Residents);
        Owe(resident, () => Say(resident, RoomRemarks.Welcome, person));
    }

    /// <summary>Whoever is named answers. Otherwise people who talk to each other are left alone.</summary>
    void OnText(Account person, string json)
    {
        var message = Payload.Parse(json);
        if (message["message"].OnlyText is not { Length: > 0 and <= LongestQuote } line || _voices.Count == 0)
            return;

        // A line of only digits or emoji leaves the language as it was.
        if (line.Any(char.IsLetter))
            _speaksArabic = Remarks.IsArabic(line);
        var named = Residents.FirstOrDefault(resident => line.Contains(resident.Name) || message["recieverName"].Text == resident.Name);
        if (named is null && _room.People.Count > 1)
            return;

        var writer = named ?? Any(Residents);
        Owe(writer, () => Say(writer, Remarks.SpokenAnswerTo(line, RoomRemarks.Nod), person, quote: line));
    }

    void Owe(Account resident, Action answer)
    {
        if (_answers.Count >= MostWaitingAnswers)
            return;

        // The resident may leave while the answer waits, and Say would then throw on the missing
        // voice.
        _answers.Enqueue(() =>
        {
            if (_voices.ContainsKey(resident))
                answer();
        });
    }

    /// <summary>
    /// Looking also marks: Add is false for those already cheered, so a person is found only once.
    /// </summary>
    Account? FindNewSpeaker() => _room.People.FirstOrDefault(person => _room.Seats.Contains(person) && _cheered.Add(person));

    void Chat()
    {
        var writer = Any(Residents);
        var singer = Sitters.FirstOrDefault(resident => resident != writer && _voices[resident].IsHumming);
        if (singer is not null && _chance.Next(4) == 0)
            Say(writer, RoomRemarks.Praise, singer);
        else
            Say(writer, RoomRemarks.Chatter, AnyBut(writer));
    }

    void Say(Account resident, Remark remark, Account meant, string? quote = null) =>
        _voices[resident].SendText(_room.Write(resident, LineOf(remark, meant), quote is null ? null : new(meant.Name, quote)));

    /// <summary>One that was not written lately, if there is any.</summary>
    string LineOf(Remark remark, Account meant)
    {
        string[] all = _speaksArabic ? remark.Arabic : remark.English;
        string[] fresh = [.. all.Except(_lastLines)];
        string line = Any(fresh.Length > 0 ? fresh : all);
        // Remembered before the name goes in, so the same line for another person counts as a
        // repeat.
        _lastLines.Enqueue(line);
        if (_lastLines.Count > LinesRemembered)
            _lastLines.Dequeue();
        return string.Format(CultureInfo.InvariantCulture, line, meant.Name);
    }
}
