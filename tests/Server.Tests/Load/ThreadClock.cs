/*
 * Asks libc for the processor time of the calling thread, and on Windows takes the elapsed time of
 * Stopwatch instead. Only the difference between two readings on the same thread tells anything.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Server.Tests;

/// <summary>The time that the running thread has really worked: a busy machine doesn't make it run faster.</summary>
static class ThreadClock
{
    const int ClockOnLinux = 3;
    const int ClockOnMac = 16;

    public static TimeSpan Now
    {
        get
        {
            if (OperatingSystem.IsWindows())
                return Stopwatch.GetElapsedTime(0);
            _ = GetTime(OperatingSystem.IsMacOS() ? ClockOnMac : ClockOnLinux, out var time);
            return TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000.0);
        }
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    static extern int GetTime(int clock, out Moment time);

    /// <summary>
    /// libc writes straight into these fields, so their order and their pointer-sized width must
    /// stay.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    readonly struct Moment
    {
        public readonly nint Seconds;
        public readonly nint Nanoseconds;
    }
}
