using Wire;

namespace Server;

/// <summary>People and residents who hear and see each other. Everything public, the events too, belongs to the server's loop.</summary>
public sealed class RelayRoom
{
    /// <summary>From so many on, the frames for a member are gathered into fewer messages.</summary>
    const int Crowd = 5;

    const double ShortestGathering = 10;

    /// <summary>In milliseconds. Otherwise one who connects again and again would bring each of hundreds a message each time.</summary>
    const double GatheringForEach = .1;

    readonly GameServer _server;
    readonly List<Participant> _participants = [];

    /// <summary>Replaced whole, because the members' threads read it.</summary>
    volatile RelayMember[] _members = [];
    HashSet<string>? _speakers;
    ushort _lastNumber;

    internal RelayRoom(GameServer server) => _server = server;

    /// <summary>A person has connected, for the first time or again.</summary>
    public event Action<Account>? Entered;

    /// <summary>A person's connection has ended, for whatever reason.</summary>
    public event Action<Account>? Left;

    /// <summary>A person has sent a text, and the others have got it.</summary>
    public event Action<Account, string>? TextSent;

    /// <summary>What the others get of a person's text; null for nothing. Without it texts pass as they are.</summary>
    public Func<Account, string, string?>? Editor { get; set; }

    /// <summary>If not, the members' cameras are passed on to nobody.</summary>
    public bool HasPictures { get; init; } = true;

    public IEnumerable<Account> People => _members.Select(member => member.Account);

    public bool IsClosed { get; private set; }

    internal bool HasListeners => _members.Length > 0;

    TimeSpan TimeToGather => TimeSpan.FromMilliseconds(
        _participants.Count < Crowd ? 0 : Math.Max(ShortestGathering, _participants.Count * GatheringForEach));

    /// <summary>From now on only these accounts' sound and pictures are passed on. Until the first call everybody's are.</summary>
    public void LetSpeak(IEnumerable<string> accountIds)
    {
        _speakers = [.. accountIds];
        RefreshAll();
    }

    /// <summary>The resident is in the room until the result is disposed.</summary>
    public ResidentVoice AddResident(Account resident)
    {
        var voice = new ResidentVoice(resident, this, _server.Time);
        if (!IsClosed)
            Add(voice);
        return voice;
    }

    /// <summary>The client does not come back by itself. Whether it may, the feature's offer decides.</summary>
    public void ThrowOut(string accountId) => _server.Voice.SendAway((id, room) => room == this && id == accountId);

    public void Close()
    {
        IsClosed = true;
        _server.Voice.SendAway((_, room) => room == this);
        _participants.ToList().ForEach(Remove);
    }

    internal void Add(Participant newcomer)
    {
        newcomer.Number = NextNumber();
        if (newcomer is RelayMember { Link: var link })
        {
            _participants.ForEach(present => link.Send(present.Introduction));
            link.Send(new(VoiceFrameKind.Welcome));
        }

        Spread(newcomer, newcomer.Introduction);
        _participants.Add(newcomer);
        RefreshAll();
        if (newcomer is RelayMember)
            _server.Tell(Entered, listener => listener(newcomer.Account));
    }

    internal void Remove(Participant leaver)
    {
        if (!_participants.Remove(leaver))
            return;
        leaver.Refresh(maySpeak: false);
        RefreshAll();
        Spread(leaver, new(VoiceFrameKind.Left));
        if (leaver is RelayMember)
            _server.Tell(Left, listener => listener(leaver.Account));
    }

    /// <summary>From any thread. Whatever sender the frame claims, it goes out under the true one.</summary>
    internal void Spread(Participant sender, VoiceFrame frame)
    {
        foreach (var member in _members)
        {
            if (member != sender)
                member.Link.Send(frame with { Sender = sender.Number });
        }
    }

    /// <summary>From any thread.</summary>
    internal void SpreadText(RelayMember sender, string text)
    {
        if (Editor is { } editor)
        {
            sender.Post(() =>
            {
                if (editor(sender.Account, text) is { } edited)
                    Pass(edited);
            });
            return;
        }

        Pass(text);

        void Pass(string passed)
        {
            Spread(sender, VoiceFrame.WithText(VoiceFrameKind.Text, passed));
            sender.Post(() => _server.Tell(TextSent, listener => listener(sender.Account, passed)));
        }
    }

    ushort NextNumber()
    {
        do
            _lastNumber++;
        while (_participants.Exists(present => present.Number == _lastNumber));
        return _lastNumber;
    }

    void RefreshAll()
    {
        _members = [.. _participants.OfType<RelayMember>()];

        // Some wait longer than others: hundreds who got theirs at the same moment would take all processors for it.
        foreach (var (index, member) in _members.Index())
            member.Link.TimeToGather = TimeToGather * (.75 + (.5 * index / _members.Length));
        foreach (var present in _participants)
            present.Refresh(maySpeak: _speakers?.Contains(present.Account.Id) ?? true);
    }
}
