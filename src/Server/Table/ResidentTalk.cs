/*
 * Makes residents talk, show emojis and throw gifts at a board, in reply to its events and to what
 * is said there. Handlers choose a speaker and a Remark, then pass them to Answer or React, which
 * leave some to chance. Plan spaces them out and schedules Make, which draws the gift, emoji or
 * line and sends it through TableTalk. The Mood of a board holds the shared timing and language;
 * Join must have created it, or Plan drops the remark.
 */
using Rules;

namespace Server;

/// <summary>Residents greet, answer, and remark on what happens on the board. A table keeps quiet for a while after each remark.</summary>
public sealed class ResidentTalk
{
    /// <summary>Until then the clients are still opening the board, and would hear nothing.</summary>
    const double SecondsToGreeting = 7;

    const double QuietBeforeAnswer = 4;
    const double QuietBeforeRemark = 20;
    const double SecondsBetweenGifts = 60;
    /// <summary>
    /// The least time between two idle remarks is tried; AwaitLull stretches it at random to
    /// between 50 and 100 seconds.
    /// </summary>
    const double ShortestLull = 50;
    const double ShortestThought = 1.5;

    /// <summary>A thrown gift has to arrive before anybody can be upset about it.</summary>
    const double SecondsOfFlight = 2.5;

    const double Often = .6;
    const double GiftShare = .35;

    readonly GameServer _server;
    /// <summary>
    /// A board has an entry from Join until it closes, and without one its residents say nothing.
    /// </summary>
    readonly Dictionary<Board, Mood> _moods = [];
    readonly Random _chance;

    internal ResidentTalk(GameServer server)
    {
        _server = server;
        _chance = server.Settings.NewChance();
        server.Boards.Started += Greet;
        server.Boards.Returned += (board, _) => Join(board);
        server.Boards.Captured += OnCaptured;
        server.Boards.Left += (board, _) => React(board, AnyResident(board), Remarks.Farewell, Often);
        server.Boards.Closed += board => _moods.Remove(board);

        var talk = server.Feature<TableTalk>();
        talk.Said += OnSaid;
        talk.Shown += (board, emoji) => Answer(board, AnyResident(board), Remarks.AnswerTo(emoji));
        // The wait adds the flight to the time for thought, so the reaction comes 4 to 5.5 seconds
        // after the throw at the earliest.
        talk.Thrown += (board, sender, receiver, gift) =>
            Answer(board, receiver, gift == Gift.Rose ? Remarks.Flattered : Remarks.Pelted, sender, SecondsOfFlight);
    }

    /// <summary>
    /// It is read only when a remark is due, so a muted remark still uses up its turn.
    /// </summary>
    public bool IsSilent { get; set; }

    /// <summary>
    /// The sum over all pawns of a player; the smaller one is ahead.
    /// </summary>
    static int SquaresToGo(Board board, Player player) =>
        Enumerable.Range(0, Seats.PawnsEach).Sum(pawn => Rules.Routes.SquaresLeft(player.Seat, board.Position[player.Seat, pawn]));

    void Greet(Board board)
    {
        Join(board);
        // The speaker is drawn when the time has come, not now, so a resident who left meanwhile
        // isn't chosen.
        board.After(SecondsToGreeting, () => React(board, AnyResident(board), Remarks.Opening, likelihood: 1));
    }

    void Join(Board board)
    {
        // TryAdd succeeds once per board, so a player's return doesn't start a second chain of
        // lulls. It does start the first one if no person was there before.
        if (board is { IsStarted: true, People.Count: > 0 } && _moods.TryAdd(board, new()))
            AwaitLull(board);
    }

    void AwaitLull(Board board) => board.After(ShortestLull * (1 + _chance.NextDouble()), () =>
    {
        // The next lull is set up before anything can return, or one moment without a speaker
        // would end the chain.
        AwaitLull(board);
        if (AnyResident(board) is not { } speaker || Any(board.People) is not { } person)
            return;
        // A tie counts as behind.
        bool isAhead = SquaresToGo(board, speaker) < SquaresToGo(board, person);
        React(board, speaker, person.IsAutoPlay ? Remarks.Dozing : isAhead ? Remarks.Ahead : Remarks.Behind, Often, person);
    });

