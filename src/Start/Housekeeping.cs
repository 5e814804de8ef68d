using System.Globalization;
using System.Runtime.InteropServices;
using Engine;
using Game;

namespace Start;

/// <summary>Keeps the program's memory near what the screen needs. Left alone, the garbage collector would let closed pages pile up.</summary>
sealed class Housekeeping : Component
{
    public const string CLibrary = "libc.so.6";

    const int MostHeapsOption = -8;
    const int NotNeeded = 4;
    const int WorthTidying = 16 << 20;

    /// <summary>By then the thread that draws has let go of the old scene too, and the new one has hardly begun to move.</summary>
    const int FramesAfterChange = 3;

    public static readonly bool HasCLibrary = OperatingSystem.IsLinux() && NativeLibrary.TryLoad(CLibrary, out _);

    long _heldWhenTidy;

    /// <summary>Nobody notices the moment that it takes while nothing moves and nobody is heard.</summary>
    bool IsWorthwhile => GameLoop.Current.Rest.WasUnbroken && Environment.WorkingSet - _heldWhenTidy > WorthTidying
        && !GameLoop.Current.Components.Any(component => component is VoiceRoom);

    /// <summary>Linux's C library gives each thread a heap of its own, and what one of them frees is of no use to the others.</summary>
    public static void ShareOneHeap()
    {
        if (HasCLibrary)
            _ = SetHeapOption(MostHeapsOption, 1);
    }

    /// <summary>Holds nobody up for longer than some milliseconds.</summary>
    public static void CollectBeside() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

    /// <summary>
    /// Tables and pictures have been unpacked from the program's file, and much code is for the start alone. Whatever is used again comes
    /// back by itself.
    /// </summary>
    /// <param name="isDrawn">Until the first picture stands, it waits for the code that is taken away.</param>
    static void LetGoOfFiles(bool isDrawn)
    {
        if (!HasCLibrary)
            return;
        foreach (string part in File.ReadLines("/proc/self/maps"))
        {
            bool isOwn = part.EndsWith(Environment.ProcessPath!, StringComparison.Ordinal);
            bool isCode = isDrawn && part.Contains(" r-xp ") && (isOwn || part.Contains(".so"));
            if (!isCode && !(isOwn && part.Contains(" r--p ")))
                continue;

            var ends = part.Split(' ')[0].Split('-').Select(end => nuint.Parse(end, NumberStyles.HexNumber)).ToList();
            // The small parts without code hold addresses that were filled in at the start, and would be lost.
            if (isCode || ends[1] - ends[0] > WorthTidying / 2)
                _ = Advise(ends[0], ends[1] - ends[0], NotNeeded);
        }
    }

    protected override void Started()
    {
        LetGoOfFiles(isDrawn: false);
        _ = Timings.WhenDrawn(() => LetGoOfFiles(isDrawn: true));
        Run(TidyWhenWorthwhile);
    }

    async Task TidyWhenWorthwhile()
    {
        while (true)
        {
            var scene = Scenemanager.active;
            await Until(() => Scenemanager.active != scene || IsWorthwhile);
            if (Scenemanager.active == scene)
            {
                await Task.Run(() => ClearAway(GCCollectionMode.Forced));
                continue;
            }

            for (int frame = 0; frame < FramesAfterChange; frame++)
                await NextFrame();
            await Task.Run(GiveBack);
        }
    }

    /// <summary>The next page of the scene gets what the closed ones have held. To ask the system for it anew would keep that page waiting.</summary>
    void ClearAway(GCCollectionMode mode)
    {
        LetGoOfFiles(isDrawn: true);
        GC.Collect(GC.MaxGeneration, mode, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        _heldWhenTidy = Environment.WorkingSet;
    }

    void GiveBack()
    {
        ClearAway(GCCollectionMode.Aggressive);
        if (HasCLibrary)
            _ = TrimHeap(spareBytes: 0);
    }

    [DllImport(CLibrary, EntryPoint = "mallopt")]
    static extern int SetHeapOption(int option, int value);

    [DllImport(CLibrary, EntryPoint = "malloc_trim")]
    static extern int TrimHeap(nuint spareBytes);

    [DllImport(CLibrary, EntryPoint = "madvise")]
    static extern int Advise(nuint start, nuint length, int advice);
}
