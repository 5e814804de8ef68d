using Avalonia.Controls;

namespace Game;

public sealed record Changename(string name);

public sealed record Changegender(int gender);

public sealed record Bio(string bio);

public sealed record FlagChanged(int countryId);

/// <summary>What has been given to a line, and can be taken back until it has left.</summary>
public sealed record Outgoing(Func<bool> hasLeft, Action withdraw)
{
    /// <summary>The line has ended with its scene, before this had left.</summary>
    public Func<bool> isStranded { get; init; } = () => false;
}

public static class Profileedit
{
    public const string eventName = "updateProfile";

    /// <summary>Null: the main connection.</summary>
    public static Profileline? line => Userprofile.panel is { IsAlive: true } panel ? panel.line : null;

    /// <summary>Takes the place of a waiting edit of the same field, and of no other.</summary>
    public static Outgoing send(string field, string json)
    {
        if (line is { } other)
            return other.update(json);

        var queue = state.eventqueue;
        queue.RemoveAll(entry => entry.eventName == eventName && Payload.Parse(entry.data).Has(field));
        var edit = state.send(eventName, json, Lasts.signIn);
        return new(() => !queue.Contains(edit), () => queue.Remove(edit));
    }

    /// <summary>Limits the field, and keeps "12/60" in the counter.</summary>
    public static void countIn(this Field field, TextBlock counter, int most)
    {
        field.MaxLength = most;
        counter.Text = $"0/{most}";
        field.onTyped(() => counter.Text = $"{field.Text?.Length ?? 0}/{most}");
    }
}
