using System.Runtime.CompilerServices;
using Avalonia.Automation.Peers;
using Avalonia.Controls;

namespace Game;

/// <summary>
/// On Linux the window library tells a screen reader only of a focus whose whole way down from the window that reader has asked for
/// before, and none does. So the way is laid here, ahead of the library's own handler.
/// </summary>
sealed class WindowPeer : WindowAutomationPeer
{
    const string Node = "Avalonia.FreeDesktop.AtSpi.AtSpiNode, Avalonia.FreeDesktop.AtSpi";
    const string Nodes = $"System.Collections.Generic.IReadOnlyList`1[[{Node}]]";

    AutomationPeer? lastFocus;

    public WindowPeer(Window window) : base(window)
    {
        FocusChanged += followFocus;

        // This is made when a reader comes, and what has taken the focus before that it never hears of.
        tellFocus(isFollowed: false);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_focus")]
    static extern ref Control? toldFocus(WindowBaseAutomationPeer window);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "FocusChanged")]
    static extern ref EventHandler? focusHandlers(WindowBaseAutomationPeer window);

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "EnsureChildren")]
    [return: UnsafeAccessorType(Nodes)]
    static extern object childrenOf([UnsafeAccessorType(Node)] object node);

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "get_Peer")]
    static extern AutomationPeer peerOf([UnsafeAccessorType(Node)] object node);

    void followFocus(object? sender, EventArgs e)
    {
        layWayToFocus();
        bool isBack = GetFocus() == lastFocus;

        // A short wait takes the keyboard from a panel and gives it back. Nobody has to hear the whole panel again.
        if (isBack && GetFocus() is ControlAutomationPeer { Owner: Layers.Sheet })
            return;
        tellFocus(isFollowed: ((Window)Owner).IsActive && !isBack);
    }

    /// <param name="isFollowed">The reader says it by itself. It doesn't if the focus was nowhere meanwhile, and has come back.</param>
    void tellFocus(bool isFollowed)
    {
        Device.Announcer.Forget(this);
        if (GetFocus() is not { } focused)
            return;
        lastFocus = focused;
        string name = focused.GetName();
        if (isFollowed && name != "")
            Device.Announcer.NoteReading(name);
        else if (name != "")
            Device.Announcer.Say(name, this);
    }

    void layWayToFocus()
    {
        object? node = focusHandlers(this)?.GetInvocationList()[^1].Target;
        if (!OperatingSystem.IsLinux() || node is null or WindowPeer)
            return;

        // A clicked key often takes its page away before a reader has asked for the name, and "button" is all that would be heard.
        if (toldFocus(this) is Key { WasPointedAt: true })
            toldFocus(this) = null;

        var way = new Stack<AutomationPeer>();
        for (var peer = GetFocus(); peer is not null && peer != this; peer = peer.GetParent())
            way.Push(peer);
        while (node is not null && way.TryPop(out var next))
            node = ((IEnumerable<object>)childrenOf(node)).FirstOrDefault(child => peerOf(child) == next);
    }
}
