using System.Runtime.InteropServices;

namespace Server;

/// <summary>How many connections the system lets this program have open: to it, each is a file.</summary>
static class OpenFiles
{
    /// <summary>The program's own. Without any left it would end.</summary>
    const int Own = 256;

    const int KindOnLinux = 7;
    const int KindOnMac = 8;

    /// <summary>MacOS grants no more to a program that asks for all.</summary>
    const ulong MostOnMac = 10_240;

    static int Kind => OperatingSystem.IsMacOS() ? KindOnMac : KindOnLinux;

    /// <summary>Most systems let a program begin with a thousand, and have many more if it asks.</summary>
    /// <returns>So many connections it may have from now on.</returns>
    public static int RaiseLimit()
    {
        if (OperatingSystem.IsWindows() || GetLimit(Kind, out var limit) != 0)
            return int.MaxValue;

        var raised = limit with { Now = OperatingSystem.IsMacOS() ? Math.Min(limit.Most, MostOnMac) : limit.Most };
        if (raised.Now > limit.Now && SetLimit(Kind, raised) == 0)
            limit = raised;
        return Math.Max(0, (int)Math.Min(limit.Now, int.MaxValue) - Own);
    }

    [DllImport("libc", EntryPoint = "getrlimit")]
    static extern int GetLimit(int kind, out Limit limit);

    [DllImport("libc", EntryPoint = "setrlimit")]
    static extern int SetLimit(int kind, in Limit limit);

    [StructLayout(LayoutKind.Sequential)]
    record struct Limit(ulong Now, ulong Most);
}
