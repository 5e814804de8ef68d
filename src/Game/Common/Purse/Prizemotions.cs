/*
 * Staggers the entrance of controls by their opacity alone, so they keep their room in the layout
 * while hidden.
 */
using Avalonia.Controls;

namespace Game;

public static class Prizemotions
{
    const double secondsBetweenPrizes = .12;

    /// <summary>Hides the prizes, and lets them appear one after the other.</summary>
    public static async Task popInTurn(this Component owner, IEnumerable<Control> prizes)
    {
        // Copied, because the caller's collection may change during the waits, as Rewardcard's
        // tiles do.
        var waiting = prizes.ToList();
        waiting.ForEach(prize => prize.Opacity = 0);
        foreach (var prize in waiting)
        {
            await owner.Seconds(secondsBetweenPrizes);
            prize.Opacity = 1;
            _ = prize.Pop();
            Sounds.sounds.playEmojiSound();
        }
    }
}