    void OnCaptured(Board board, Player mover, Player victim)
    {
        // A resident who is captured by a person may complain; between two residents a coin
        // decides who speaks. If the victim is a person the mover is chosen, and Plan drops the
        // remark if that is a person too.
        if (!victim.IsPerson && (mover.IsPerson || _chance.Next(2) == 0))
            React(board, victim, Remarks.Victim, Often, mover);
        else
            React(board, mover, Remarks.Captor, Often, victim);
    }

    void OnSaid(Board board, string line)
    {
        // Quick lines and lines without letters say nothing about the language, so the last choice
        // stands.
        if (_moods.TryGetValue(board, out var mood) && !Remarks.IsQuickLine(line) && line.Any(char.IsLetter))
            mood.SpeaksArabic = Remarks.IsArabic(line);
        Answer(board, AnyResident(board), Remarks.AnswerTo(line));
    }

    /// <summary>People who talk to each other are interrupted less.</summary>
    void Answer(Board board, Player? speaker, Remark remark, Player? target = null, double wait = 0)
    {
        // With one person at the board each line is answered, with three about one in three. A
        // reaction to a gift has a target and skips the draw.
        if (target is not null || _chance.Next(board.People.Count) == 0)
            Plan(board, speaker, remark, target, QuietBeforeAnswer, wait);
    }

    void React(Board board, Player? speaker, Remark remark, double likelihood, Player? target = null)
    {
        if (_chance.NextDouble() < likelihood)
            Plan(board, speaker, remark, target, QuietBeforeRemark, wait: 0);
    }

    void Plan(Board board, Player? speaker, Remark remark, Player? target, double quiet, double wait)
    {
        if (speaker is not { IsPerson: false } || !_moods.TryGetValue(board, out var mood) || mood.LastRemark > _server.Now)
            return;

        // An answer waits for its turn; a remark that nobody asked for is dropped.
        double tooEarly = quiet - (_server.Now - mood.LastRemark).TotalSeconds;
        // An answer has 4 seconds of quiet, so it can be delayed but not dropped here. A remark
        // has 20: it is dropped 10 seconds after the last one, but after 17 it is kept and waits
        // at least the missing 3.
        if (tooEarly > QuietBeforeAnswer)
            return;
        double seconds = Math.Max(tooEarly, wait + ShortestThought * (1 + _chance.NextDouble()));
        // The turn is reserved before anybody speaks, so Plan refuses whatever comes in between.
        mood.LastRemark = _server.Now.AddSeconds(seconds);
        board.After(seconds, () => Make(board, mood, speaker, remark, target));
    }

    void Make(Board board, Mood mood, Player speaker, Remark remark, Player? target)
    {
        if (IsSilent || board.IsOver)
            return;
        // The line said last at this board is left out, so it isn't repeated at once.
        string[] lines = [.. (mood.SpeaksArabic ? remark.Arabic : remark.English).Where(line => line != mood.LastLine)];
        bool mayThrow = remark.Gifts.Length > 0 && (_server.Now - mood.LastGift).TotalSeconds >= SecondsBetweenGifts;
        // If a gift, an emoji and a line are all possible, their chances are 35, 32.5 and 32.5
        // percent.
        if (mayThrow && target is not null && !board.HasLeft(target) && _chance.NextDouble() < GiftShare)
        {
            mood.LastGift = _server.Now;
            TableTalk.Throw(board, speaker, target, remark.Gifts[_chance.Next(remark.Gifts.Length)]);
        }
        else if (remark.Emojis.Length > 0 && (lines.Length == 0 || _chance.Next(2) == 0))
        {
            TableTalk.Show(board, speaker, remark.Emojis[_chance.Next(remark.Emojis.Length)]);
        }
        else if (Any(lines) is { } line)
        {
            TableTalk.Say(board, speaker, mood.LastLine = line);
        }
    }

    Player? AnyResident(Board board) => Any([.. board.Players.Where(player => !player.IsPerson && !board.HasLeft(player))]);

    T? Any<T>(IReadOnlyList<T> choices) where T : class => choices.Count > 0 ? choices[_chance.Next(choices.Count)] : null;

    /// <summary>
    /// The times start at the earliest date, so the first remark and the first gift are not held
    /// back.
    /// </summary>
    sealed class Mood
    {
        /// <summary>In the future while a resident is about to speak.</summary>
        public DateTimeOffset LastRemark { get; set; }

        public DateTimeOffset LastGift { get; set; }

        public string? LastLine { get; set; }

        /// <summary>Residents take up the language in which a person last wrote.</summary>
        public bool SpeaksArabic { get; set; }
    }
}
