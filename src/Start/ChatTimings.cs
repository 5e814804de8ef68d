/*
 * Prints a line with a moment's name and the time in milliseconds for input and for what is drawn
 * after it. Input is reported at once, while a shown tab or a changed message count is reported
 * only after drawing.
 */
using System.Diagnostics;
using Avalonia.Input;
using Avalonia.Interactivity;
using Engine;
using Game;

namespace Start;

/// <summary>Tells the bench when the player clicked or pressed Enter, and when the chat's pages and messages were drawn.</summary>
sealed class ChatTimings : Component
{
    int _messages;

    /// <summary>All programs on a machine share this clock.</summary>
    static string Milliseconds => $"{Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 1000)}";

    static string? OpenRoom => Chatthreadsmanager.instance.openedThreadId;

    protected override void Started()
    {
        // Tunnelling handlers run on the way down from the window, before the control that was hit
        // can mark the event as handled.
        Client.window.AddHandler(InputElement.PointerReleasedEvent, (_, _) => Say("clicked"), RoutingStrategies.Tunnel);
        Client.window.AddHandler(InputElement.KeyDownEvent, OnKey, RoutingStrategies.Tunnel);
        Signals.tabShown.Listen(this, _ => SayWhenDrawn("tab"));
        Chatthreadsmanager.changed.Listen(this, LookAtOpenRoom);
    }

    static void Say(string moment) => Console.WriteLine($"{moment} {Milliseconds}");

    static void OnKey(object? window, KeyEventArgs stroke)
    {
        if (stroke.Key == Key.Enter)
            Say("entered");
    }

    void LookAtOpenRoom()
    {
        // No open room counts as 0, so opening one that has messages is a change too.
        int messages = OpenRoom is null ? 0 : Database.instance.getThreadMessageCount(OpenRoom);
        if (messages != _messages)
            SayWhenDrawn("talk");
        _messages = messages;
    }

    void SayWhenDrawn(string moment) => Run(async () =>
    {
        await NextFrame();
        // Say reads the clock inside the callback, so the line bears the time of the drawing and
        // not of the signal.
        await Timings.WhenDrawn(() => Say(moment));
    });
}
