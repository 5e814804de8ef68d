using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Kit;

/// <summary>A text field that can say what is wrong with it, and tells when Enter is pressed.</summary>
public class Field : TextBox
{
    public static readonly StyledProperty<string?> ErrorProperty = AvaloniaProperty.Register<Field, string?>(nameof(Error));

    public Field() => ContextFlyout = new FieldMenu(this);

    public event EventHandler<RoutedEventArgs>? Submitted;

    /// <summary>One line below the field. It goes away as soon as the text changes.</summary>
    public string? Error
    {
        get => GetValue(ErrorProperty);
        set => SetValue(ErrorProperty, value);
    }

    protected override Type StyleKeyOverride => typeof(TextBox);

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
            Error = null;
        else if (change.Property == ErrorProperty)
            DataValidationErrors.SetErrors(this, string.IsNullOrEmpty(Error) ? null : [Error]);
    }
}
