using Avalonia;
using Avalonia.Automation;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.VisualTree;
using Engine;

namespace Kit;

/// <summary>Screen readers keep the names they have heard, so they are told of each new one.</summary>
sealed class Spoken
{
    static readonly AttachedProperty<string?> KnownNameProperty = AvaloniaProperty.RegisterAttached<Spoken, Control, string?>("KnownName");

    // They would speak the name of the class in place of a name that is missing or empty.
    static Spoken() => AutomationProperties.ClassNameOverrideProperty.OverrideDefaultValue<Control>(" ");

    public static void FollowChanges()
    {
        AutomationProperties.NameProperty.Changed.AddClassHandler<Control>((control, change) => Rename(control, change.OldValue));
        AutomationProperties.NameProperty.Changed.AddClassHandler<Image>((picture, _) => LetBeHeard(picture));
        Shows.BadgeProperty.Changed.AddClassHandler<Key>((key, _) => Rename(key));
        Shows.BadgeProperty.Changed.AddClassHandler<TabStripItem>((tab, _) => SayBadge(tab));
        ContentControl.ContentProperty.Changed.AddClassHandler<TabStripItem>((tab, _) => SayBadge(tab));
        SelectingItemsControl.SelectionChangedEvent.AddClassHandler<TabStrip>(SayChosen);
        ToolTip.TipProperty.Changed.AddClassHandler<Key>((key, _) => Rename(key));
        ContentControl.ContentProperty.Changed.AddClassHandler<Button>((button, _) => Rename(button));
        TextBlock.TextProperty.Changed.AddClassHandler<TextBlock>((text, change) =>
        {
            Rename(text, change.OldValue);
            Rename(text.FindAncestorOfType<Key>());
        });
    }

    /// <summary>The player has opened another tab, or a key on some page has led to it.</summary>
    static void SayChosen(TabStrip tabs, SelectionChangedEventArgs change)
    {
        if (tabs.IsEffectivelyVisible && change.RemovedItems.Count > 0 && tabs.SelectedItem is TabStripItem { Content: string name })
            Device.Announcer.Say(name, tabs);
    }

    static void SayBadge(TabStripItem tab) =>
        AutomationProperties.SetName(tab, Explanation.Joined(tab.Content as string, Explanation.Of(tab)));

    /// <summary>Pictures are passed over, but one with a name says what the number beside it counts.</summary>
    static void LetBeHeard(Image picture)
    {
        bool isNamed = !string.IsNullOrEmpty(AutomationProperties.GetName(picture));
        AutomationProperties.SetControlTypeOverride(picture, isNamed ? AutomationControlType.Image : null);
        AutomationProperties.SetAccessibilityView(picture, isNamed ? AccessibilityView.Content : AccessibilityView.Default);
    }

    /// <summary>Words that are set anew are gone for an instant. The name that comes back is the old one, and nobody has to hear it again.</summary>
    public static void Rename(Control? control, object? oldName = null)
    {
        if (control is null || ControlAutomationPeer.FromElement(control) is not { } peer)
            return;
        if (control.GetValue(KnownNameProperty) is null)
            control.SetValue(KnownNameProperty, oldName as string);
        if (string.IsNullOrWhiteSpace(peer.GetName()))
            Frames.OfRun.After(0, () => Tell(control, peer));
        else
            Tell(control, peer);
    }

    /// <summary>What is about to go has no news.</summary>
    static void Tell(Control control, AutomationPeer peer)
    {
        string name = peer.GetName();
        if (name == control.GetValue(KnownNameProperty) || control.FindAncestorOfType<Layers.Sheet>() is { IsLeaving: true })
            return;
        control.SetValue(KnownNameProperty, name);
        peer.RaisePropertyChangedEvent(AutomationElementIdentifiers.NameProperty, null, name);
        if (control.IsFocused)
            Device.Announcer.NoteReading(name);
    }
}
