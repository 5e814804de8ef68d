using System.Runtime.CompilerServices;

namespace Server;

/// <summary>How often each player may do a thing: so many times within so many seconds.</summary>
sealed class Allowance(int times, double seconds)
{
    readonly ConditionalWeakTable<Player, Queue<DateTimeOffset>> _uses = [];

    public bool TryUse(Player player, DateTimeOffset now)
    {
        var uses = _uses.GetValue(player, _ => new());
        while (uses.TryPeek(out var oldest) && (now - oldest).TotalSeconds >= seconds)
            uses.Dequeue();
        if (uses.Count >= times)
            return false;
        uses.Enqueue(now);
        return true;
    }
}
