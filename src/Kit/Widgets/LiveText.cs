using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.VisualTree;
using Engine;

namespace Kit;

/// <summary>
/// A text with a LiveSetting is read out when it comes into view and when it changes there: by its name, if it has one.
/// If it is covered before its turn to be said has come, that waits until it is seen again.
/// </summary>
sealed class LiveText(TextBlock text)
{
    bool _isFollowed;
    string? _heard;

    /// <summary>One that can't be seen is only there to be looked up.</summary>
    bool IsInView => AutomationProperties.GetLiveSetting(text) != AutomationLiveSetting.Off
        && text is { IsEffectivelyVisible: true, Opacity: > 0 }
        && text.FindAncestorOfType<Layers.Sheet>() is not { IsHeard: false };

    public static void ReadAll() =>
        AutomationProperties.LiveSettingProperty.Changed.AddClassHandler<TextBlock>((text, _) =>
            text.AttachedToVisualTree += new LiveText(text).Follow);

    void Follow(object? sender, VisualTreeAttachmentEventArgs e)
    {
        _heard = null;
        if (_isFollowed)
            return;
        _isFollowed = true;
        Frames.Each(_ => _isFollowed = Look());
    }

    /// <summary>False once the text has left the page.</summary>
    bool Look()
    {
        bool isOnPage = text.IsAttachedToVisualTree();
        string? words = !isOnPage || !IsInView ? null : AutomationProperties.GetName(text) is { Length: > 0 } name ? name : text.Text;
        if (!string.IsNullOrEmpty(words) && words != _heard)
            Device.Announcer.Say(words, this);
        else if (text.FindAncestorOfType<Layers.Sheet>() is { IsCovered: true })
            Device.Announcer.Forget(this);
        _heard = words;
        return isOnPage;
    }
}
