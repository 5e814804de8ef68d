using System.Runtime.InteropServices;

namespace Start;

/// <summary>Hears when the system wants the program to end: at a logout, with its terminal, or by Ctrl+C.</summary>
sealed class EndSignals : IDisposable
{
    readonly Action _end;
    readonly PosixSignalRegistration[] _heard;

    /// <param name="end">Called on another thread. The program then has to end by itself.</param>
    public EndSignals(Action end)
    {
        _end = end;
        _heard = [.. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }.Select(signal => PosixSignalRegistration.Create(signal, Hear))];
    }

    public void Dispose() => Array.ForEach(_heard, signal => signal.Dispose());

    void Hear(PosixSignalContext signal)
    {
        signal.Cancel = true;
        _end();

        // Unless it was Ctrl+C, Windows ends the program as soon as this returns.
        if (OperatingSystem.IsWindows() && signal.Signal != PosixSignal.SIGINT)
            Thread.Sleep(Timeout.Infinite);
    }
}
