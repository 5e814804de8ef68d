/*
 * Gives the engine one static place to reach the machine, filled from a setup that a player's
 * program or a test can vary. Only the data folder must be given; the rest has defaults.
 * Device.Open copies the setup's parts and builds Preferences, Web, Pictures and Announcer from
 * them. Until it has run, the properties of Device are null although their types don't say so.
 */
using System.Net.WebSockets;

namespace Engine;

/// <summary>What differs between a player's machine and a test's.</summary>
public sealed record DeviceSetup(DataFolder Files)
{
    /// <summary>
    /// Unseeded by default; a Random with a fixed seed makes the draws repeatable.
    /// </summary>
    public Random Chance { get; init; } = new();

    /// <summary>Where the player keeps pictures, texts …</summary>
    public Func<Environment.SpecialFolder, string> OwnFolder { get; init; } =
        kind => Environment.GetFolderPath(kind, Environment.SpecialFolderOption.DoNotVerify);

    public ISpeaker Speaker { get; init; } = new SilentSpeaker();

    public IScreenReader ScreenReader { get; init; } = new SilentReader();

    /// <summary>
    /// The default opens as itself, stays in the state Missing and never calls back, so callers
    /// need no null check.
    /// </summary>
    public IMicrophone Microphone { get; init; } = new MissingDevice();

    public ICamera Camera { get; init; } = new MissingDevice();

    public INetwork Network { get; init; } = new SystemNetwork();

    public HttpMessageHandler? Http { get; init; }

    public Func<Uri, CancellationToken, Task<WebSocket>>? Dial { get; init; }
}

/// <summary>The machine as the game sees it.</summary>
public static class Device
{
    public static DataFolder Files { get; private set; } = null!;

    public static Func<Environment.SpecialFolder, string> OwnFolder { get; private set; } = null!;

    public static Preferences Preferences { get; private set; } = null!;

    public static Web Web { get; private set; } = null!;

    public static INetwork Network { get; private set; } = null!;

    public static PictureLoader Pictures { get; private set; } = null!;

    public static ISpeaker Speaker { get; private set; } = null!;

    public static Announcer Announcer { get; private set; } = null!;

    public static IMicrophone Microphone { get; private set; } = null!;

    public static ICamera Camera { get; private set; } = null!;

    public static Random Chance { get; private set; } = null!;

    /// <summary>Called once, after the frame loop was made. All is closed with the loop.</summary>
    public static void Open(DeviceSetup setup)
    {
        Files = setup.Files;
        OwnFolder = setup.OwnFolder;
        // AddForRun needs GameLoop.Current and runs Created before it returns. On the first Open,
        // whatever is assigned further down is still null at that moment.
        Preferences = GameLoop.AddForRun(new Preferences(Files));
        Web = new Web(GameLoop.Current, setup.Http, setup.Dial);
        // Takes the Web and Files set above, so it has to come after both.
        Pictures = new PictureLoader(GameLoop.Current, Web, Files);
        Network = setup.Network;
        Speaker = setup.Speaker;
        Announcer = GameLoop.AddForRun(new Announcer(setup.ScreenReader));
        Microphone = setup.Microphone;
        Camera = setup.Camera;
        Chance = setup.Chance;
    }
}
