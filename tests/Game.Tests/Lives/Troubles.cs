/*
 * Gives the troubles that can be struck into a simulated life, each a name for reports and an
 * action on the Life. Some act on its wire, by a delay, a cut, a forced answer or no connection at
 * all; the others restart the program or the server, let time pass, or have the player go on
 * elsewhere.
 */
namespace Game.Tests;

/// <summary>Something that befalls the player. What it does to the wire holds until the next trouble, or the calm at the end.</summary>
sealed record Trouble(string Name, Action<Life> Strike);

static class Troubles
{
    /// <summary>
    /// The HTTP status of a service that is unavailable for the moment.
    /// </summary>
    const int Busy = 503;

    /// <summary>
    /// The first entry has an empty action, because the wire is only disturbed until the next
    /// trouble: striking it leaves nothing but the end of the one before.
    /// </summary>
    public static readonly IReadOnlyList<Trouble> All =
    [
        new("has a sound line again", _ => { }),
        new("has a very slow line", life => life.Wire.Delay(null, 14, Way.ToClient)),
        new("has a slow line", life => life.Wire.Delay(null, 7, Way.ToClient)),
        new("has a line that is a little slow", life => life.Wire.Delay(null, 2, Way.ToClient)),
        new("hears nothing for a while", life => life.Wire.Delay(null, 9, Way.ToClient, times: 1)),
        new("loses all lines for a moment", life => life.Wire.Cut()),
        new("loses the line with the next answer", life => life.Wire.CutAt(null, Way.ToClient)),
        new("is offline", life => life.Wire.IsOffline = true),
        new("meets a page that the server can't give just now", life => life.Wire.Answer(life.AnyPageOfServer, Busy, times: 1)),
        new("is killed, and starts again", life => life.Restart()),
        new("sleeps", life => life.Game.Sleep(20)),
        new("plays on another computer, and comes back", life => life.PlayElsewhere()),
        new("meets a server that starts anew", life => life.Game.World.Restart()),
        new("sees midnight pass", life => life.PassMidnight()),
        new("sees a week pass", life => life.PassMidnight(more: 7)),
    ];
}
