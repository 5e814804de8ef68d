/*
 * Turns one typed line into an action and the text to print in answer. Obey splits the line at
 * spaces and tries its patterns from the top; actions run through Do, and those on a player
 * through With or Give, which find the account first. A line that no pattern takes is offered to
 * the features' commands in the order they were added, and the first answer that isn't null wins.
 * Failing that, Correct looks in the help for rows that begin with the same word.
 */
using System.Globalization;

namespace Server;

/// <summary>The <see cref="Commands"/> as lines typed at the server's console.</summary>
public sealed class TypedCommands(GameServer server)
{
    const int ReportsShown = 20;
    /// <summary>
    /// Together with the space that HelpOn adds, this puts a purpose in the column where the texts
    /// of Help begin.
    /// </summary>
    const int UsageWidth = 25;
    /// <summary>
    /// Five players are all named; of eight, five are named and "3 others" counted.
    /// </summary>
    const int MostNamed = 5;

    /// <summary>A membership ends with the time that its player was told. Of one that is over they hear nothing.</summary>
    static readonly TimeSpan AtOnce = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Each row must begin with its command's word, because Correct finds rows by it. The limits
    /// 255 and 65535 are those of the byte and ushort that Obey parses, so text and types have to
    /// change together.
    /// </summary>
    const string Help = """
        players                   who is online
        maintenance on [MESSAGE]  send everybody away until "maintenance off"
        date [DAYS]               the server's date, or move it on for good, up to 255 days at a time
        silence on|off            keep the connections, but answer nothing
        refuse NAME               reject the player's token
        elsewhere NAME            as if the player had signed in on another device
        member NAME DAYS          VIP membership from now on, up to 65535 days; 0 ends it
        win NAME N KIND           so many coins, gems, xp or chests, up to 65535, as if won at a board
        say MESSAGE               a panel on every screen
        block MESSAGE             the same until "hide": players can't close it
        hide                      take that panel away
        notice [TEXT]             the lobby's moving notice
        theme ramadan|eid|none    the lobby's season
        event on|off              the season's event, from each player's next start on
        board NAME event|classic  the player's board skin; the event's shows only while it runs
        version LATEST REQUIRED   which versions are asked or made to update
        reports                   the latest problem reports
        quit                      end the server
        """;

    Commands Commands => server.Commands;

    Deployment Deployment => server.Deployment;

    /// <summary>
    /// Put together anew at each call, so a command that a feature adds later is listed too.
    /// </summary>
    IEnumerable<string> AllHelp => [.. Help.Split('\n'), .. Commands.OfFeatures.Select(HelpOn)];

    /// <returns>What to print in answer.</returns>
    public string Obey(string line) => line.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
    {
        ["help"] => Lines(AllHelp, ""),
        ["date"] => string.Create(CultureInfo.InvariantCulture, $"{server.Now:yyyy-MM-dd HH:mm} UTC"),
        ["date", var count] when byte.TryParse(count, out byte days) => Do(() => server.Calendar.Advance(TimeSpan.FromDays(days))),
        ["players"] => Lines(server.Main.Sessions.Select(session => Describe(session.Account)), "Nobody is online."),
        ["reports"] => Lines(server.Feature<ProblemReports>().Latest(ReportsShown).Select(Describe), "There are no reports."),
        ["maintenance", "on", .. var words] => Do(() => Commands.BeginMaintenance(Text(words))),
        ["maintenance", "off"] => Do(Commands.EndMaintenance),
        ["silence", "on"] => Do(Commands.BeginSilence),
        ["silence", "off"] => Do(Commands.EndSilence),
        ["refuse", .. [_, ..] name] => With(name, Commands.Refuse),
        ["elsewhere", .. [_, ..] name] => With(name, Commands.ConnectElsewhere),
        ["member", .. [_, ..] name, var count] when ushort.TryParse(count, out ushort days) =>
            Give(name, account => Commands.SetMembership(account, days > 0 ? TimeSpan.FromDays(days) : AtOnce)),
        ["win", .. [_, ..] name, var count, var kind] when Winnings(kind, count) is { } item => With(name, account => Commands.Win(account, item)),
        ["say", .. [_, ..] words] => Do(() => Commands.ShowMessage(Text(words))),
        ["block", .. [_, ..] words] => Do(() => Commands.ShowMessage(Text(words), canClose: false)),
        ["hide"] => Do(Commands.HideMessage),
        ["notice", .. var words] => Do(() => Deployment.Notice = Text(words)),
        ["theme", ("ramadan" or "eid" or "none") and var theme] => Do(() => Deployment.Theme = theme),
        ["event", ("on" or "off") and var turn] => Do(() => Commands.SetSeason(turn == "on")),
        ["board", .. [_, ..] name, ("event" or "classic") and var skin] =>
            Give(name, account => Commands.GiveBoardSkin(account, skin == "event" ? Catalogue.EventBoard : Catalogue.PlainBoard)),
        ["version", var latest, var required] when Version.TryParse(latest, out _) && Version.TryParse(required, out _) =>
            Do(() => (Deployment.LatestVersion, Deployment.RequiredVersion) = (latest, required)),
        var words => Commands.OfFeatures.Select(command => command.Obey(words)).FirstOrDefault(answer => answer is not null)
            ?? Correct(words[0]),
    };

