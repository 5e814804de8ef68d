using System.Globalization;
using System.Text;

namespace Start;

/// <summary>The one place that knows both the client and the server.</summary>
static class Program
{
    [STAThread]
    static int Main(string[] words)
    {
        WriteNumbersAlikeEverywhere();
        if (OperatingSystem.IsWindows())
            OpenConsoleToAllLetters();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Engine.Log.Output.Flush();
        switch (Arguments.Read(words))
        {
            case { Complaint: { } complaint }:
                Console.Error.WriteLine(complaint);
                return 2;
            case { WantsHelp: true }:
                Console.WriteLine(Arguments.Help);
                return 0;
            case { Serves: true } arguments:
                return LoneServer.RunAsync(arguments).GetAwaiter().GetResult();
            case var arguments:
                int status = WindowedGame.Run(arguments.WhereLinkIsAwaited(), out var next);
                return next is null ? status : NextStart.Begin(next);
        }
    }

    /// <summary>In the database, on the wire and in files. In Swedish or Arabic, for one, a minus is a sign that only people can read.</summary>
    static void WriteNumbersAlikeEverywhere()
    {
        var culture = (CultureInfo)CultureInfo.CurrentCulture.Clone();
        culture.NumberFormat = NumberFormatInfo.InvariantInfo;
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = culture;
    }

    /// <summary>It knows those of one language only, and turns all others into question marks. What a file or a program types is UTF-8.</summary>
    static void OpenConsoleToAllLetters()
    {
        Console.InputEncoding = Console.IsInputRedirected ? Encoding.UTF8 : Encoding.Unicode;
        Console.OutputEncoding = Encoding.UTF8;
    }
}
