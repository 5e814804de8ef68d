/*
 * Holds the words, tone and busy state of a question, and turns taps on its two keys into Accepted
 * and Declined. The keys belong to the template, so they are wired up when that is applied, under
 * the names PART_YesKey and PART_NoKey. An answer is only passed on: closing the view or setting
 * IsBusy is left to whoever listens.
 */
using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Kit;

/// <summary>A sentence with up to two keys. A key without words is not shown.</summary>
public abstract class Asking : Widget
{
    public static readonly StyledProperty<string?> TitleProperty = AvaloniaProperty.Register<Asking, string?>(nameof(Title));

    public static readonly StyledProperty<string?> YesTextProperty = AvaloniaProperty.Register<Asking, string?>(nameof(YesText));

    public static readonly StyledProperty<string?> NoTextProperty = AvaloniaProperty.Register<Asking, string?>(nameof(NoText));

    public static readonly StyledProperty<Tone> YesToneProperty = AvaloniaProperty.Register<Asking, Tone>(nameof(YesTone), Tone.Go);

    /// <summary>
    /// AddOwner gives back Key's own property, so both classes share one identity, and a style or
    /// binding for it fits either.
    /// </summary>
    public static readonly StyledProperty<bool> IsBusyProperty = Key.IsBusyProperty.AddOwner<Asking>();

    public event EventHandler<RoutedEventArgs>? Accepted;

    public event EventHandler<RoutedEventArgs>? Declined;

    public string? Title
    {
        get => GetValue(TitleProperty);
        set => SetValue(TitleProperty, value);
    }

    public string? YesText
    {
        get => GetValue(YesTextProperty);
        set => SetValue(YesTextProperty, value);
    }

    public string? NoText
    {
        get => GetValue(NoTextProperty);
        set => SetValue(NoTextProperty, value);
    }

    public Tone YesTone
    {
        get => GetValue(YesToneProperty);
        set => SetValue(YesToneProperty, value);
    }

    /// <summary>The answer is on its way: the yes key waits and both ignore taps.</summary>
    public bool IsBusy
    {
        get => GetValue(IsBusyProperty);
        set => SetValue(IsBusyProperty, value);
    }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        // The event is read at the tap, so handlers added after the template are heard too. The
        // sender is this view, not the key.
        OnTap(e, "PART_YesKey", tap => Accepted?.Invoke(this, tap));
        OnTap(e, "PART_NoKey", tap => Declined?.Invoke(this, tap));
    }
}
