/*
 * Runs one player's game from the opening of the folder to the closing of the window. Run takes
 * hold of the player's folder, starts the shared server unless another was named, opens the
 * display, and then joins client, devices and game loop before handing the thread to the window's
 * lifetime. If the folder is already held, the link or server address goes to the game that holds
 * it, and this one ends. A wish to start again is kept until everything has closed, and then goes
 * back to the caller.
 */
using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.ApplicationLifetimes;
using Avalonia.Threading;
using Engine;
using Game;
using Kit;
using SkiaSharp;

namespace Start;

/// <summary>The game in its window.</summary>
static class WindowedGame
{
    /// <param name="next">How to start again, for another server or in another folder.</param>
    public static int Run(Arguments arguments, out Arguments? next)
    {
        next = null;
        // Lambdas and local functions can't capture an out parameter, so they set this one, and it
        // is copied to next at the end.
        Arguments? following = null;
        Housekeeping.ShareOneHeap();
        var files = arguments.OpenPlayerFolder();
        // Held until Run returns, so the folder is free again before the caller starts the next
        // program.
        using var ownership = Handover.Enter(files, arguments.Link ?? arguments.Server?.AbsoluteUri, out bool isHeard);
        if (ownership is null)
            return EndBeside(arguments, isHeard);

        Log.Output = new LogFile(files, TimeProvider.System, Console.Error);
        // A server named in the arguments is used as it is; otherwise this game runs or joins the
        // one of this machine.
        var server = arguments.Server is null ? new HouseServer(arguments.Data, arguments.ServerFolders) : null;
        server?.Start();

        using var lifetime = new ClassicDesktopStyleApplicationLifetime { ShutdownMode = ShutdownMode.OnMainWindowClose };
        if (!OpenDisplay(lifetime))
        {
            // The server was started before the display, so it has to be ended here as well.
            End(server);
            return 1;
        }

        // The lifetime belongs to the window's thread, so the signal is passed on to it there.
        using var signals = new EndSignals(() => Dispatcher.UIThread.Post(() => lifetime.Shutdown()));
        // The loop is closed at the end of this block, before End stops the server that the client
        // talks to.
        using (var loop = new GameLoop(new GameThread(), TimeProvider.System))
        {
            // Unpacked on another thread while the devices and the window are set up; the Result
            // further down waits for it if need be.
            var icon = Task.Run(() => new WindowIcon(Art.Pixels("die-hero")));
            var media = new MediaThread();
            IScreenReader reader = OperatingSystem.IsLinux() ? new AccessibilityBus() : new SilentReader();
            Device.Open(new(files) { Speaker = media.Speaker, ScreenReader = reader, Microphone = media, Camera = media });
            Device.Preferences.OpenKeysAhead();
            if (arguments.Server is not null)
                Device.Web.Meet(new(TimeProvider.System, arguments.ServerFolders, files, arguments.Server));
            var window = OpenWindow(arguments.Player);
            // The address is given as a function because the house server has none at first, and
            // may get another when a different program takes over.
            Client.start(window, new(() => server?.Address ?? arguments.Server!.ToString())
            {
                logService = Logservice.fromEnvironment(),
                storeCountry = RegionInfo.CurrentRegion.TwoLetterISORegionName,
                commandForFriends = server is null ? "" : arguments.CommandForFriends,
                playElsewhere = origin => EndFor(arguments.At(origin)),
                startAgain = () => EndFor(arguments),
            });
            // It is called from the house server's own task, so the banner is posted to the game's
            // thread.
            server?.FriendsLost = () => loop.Thread.Post(() => Genericbanner.banner.hideNotificationBanner(
                "The server for friends on other computers has ended. Start it again, and they can come back.", Genericbanner.longSeconds, "offline"));
            GameLoop.AddForRun(new Housekeeping());
            if (arguments.PrintsTimings)
                GameLoop.AddForRun(new Timings());
            if (arguments.Link is not null)
                Signals.linkOpened.Raise(arguments.Link);

            // With this priority it waits its turn, so a window that is about to close hears nothing any more.
            Handover.Listen(files, address => Dispatcher.UIThread.Invoke(
                () =>
                {
                    Windowplace.comeBack(window);
                    // An empty address asks for no more than the window to come forward.
                    if (address != "")
                        loop.Thread.Post(() => Follow(address));
                },
                DispatcherPriority.Default));
            window.Opened += (_, _) => media.Start();
            window.Icon = icon.Result;
            window.drive(loop.Step).RestWith(loop);
            lifetime.MainWindow = window;

            // A server that has moved has mostly been recognised by now, and no window need open only to close again.
            if (Device.Web.Known is { BelongsElsewhere: true })
                following = arguments;
            else
                lifetime.Start();
        }

        End(server);
        next = following;
        return 0;

        void EndFor(Arguments nextStart)
        {
            // Set before quitting, as Run reads it once the window's lifetime has returned.
            following = nextStart;
            Desktop.current.quit();
        }

        // A link is passed on to the game. A bare server address restarts the game there, but is
        // ignored if it is the present server or the player is already signed in.
        void Follow(string address)
        {
            if (!Arguments.IsBareAddress(address))
                Signals.linkOpened.Raise(address);
            else if (new Uri(address) != arguments.Server && !Shared.connection.isAuthenticated)
                EndFor(arguments with { Server = new(address) });
        }
    }

