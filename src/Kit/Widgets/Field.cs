using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Controls.Presenters;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Input.Platform;
using Avalonia.Interactivity;
using Avalonia.Media;
using Avalonia.VisualTree;
using Engine;
using Wire;

namespace Kit;

/// <summary>A text field that can say what is wrong with it, and tells when Enter is pressed.</summary>
public class Field : TextBox
{
    public static readonly StyledProperty<string?> ErrorProperty = AvaloniaProperty.Register<Field, string?>(nameof(Error));

    static readonly char[] LineBreaks = ['\n', '\r', '\v', '\f', '\u0085', '\u2028', '\u2029'];

    static readonly TimeSpan NoBlinking = TimeSpan.FromDays(1);

    Control? _lines;
    TextPresenter? _letters;

    /// <summary>Windows brings an emoji in two halves. The first waits for the other.</summary>
    string _half = "";

    public Field()
    {
        ContextFlyout = new FieldMenu(this);
        PastingFromClipboard += TakeClipboard;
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

    /// <summary>The player writes here next: at once, or when what covers it has gone. A finger may want to see what the keyboard would cover.</summary>
    /// <param name="isNewPage">A screen reader follows the keyboard past all that the page has to say, so it is given that.</param>
    public void WriteOn(bool isNewPage = false)
    {
        if (this.FindAncestorOfType<Layers>() is not { IsTouched: false } || this.FindAncestorOfType<Layers.Sheet>() is not { } page)
            return;
        if (page.IsCovered)
            page.ComeBackTo(Begin);
        else
            Begin();

        bool Begin()
        {
            if (isNewPage)
                Device.Announcer.Say(ControlAutomationPeer.CreatePeerForElement(page).GetName(), page);
            return Focus();
        }
    }

    protected override AutomationPeer OnCreateAutomationPeer() => new Peer(this);

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        _lines = e.NameScope.Find<Control>("PART_ScrollViewer");
        FollowScript();
        _letters = e.NameScope.Find<TextPresenter>("PART_TextPresenter");
    }

    /// <summary>Whoever clicks on something while they write, writes on. Only another field takes the keyboard then.</summary>
    protected override void OnLosingFocus(FocusChangingEventArgs e)
    {
        base.OnLosingFocus(e);
        bool isClick = e is { NavigationMethod: NavigationMethod.Pointer, NewFocusedElement: not TextBox };
        if (isClick && this.FindAncestorOfType<Layers>() is { IsTouched: false })
            e.TryCancel();
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        if (GoesThroughWords(e) && _lines?.FlowDirection == FlowDirection.RightToLeft)
        {
            // The window library goes on with the right arrow in every script.
            var turned = new KeyEventArgs
            {
                RoutedEvent = KeyDownEvent,
                Key = e.Key == Avalonia.Input.Key.Left ? Avalonia.Input.Key.Right : Avalonia.Input.Key.Left,
                KeyModifiers = e.KeyModifiers,
            };
            base.OnKeyDown(turned);
            e.Handled = turned.Handled;
            return;
        }

        bool isAlone = e.KeyModifiers == KeyModifiers.None;
        if (e.Key != Avalonia.Input.Key.Enter || AcceptsReturn || (isAlone && Submitted is null))
        {
            base.OnKeyDown(e);
            return;
        }

        // With Shift it is meant to begin a line, and the view's main key must not take it either.
        e.Handled = true;
        if (isAlone)
            Submitted?.Invoke(this, e);
    }

    protected override void OnTextInput(TextInputEventArgs e)
    {
        string text = _half + e.Text;
        _half = text != "" && char.IsHighSurrogate(text[^1]) ? text[^1..] : "";
        e.Text = Fitting(text[..^_half.Length]);
        base.OnTextInput(e);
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
            if (string.IsNullOrEmpty(Error))
                return;
            Device.Announcer.Say(Error, this);

            // Nobody mends a wrong code: the next one takes its place.
            if (Classes.Contains("code"))
                SelectAll();
        }
    }

    static bool GoesThroughWords(KeyEventArgs press) => press.Key is Avalonia.Input.Key.Left or Avalonia.Input.Key.Right
        && Application.Current?.PlatformSettings?.HotkeyConfiguration.WholeWordTextActionModifiers is { } keys && press.KeyModifiers.HasFlag(keys);

    /// <summary>The window library would paste only the first line.</summary>
    async void TakeClipboard(object? sender, RoutedEventArgs e)
    {
        e.Handled = true;
        try
        {
            if (TopLevel.GetTopLevel(this)?.Clipboard is { } clipboard)
                OnTextInput(new() { Text = await clipboard.TryGetTextAsync() });
        }
        catch (Exception fault)
        {
            Log.Fault(fault);
        }
    }

    /// <summary>On one line, and no more than there is room for. The window library would cut an emoji in two.</summary>
    string Fitting(string text)
    {
        if (!AcceptsReturn)
            text = string.Join(' ', text.Split(LineBreaks, StringSplitOptions.RemoveEmptyEntries));
        return MaxLength == 0 ? text : TypedText.StartOf(text, MaxLength - (Text ?? "").Length + SelectedText.Length);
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
