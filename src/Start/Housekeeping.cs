using System.Runtime.InteropServices;
using Engine;
using Game;

namespace Start;

/// <summary>Keeps the program's memory near what the scene on the screen needs.</summary>
sealed class Housekeeping : Component
{
    const string CLibrary = "libc.so.6";
    const int MostHeapsOption = -8;

    /// <summary>By then the thread that draws has let go of the old scene too, and the new one has hardly begun to move.</summary>
    const int FramesAfterChange = 3;

    static readonly bool HasCLibrary = OperatingSystem.IsLinux() && NativeLibrary.TryLoad(CLibrary, out _);

    /// <summary>Linux's C library gives each thread a heap of its own, and what one of them frees is of no use to the others.</summary>
    public static void ShareOneHeap()
    {
        if (HasCLibrary)
            _ = SetHeapOption(MostHeapsOption, 1);
    }

    protected override void Started() => Run(async () =>
    {
        while (true)
        {
            var scene = Scenemanager.active;
            await Until(() => Scenemanager.active != scene);
            for (int frame = 0; frame < FramesAfterChange; frame++)
                await NextFrame();
            await Task.Run(FreeOldScene);
        }
    });

    /// <summary>Its views have grown old with it. Left alone, the garbage collector would let several scenes pile up.</summary>
    static void FreeOldScene()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        if (HasCLibrary)
            _ = TrimHeap(spareBytes: 0);
    }

    [DllImport(CLibrary, EntryPoint = "mallopt")]
    static extern int SetHeapOption(int option, int value);

    [DllImport(CLibrary, EntryPoint = "malloc_trim")]
    static extern int TrimHeap(nuint spareBytes);
}
