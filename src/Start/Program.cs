namespace Start;

/// <summary>The one place that knows both the client and the server.</summary>
static class Program
{
    [STAThread]
    static int Main(string[] words)
    {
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
                return WindowedGame.Run(arguments);
        }
    }
}
