using Avalonia.Input;

namespace Game.Tests;

/// <summary>Something that a player does.</summary>
sealed record Deed(string Name, Func<Life, bool> IsPossible, Action<Life> Do)
{
    /// <summary>How much more often than others it is done.</summary>
    public int Weight { get; init; } = 1;

    /// <summary>The player turns away from whatever is open or awaited.</summary>
    public bool TurnsAway { get; init; }

    /// <summary>Taps the first key wherever it is within reach, and each further one if it is there by then.</summary>
    /// <param name="keys">"Card *" stands for any key whose name begins so.</param>
    public static Deed Tapping(string name, params string[] keys) => new(name, life => life.CanTap(keys[0]), life => life.TapEach(keys));
}

static class Deeds
{
    /// <summary>They belong to every life.</summary>
    public static readonly IReadOnlyList<Deed> All =
    [
        // At home.
        Deed.Tapping("looks for a game for two", "2 Players", "Start") with { Weight = 6 },
        Deed.Tapping("looks for a game for four", "4 Players", "Start") with { Weight = 2 },
        Deed.Tapping("looks into the set-up panel", "2 Players"),
        Deed.Tapping("starts the game that is laid ready", "Start") with { Weight = 3 },
        Deed.Tapping("opens the clubs", "Clubs"),
        Deed.Tapping("opens the points", "Points"),
        Deed.Tapping("opens the shop", "Shop"),
        Deed.Tapping("opens the tutorial", "Settings", "Tutorial"),

        // On the way to a game. The key comes only after a while.
        new("waits for the game", life => life.IsOnTheWay, life => life.Wait(5)) { Weight = 4 },
        new("gives the search up", life => life.IsOnTheWay && life.CanTap("Back"), life => life.TapEach("Back")) { Weight = 20, TurnsAway = true },

        // At the board.
        new("plays", life => life.IsAtTable, life => life.Play()) { Weight = 3 },
        new("is near the end of the game", life => life.IsAtTable, life => life.BringNearTheEnd()) { Weight = 2 },
        new("is near a new level", life => life.IsAtTable, life => life.ComeNearALevel()) { Weight = 2 },
        Deed.Tapping("leaves the game", "Leave the game", "Leave"),
        Deed.Tapping("plays again", "Play again") with { Weight = 4 },

        // Anywhere.
        Deed.Tapping("goes back", "Back") with { Weight = 4, TurnsAway = true },
        Deed.Tapping("closes it", "Close") with { Weight = 2, TurnsAway = true },
        new("presses Escape", _ => true, life => life.Game.Press(PhysicalKey.Escape)),
        new("taps anything", life => life.Keys.Count > 0, life => life.TapAnything()) { Weight = 2 },
        Deed.Tapping("goes home", "Home") with { Weight = 2, TurnsAway = true },
        Deed.Tapping("goes back to the lobby", "Back to the lobby") with { Weight = 2, TurnsAway = true },
        Deed.Tapping("collects", "Collect") with { Weight = 2 },
        Deed.Tapping("claims", "Claim") with { Weight = 2 },
        Deed.Tapping("declines", "No thanks"),
        new("sees the ad through", _ => Adstep.isOnScreen, life => life.SeeAdThrough()) { Weight = 20 },
        new("waits", _ => true, life => life.Wait(4)),
    ];
}
