using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>One message of a conversation. The own ones stand at the far side, in violet; an emoji stands free.</summary>
public sealed partial class BubbleView : UserControl
{
    const double freeSide = 64;
    const double round = 22;
    const double tail = 7;

    /// <summary>Null for a text. An emoji that this game doesn't know is shown as its text.</summary>
    readonly Emojikind? kind;

    internal BubbleView(Chatmessage message, bool beginsDay)
    {
        InitializeComponent();
        kind = Emojikind.all.ElementAtOrDefault(message.emoji);

        // A part that is only hidden would still be styled, and that is most of a bubble's cost.
        parts.Children.Remove(message.isNotice ? line : notice);
        if (!beginsDay)
            parts.Children.Remove(dayMark);
        day.say(TextBlock.TextProperty, () => Chattexts.nameOf(Chattexts.dayOf(message.updatedAt)));
        notice.Text = message.isNotice ? Words.ofLines(message.message) : null;
        time.Text = Chattexts.clockOf(message.updatedAt);
        takeSide(message.isOwn);
        if (kind is null)
            showText(message.message);
        else
            showEmoji(message);
    }

    /// <summary>Goes on with the emoji's dance that began at the given moment.</summary>
    public async Task dance(Component clock, DateTimeOffset began)
    {
        double passed = (GameLoop.Now - began).TotalSeconds;
        if (kind is null || passed >= kind.seconds)
            return;
        var pose = new MatrixTransform();
        emoji.RenderTransform = pose;
        await clock.Tween(kind.seconds - passed, part => pose.Matrix = kind.dance(double.Lerp(passed, kind.seconds, part)));
        pose.Matrix = Matrix.Identity;
    }

    void takeSide(bool isOwn)
    {
        slab.Tone = isOwn ? Tone.Mine : Tone.Card;
        slab.CornerRadius = isOwn ? new(round, round, tail, round) : new(round, round, round, tail);
        body.HorizontalAlignment = isOwn ? HorizontalAlignment.Right : HorizontalAlignment.Left;
        line.Margin = isOwn ? new Thickness(freeSide, 0, 0, 0) : new Thickness(0, 0, freeSide, 0);
        DockPanel.SetDock(faceKey, isOwn ? Dock.Right : Dock.Left);
    }

    void showText(string written)
    {
        text.showWritten(written);
        body.Children.Remove(dancer);
        dancer.Children.Remove(foot);
        words.Children.Add(foot);
    }

    void showEmoji(Chatmessage message)
    {
        body.Children.Remove(slab);
        emoji.Source = Art.Picture($"emoji-{message.emoji}");
    }
}