    /// <summary>
    /// Tells why no second game opens. If the running game took over a link, nothing is logged and
    /// the result is 0; without a link it is still 0, but player 1 is told of --player 2. If nobody
    /// heard, the result is 1.
    /// </summary>
    static int EndBeside(Arguments arguments, bool isHeard)
    {
        if (!isHeard || arguments.Link is null)
            Log.Line($"Player {arguments.Player} is playing already: --player {arguments.Player + 1} opens another.");
        return isHeard ? 0 : 1;
    }

    /// <summary>
    /// Disposal runs on the thread pool, so it doesn't need the thread that is blocked here. After
    /// three seconds the wait is given up, and the program goes on to its end.
    /// </summary>
    static void End(HouseServer? server) =>
        Task.Run(() => server?.DisposeAsync().AsTask() ?? Task.CompletedTask).Wait(TimeSpan.FromSeconds(3));

    /// <summary>
    /// A failure is logged and returned as false, so Run can still end the server and exit with 1.
    /// </summary>
    static bool OpenDisplay(ClassicDesktopStyleApplicationLifetime lifetime)
    {
        // Trying OpenGL on a machine without a graphics card costs 60 MB and a tenth of a second, and ends in software anyway.
        var x11 = new X11PlatformOptions { UseRetainedFramebuffer = true, OverlayPopups = true };
        var windows = new Win32PlatformOptions { OverlayPopups = true };
        var mac = new AvaloniaNativePlatformOptions { OverlayPopups = true };
        if (!Directory.Exists("/dev/dri"))
            x11.RenderingMode = [X11RenderingMode.Software];
        try
        {
            OpenScreenFirst(App.builder().UsePlatformDetect().With(x11).With(windows).With(mac)).SetupWithLifetime(lifetime);
        }
        catch (Exception fault)
        {
            Log.Line($"The game can't open a window ({fault.GetBaseException().Message.Split('\n')[0]}): "
                + "where there is no screen, ./play makes a virtual one if DISPLAY is not set.");
            return false;
        }

        // A fault on the window's thread is logged and marked as handled; otherwise it would end
        // the game.
        Dispatcher.UIThread.UnhandledException += (_, unhandled) =>
        {
            Log.Fault(unhandled.Exception);
            unhandled.Handled = true;
        };
        return true;
    }

    /// <summary>Finding the system's letters takes as long as opening the screen, so both are done side by side.</summary>
    static AppBuilder OpenScreenFirst(AppBuilder builder)
    {
        _ = Task.Run(() => SKFontManager.Default);
        // Both initializers are set by UsePlatformDetect, so this method has to come after it in
        // the chain.
        var prepareDrawing = builder.RenderingSubsystemInitializer!;
        var openScreen = builder.WindowingSubsystemInitializer!;
        // They change places because setup runs the rendering step first: the screen opens while
        // the fonts are being found, and the drawing part follows.
        return builder.UseRenderingSubsystem(openScreen).UseWindowingSubsystem(prepareDrawing);
    }

    static GameWindow OpenWindow(int player)
    {
        var window = new GameWindow();
        // Tells the windows of several players apart: the second player's title ends in 2.
        if (player > 1)
            window.Title += $" {player}";
        var monitors = window.Screens.All.Select(screen => new Monitorarea(screen.WorkingArea, screen.Scaling, screen.IsPrimary));
        Windowplace.restore(window, [.. monitors]);
        return window;
    }
}
