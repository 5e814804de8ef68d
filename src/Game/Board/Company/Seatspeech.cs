/*
 * Shows a seat's chat line and emoji as two Speech children of one stack, each hidden until
 * needed. showLine and showEmoji fill their child, let popUp place the stack at the seat's anchor,
 * and restart a routine on the shared clock that hides the child again. The old routine has to be
 * stopped each time, or it would hide the newer content too early.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>What one seat says: at most one bubble and one emoji. A new one takes the place of the old, and gets its full time.</summary>
public sealed class Seatspeech : StackPanel
{
    const double bubbleSeconds = 6;
    const double emojiSize = 68;
    const double narrowest = 86;
    const double widest = 250;
    const double tailFromEdge = 43;

    readonly Component clock;
    readonly SeatPanel seat;
    readonly TextBlock text = new() { FontSize = 17, LineHeight = 25, TextWrapping = TextWrapping.Wrap };
    readonly Image picture = new() { Width = emojiSize, Height = emojiSize };
    readonly Speech Chatbubble, emoji;
    Routine? reading, dancing;

    public Seatspeech(Component clock, SeatPanel seat)
    {
        this.clock = clock;
        this.seat = seat;
        Chatbubble = speechOf(text);
        emoji = speechOf(picture);
        text.HorizontalAlignment = HorizontalAlignment.Center;
        AutomationProperties.SetLiveSetting(text, AutomationLiveSetting.Polite);
    }

    public string? shownLine => Chatbubble.IsVisible ? text.Text : null;

    public int? shownEmoji { get; private set; }

    /// <summary>How far it reaches into the board at this moment.</summary>
    public double reach => Chatbubble.IsVisible || emoji.IsVisible ? Bounds.Height : 0;

    public void showLine(string line)
    {
        // A new line removes the emoji, while a new emoji leaves the line standing.
        disableEmoji();
        text.showLine(Chatlines.shortened(line));
        AutomationProperties.SetName(text, $"{seat.name}: {Chatlines.wordsOf(line)}");
        popUp(Chatbubble);
        reading?.Stop();
        reading = clock.After(bubbleSeconds, hideLine);
    }

    public void hideLine() => Chatbubble.IsVisible = false;

    public void showEmoji(int index)
    {
        var kind = Emojikind.all[index];
        // The mirror is multiplied in after the dance, so on right seats the movement is turned
        // round along with the picture.
        var facing = Matrix.CreateScale(seat.isRight && kind.turnsRound ? -1 : 1, 1);
        var pose = new MatrixTransform();
        shownEmoji = index;
        picture.Source = Art.Picture($"emoji-{index}");
        picture.RenderTransform = pose;
        picture.say(AutomationProperties.NameProperty, () => $"{seat.name}: {kind.name()}");
        // Reads the name that the line before has just set, so the two must keep this order.
        Device.Announcer.Say(AutomationProperties.GetName(picture)!, picture);
        popUp(emoji);
        dancing?.Stop();
        dancing = clock.Run(async () =>
        {
            await clock.Tween(kind.seconds, part => pose.Matrix = kind.dance(part * kind.seconds) * facing);
            disableEmoji();
        });
    }

    void disableEmoji()
    {
        dancing?.Stop();
        shownEmoji = null;
        emoji.IsVisible = false;
    }

    Speech speechOf(Control content)
    {
        var speech = new Speech { Child = content, MinWidth = narrowest, MaxWidth = widest, IsVisible = false };
        // The width is known only after layout, and the tail's place is a share of it.
        speech.SizeChanged += (_, _) => aimTail(speech);
        Children.Add(speech);
        return speech;
    }

    void aimTail(Speech speech)
    {
        // A width of 172 gives 43 / 172 = 0.25, or 0.75 on a right seat. Before layout the width
        // is 0, and the minimum of 86 avoids dividing by it.
        double part = tailFromEdge / Math.Max(narrowest, speech.Bounds.Width);
        speech.TailAt = seat.isRight ? 1 - part : part;
        speech.RenderTransformOrigin = new RelativePoint(speech.TailAt, seat.isAbove ? 0 : 1, RelativeUnit.Relative);
    }

    /// <summary>The bubble stands next to the face, and an emoji that comes while it is shown beyond it.</summary>
    void popUp(Speech speech)
    {
        var tip = seat.speechAnchor;
        speech.HorizontalAlignment = seat.isRight ? HorizontalAlignment.Right : HorizontalAlignment.Left;
        HorizontalAlignment = speech.HorizontalAlignment;
        VerticalAlignment = seat.isAbove ? VerticalAlignment.Top : VerticalAlignment.Bottom;
        // Takes off the tail's own distance, so that the tail and not the bubble's edge meets the
        // anchor: a tip at 100 on the left gives a margin of 57.
        double side = (seat.isRight ? Layers.PageWidth - tip.X : tip.X) - tailFromEdge;
        Margin = seat.isAbove ? new Thickness(side, tip.Y, side, 0) : new Thickness(side, 0, side, Layers.PageHeight - tip.Y);
        // The stack hangs from the top for upper seats and stands on the bottom for lower ones, so
        // the place next to the face is first or last.
        Children.Move(Children.IndexOf(Chatbubble), seat.isAbove ? 0 : 1);
        speech.PointsUp = seat.isAbove;
        speech.IsVisible = true;
        // Needed even when the size stays the same, as SizeChanged is not raised then.
        aimTail(speech);
        clock.Run(speech.Pop);
    }
}
