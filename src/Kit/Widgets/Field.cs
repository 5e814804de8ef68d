using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Controls.Presenters;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Interactivity;
using Engine;

namespace Kit;

/// <summary>A text field that can say what is wrong with it, and tells when Enter is pressed.</summary>
public class Field : TextBox
{
    public static readonly StyledProperty<string?> ErrorProperty = AvaloniaProperty.Register<Field, string?>(nameof(Error));

    static readonly TimeSpan NoBlinking = TimeSpan.FromDays(1);

    Control? _lines;
    TextPresenter? _letters;

    public Field()
    {
        ContextFlyout = new FieldMenu(this);
        Idle.FollowWhileSeen(this, RestCaretIfUnattended);
    }

    public event EventHandler<RoutedEventArgs>? Submitted;

    /// <summary>One line below the field. It goes away as soon as the text changes.</summary>
    public string? Error
    {
        get => GetValue(ErrorProperty);
        set => SetValue(ErrorProperty, value);
    }

    protected override Type StyleKeyOverride => typeof(TextBox);

    protected override AutomationPeer OnCreateAutomationPeer() => new Peer(this);

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        _lines = e.NameScope.Find<Control>("PART_ScrollViewer");
        FollowScript();
        _letters = e.NameScope.Find<TextPresenter>("PART_TextPresenter");
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        if (e.Key != Avalonia.Input.Key.Enter || AcceptsReturn || Submitted is null)
        {
            base.OnKeyDown(e);
            return;
        }

        e.Handled = true;
        Submitted(this, e);
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == TextProperty)
        {
            Error = null;
            FollowScript();
        }
        else if (change.Property == ErrorProperty)
        {
            DataValidationErrors.SetErrors(this, string.IsNullOrEmpty(Error) ? null : [Error]);
            if (!string.IsNullOrEmpty(Error))
                Device.Announcer.Say(Error, this);
        }
    }

    /// <summary>The text runs the way of its first letter, else "Hello!" would read "!Hello" on an Arabic page.</summary>
    void FollowScript()
    {
        char first = (Text ?? "").FirstOrDefault(char.IsLetter);
        if (first == default)
            _lines?.ClearValue(FlowDirectionProperty);
        else
            _lines?.FlowDirection = Lettering.DirectionOf($"{first}");
    }

    /// <summary>Each blink is a frame. The caret stays lit.</summary>
    void RestCaretIfUnattended()
    {
        var interval = GameLoop.IsUnattended ? NoBlinking : CaretBlinkInterval;
        if (_letters is null || _letters.CaretBlinkInterval == interval)
            return;

        _letters.CaretBlinkInterval = interval;
        if (IsFocused)
            _letters.ShowCaret();
    }

    sealed class Peer(Field field) : TextBoxAutomationPeer(field)
    {
        protected override string GetNameCore() => Explanation.Joined(base.GetNameCore(), Explanation.Of(field));

        /// <summary>Readers say it up to three times, and most fields are named by it already.</summary>
        protected override string? GetPlaceholderTextCore() => null;
    }
}
