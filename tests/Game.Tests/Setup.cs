using Avalonia;
using Avalonia.Headless;

[assembly: AvaloniaTestApplication(typeof(Game.Tests.Setup))]
[assembly: AvaloniaTestIsolation(AvaloniaTestIsolationLevel.PerAssembly)]

// The client's managers are single instances: one game at a time in a process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Game.Tests;

public static class Setup
{
    public static AppBuilder BuildAvaloniaApp() => Drawing.Headless();
}
