namespace Game.Tests;

/// <summary>Something that befalls the player. What it does to the wire holds until the next calm.</summary>
sealed record Trouble(string Name, Action<Life> Strike);

static class Troubles
{
    public static readonly IReadOnlyList<Trouble> All =
    [
        new("has a slow line", life => life.Wire.Delay(null, 14, Way.ToClient)),
        new("has a line that is a little slow", life => life.Wire.Delay(null, 3, Way.ToClient)),
        new("loses all lines for a moment", life => life.Wire.Cut()),
        new("is offline", life => life.Wire.IsOffline = true),
        new("is online again", life => life.Wire.IsOffline = false),
        new("is killed, and starts again", life => life.Restart()),
        new("sleeps", life => life.Game.Sleep(20)),
        new("sees midnight pass", life => life.PassMidnight()),
    ];
}
