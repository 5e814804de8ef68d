using Avalonia;
using Avalonia.Automation;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>Screen readers keep the names they have heard, so they are told of each new one.</summary>
static class Spoken
{
    // They would speak the name of the class in place of a name that is missing or empty.
    static Spoken() => AutomationProperties.ClassNameOverrideProperty.OverrideDefaultValue<Control>(" ");

    public static void FollowChanges()
    {
        AutomationProperties.NameProperty.Changed.AddClassHandler<Control>((control, _) => Rename(control));
        AutomationProperties.NameProperty.Changed.AddClassHandler<Image>((picture, _) => LetBeHeard(picture));
        ToolTip.TipProperty.Changed.AddClassHandler<Key>((key, _) => Rename(key));
        ContentControl.ContentProperty.Changed.AddClassHandler<Button>((button, _) => Rename(button));
        TextBlock.TextProperty.Changed.AddClassHandler<TextBlock>((text, _) =>
        {
            Rename(text);
            Rename(text.FindAncestorOfType<Key>());
        });
    }

    /// <summary>Pictures are passed over, but one with a name says what the number beside it counts.</summary>
    static void LetBeHeard(Image picture)
    {
        bool isNamed = !string.IsNullOrEmpty(AutomationProperties.GetName(picture));
        AutomationProperties.SetControlTypeOverride(picture, isNamed ? AutomationControlType.Image : null);
        AutomationProperties.SetAccessibilityView(picture, isNamed ? AccessibilityView.Content : AccessibilityView.Default);
    }

    static void Rename(Control? control)
    {
        if (control is not null && ControlAutomationPeer.FromElement(control) is { } peer)
            peer.RaisePropertyChangedEvent(AutomationElementIdentifiers.NameProperty, null, peer.GetName());
    }
}