    /// <summary>Empty if nobody is there.</summary>
    public static string NamePlayers(GameServer server) => server.Main.Sessions.Select(session => session.Account.Name).Order().ToList() switch
    {
        [] => "",
        [var only] => $"{only} is playing here",
        { Count: <= MostNamed } names => $"{string.Join(", ", names)} are playing here",
        var names => $"{string.Join(", ", names.Take(MostNamed))} and {names.Count - MostNamed} others are playing here",
    };

    /// <summary>
    /// Null makes the "win" pattern in Obey fail, so "win Ann 70000 coins" pays nothing and is
    /// answered with the help row for "win". An unknown kind ends the same way.
    /// </summary>
    static Reward? Winnings(string kind, string count) => !ushort.TryParse(count, out ushort amount) ? null : kind switch
    {
        "coins" => Reward.Coins(amount),
        "gems" => Reward.Diamonds(amount),
        "xp" => Reward.Xp(amount),
        "chests" => Reward.Chests(amount),
        _ => null,
    };

    /// <summary>A usage that reaches into the other column has a line of its own.</summary>
    static string HelpOn(FeatureCommand command)
    {
        // "store open|closed" has 17 characters, so 8 spaces and the one before the purpose follow
        // it on the same line. A usage of 25 or more is followed by a line break and a full 25
        // spaces.
        string usage = command.Usage.Length < UsageWidth ? command.Usage : command.Usage + '\n';
        string gap = new(' ', command.Usage.Length < UsageWidth ? UsageWidth - command.Usage.Length : UsageWidth);
        return $"{usage}{gap} {command.Purpose}";
    }

    /// <summary>
    /// Obey has dropped the empty pieces, so several spaces in a row come out as one. No words give
    /// "", which BeginMaintenance takes as a wish for the usual message, and which clears the
    /// notice.
    /// </summary>
    static string Text(string[] words) => string.Join(' ', words);

    /// <summary>
    /// The second text appears only when there are no lines at all.
    /// </summary>
    static string Lines(IEnumerable<string> lines, string none) => string.Join('\n', lines.DefaultIfEmpty(none));

    static string Describe(Account account) =>
        $"{account.Username}  level {account.Level}  {account.Coins:N0} coins  {account.Diamonds:N0} gems";

    /// <summary>
    /// The values come as ProblemReports stored them, already without control characters and cut to
    /// its longest length.
    /// </summary>
    static string Describe(ProblemReport report) =>
        $"{report.Time}  {report.Kind}  {report.UserId}  {report.Response}{(report.HasReconnected ? "  (reconnected)" : "")}";

    /// <summary>
    /// Lets a pattern in Obey, which must yield a text, run something that returns nothing. "Done."
    /// says only that the command returned: "elsewhere" for a player who is offline prints it too,
    /// though nothing happened. An exception passes through to the caller of Obey.
    /// </summary>
    public static string Do(Action command)
    {
        command();
        return "Done.";
    }

    /// <summary>Often only a value is wrong, or missing.</summary>
    string Correct(string command) => AllHelp.Where(row => row.Split(' ')[0] == command).ToList() is [_, ..] forms
        ? Lines(["That value is wrong or missing. The command needs:", .. forms], "")
        : "That is not a command; \"help\" lists them.";

    /// <summary>A player who is online has it at once.</summary>
    string Give(string[] name, Action<Account> command) => With(name, account =>
    {
        // The change has to come first, or the profile that is sent would still show the old
        // state. "refuse" and "elsewhere" use With alone, as they close the session, and "win"
        // sends the profile itself.
        command(account);
        server.Profiles.SendOwn(account);
    });

    /// <summary>
    /// The command runs only if exactly one account has the name. If several share it, nothing is
    /// done and their usernames are listed, so that the operator can tell them apart.
    /// </summary>
    string With(string[] name, Action<Account> command) => server.Accounts.Called(Text(name)) switch
    {
        [] => $"No player is called {Text(name)}.",
        [var account] => Do(() => command(account)),
        var several => $"Several players are called {Text(name)}: {string.Join(", ", several.Select(account => account.Username))}",
    };
}
