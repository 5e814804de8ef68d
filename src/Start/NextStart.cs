using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine;

namespace Start;

/// <summary>Starts the program once more when its window has closed, with other words.</summary>
static class NextStart
{
    /// <summary>
    /// The new program takes the place of this one where the system can do that, so that whoever started it still waits for the
    /// right one. It returns only if it could not, or has started another beside this one.
    /// </summary>
    public static int Begin(Arguments arguments)
    {
        string program = Environment.ProcessPath!;
        // Started as "dotnet zozi.dll", the program's own file is the first word.
        string[] own = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        string[] words = [.. own, .. arguments.Words()];
        if (Housekeeping.HasCLibrary)
        {
            Log.Output.Flush();
            string?[] all = [program, .. words, null];
            _ = Replace(Marshal.StringToCoTaskMemUTF8(program), [.. all.Select(Marshal.StringToCoTaskMemUTF8)]);
        }

        try
        {
            using var started = Process.Start(program, words);
            return 0;
        }
        catch (System.ComponentModel.Win32Exception fault)
        {
            Log.Line($"The game could not start again: {fault.Message}");
            return 1;
        }
    }

    /// <param name="words">They end with a null.</param>
    [DllImport(Housekeeping.CLibrary, EntryPoint = "execv")]
    static extern int Replace(nint path, nint[] words);
}
