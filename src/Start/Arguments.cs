/*
 * Turns the words of the command line into one immutable record that the start reads its choices
 * from. Read begins with the defaults and hands each word, with the one after it, to With, which
 * answers with a changed copy and how many words it used up. The first refusal sets Complaint and
 * ends the reading. WhereLinkIsAwaited may then point the result at a link's server, and Words
 * turns a record back into words that Read understands.
 */
using System.Net;
using Engine;
using Game;

namespace Start;

/// <summary>What was asked for on the command line.</summary>
sealed record Arguments
{
    /// <summary>The short one is a script of Linux.</summary>
    static readonly string Command = OperatingSystem.IsLinux() ? "./play" : "dotnet run --project src/Start -c Release --";

    /// <summary>
    /// Has to stay below Command: static fields are set in the order they stand, so above it the
    /// text would begin without the command.
    /// </summary>
    public static readonly string Help = $"""
        {Command} plays against the game's own server and its bots. Behind it may stand:

        LINK                     follow an invitation, also in the window that is open already
        --player 2               a second player on this machine, with preferences and files of their own
        --server ADDRESS         join another server, such as http://192.0.2.7:4580
        --serve [ADDRESS:PORT]   the server alone; at 127.0.0.1:4580 unless either is given
        --data FOLDER            keep all files there instead of in the user's folder
        --timings                print when the first frame and the home screen came, and how long frames take
        """;

    /// <summary>
    /// DoNotVerify gives the path even if the folder does not exist yet. Without it the answer
    /// would be empty and the files would land in the working folder.
    /// </summary>
    static readonly string UsualData = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "ZoziNuzo");

    public int Player { get; init; } = 1;

    /// <summary>
    /// Null means the game's own server.
    /// </summary>
    public Uri? Server { get; init; }

    /// <summary>As it was given. The player decides whether it leads to its server.</summary>
    public string? Link { get; init; }

    public bool Serves { get; init; }

    public IPEndPoint ServeAt { get; init; } = new(IPAddress.Loopback, 4580);

    public string Data { get; init; } = UsualData;

    public bool PrintsTimings { get; init; }

    public bool WantsHelp { get; init; }

    public string? Complaint { get; init; }

    /// <summary>
    /// Worked out anew at each call, so a copy with another Data or Player gets the matching
    /// folder, such as player-2.
    /// </summary>
    public ServerFolders ServerFolders => new(Path.Combine(Data, $"player-{Player}"));

    /// <summary>Opens the server of these files to friends on other computers, also while this game runs.</summary>
    public string CommandForFriends
    {
        get
        {
            string program = OperatingSystem.IsLinux() ? "./play" : "dotnet run --project src/Start -c Release --";
            return $"{program}{(Data == UsualData ? "" : $" --data \"{Data}\"")} --serve 0.0.0.0:4580";
        }
    }

    public DataFolder OpenPlayerFolder() => Server is null ? ServerFolders.Own : ServerFolders.Open(Server);

    public Arguments At(Linkorigin origin) => this with { Server = origin.server, Link = origin.address };

    /// <summary>If this player has a window open at the link's server, the link goes there.</summary>
    public Arguments WhereLinkIsAwaited()
    {
        if (Server is not null || Link is null || Linkorigin.read(Link) is not { } origin || !ServerFolders.Has(origin.server))
            return this;
        var there = At(origin);
        // The lock is only a probe: null means that another program holds the folder, so a window
        // is there. Otherwise it is let go on return, and the start can take it itself.
        using var free = FolderLock.Take(there.OpenPlayerFolder());
        return free is null ? there : this;
    }

    /// <summary>The words that <see cref="Read"/> takes for the same start with a window.</summary>
    public IEnumerable<string> Words()
    {
        List<string> words = ["--player", $"{Player}", "--data", Data];
        if (Server is not null)
            words.AddRange(["--server", Server.AbsoluteUri]);
        if (PrintsTimings)
            words.Add("--timings");
        // The link goes last because --server can set Link too, and the later word wins.
        if (Link is not null)
            words.Add(Link);
        return words;
    }

    /// <summary>
    /// Order matters: a port or address is taken for ServeAt only once --serve has been read. If an
    /// option is repeated, the last one counts.
    /// </summary>
    public static Arguments Read(ReadOnlySpan<string> words)
    {
        var read = new Arguments();
        while (!words.IsEmpty && read.Complaint is null)
        {
            (read, int used) = read.With(words[0], words.Length > 1 ? words[1] : "");
            // Two words are used up only by an option that accepted its value. After a final
            // "--player" or "--data" the next word is "", which is refused, so the slice stays
            // within the span.
            words = words[used..];
        }

        return read;
    }

    /// <summary>Names a server, and nothing there.</summary>
    public static bool IsBareAddress(string text) => Web.IsHttp(text) && new Uri(text) is { PathAndQuery: "/" };

    static string WithScheme(string address) => address.Contains("://") ? address : $"http://{address}";

    /// <summary>
    /// The check comes before the constructor, which throws on text that is no address.
    /// </summary>
    static Uri? AddressOf(string text) => WithScheme(text) is var full && Web.IsHttp(full) ? new(full) : null;

    (Arguments Read, int WordsUsed) With(string word, string next) => word switch
    {
        "--help" or "-h" => (this with { WantsHelp = true }, 1),
        "--timings" => (this with { PrintsTimings = true }, 1),
        "--serve" => (this with { Serves = true }, 1),
        "--player" when int.TryParse(next, out int player) && player > 0 => (this with { Player = player }, 2),
        "--player" => Refuse("--player needs a number from 1 up."),
        "--server" when Linkorigin.read(WithScheme(next)) is { } origin => (At(origin), 2),
        "--server" when AddressOf(next) is { } server => (this with { Server = server }, 2),
        "--server" => Refuse("--server needs an address such as http://192.0.2.7:4580."),
        "--data" when next != "" => (this with { Data = next }, 2),
        "--data" => Refuse("--data needs a folder."),
        _ when Serves && ushort.TryParse(word, out ushort port) => (this with { ServeAt = new(ServeAt.Address, port) }, 1),
        _ when Serves && word.Any(".:".Contains) && !word.Contains("]:") && IPAddress.TryParse(word, out var address) =>
            (this with { ServeAt = new(address, ServeAt.Port) }, 1),
        _ when Serves && word.Contains(':') && IPEndPoint.TryParse(word, out var place) => (this with { ServeAt = place }, 1),
        _ when !Serves && IsBareAddress(word) => Refuse($"{word} is a server and no invitation: --server {word} joins it."),
        _ when !Serves && Web.IsHttp(word) => (this with { Link = word }, 1),
        _ when !Serves && Linkorigin.read(WithScheme(word)) is not null => (this with { Link = WithScheme(word) }, 1),
        _ => Refuse($"The game does not know \"{word}\": --help lists what it knows."),
    };

    (Arguments, int) Refuse(string complaint) => (this with { Complaint = complaint }, 1);
}
