using Avalonia.Controls;

namespace Game;

public sealed record Changename(string name);

public sealed record Changegender(int gender);

public sealed record Bio(string bio);

public sealed record FlagChanged(int countryId);

public static class Profileedit
{
    const string eventName = "updateProfile";

    /// <summary>Takes the place of a waiting edit of the same field, and of no other.</summary>
    public static void send(string field, string json)
    {
        if (Userprofile.panel is { IsAlive: true, line: { } line })
        {
            line.update(json);
            return;
        }

        withdraw(field);
        state.send(eventName, json, Lasts.signIn);
    }

    public static void withdraw(string field) =>
        state.eventqueue.RemoveAll(entry => entry.eventName == eventName && Payload.Parse(entry.data).Has(field));

    /// <summary>Limits the field, and keeps "12/60" in the counter.</summary>
    public static void countIn(this Field field, TextBlock counter, int most)
    {
        field.MaxLength = most;
        counter.Text = $"0/{most}";
        field.onTyped(() => counter.Text = $"{field.Text?.Length ?? 0}/{most}");
    }

    /// <summary>Runs with the change itself; the field's own event comes some time later.</summary>
    public static void onTyped(this Field field, Action changed) => field.PropertyChanged += (_, change) =>
    {
        if (change.Property == TextBox.TextProperty)
            Log.Guard(changed);
    };
}
