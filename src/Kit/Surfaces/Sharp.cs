using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>Keeps what a control draws as a picture, at the scale of its window, so that it stays sharp when that is enlarged.</summary>
public static class Sharp
{
    public static readonly AttachedProperty<bool> IsCachedProperty =
        AvaloniaProperty.RegisterAttached<Control, bool>("IsCached", typeof(Sharp));

    static readonly AttachedProperty<bool> IsFollowedProperty =
        AvaloniaProperty.RegisterAttached<TopLevel, bool>("IsFollowed", typeof(Sharp));

    static Sharp()
    {
        IsCachedProperty.Changed.AddClassHandler<Control>((control, _) => Apply(control));
        RenewsOn<Image>(Image.SourceProperty);
    }

    public static bool GetIsCached(Control control) => control.GetValue(IsCachedProperty);

    public static void SetIsCached(Control control, bool isCached) => control.SetValue(IsCachedProperty, isCached);

    /// <summary>How much larger than designed the page is shown in a window.</summary>
    public static double ScaleOf(TopLevel window) =>
        Math.Max(.25, Math.Min(window.ClientSize.Width / Layers.PageWidth, window.ClientSize.Height / Layers.PageHeight));

    /// <summary>The window library renews a kept picture when a child changes, but not when the control's own drawing does.</summary>
    internal static void RenewsOn<T>(params AvaloniaProperty[] properties) where T : Control
    {
        foreach (var property in properties)
        {
            property.Changed.AddClassHandler<T>((control, _) =>
            {
                if (GetIsCached(control))
                    Apply(control);
            });
        }
    }

    static void Apply(Control control)
    {
        control.AttachedToVisualTree -= OnAttached;
        control.CacheMode = GetIsCached(control) ? new BitmapCache() : null;

        // The window library notices a new cache mode only when the control draws anew. Until then the old picture would stay in use.
        control.InvalidateVisual();
        if (!GetIsCached(control))
            return;

        control.AttachedToVisualTree += OnAttached;
        Fit(control);
    }

    static void OnAttached(object? control, VisualTreeAttachmentEventArgs e) => Fit((Control)control!);

    static void Fit(Control control)
    {
        if (TopLevel.GetTopLevel(control) is not { } window || control.CacheMode is not BitmapCache cache)
            return;

        cache.RenderAtScale = ScaleOf(window);
        if (window.GetValue(IsFollowedProperty))
            return;

        window.SetValue(IsFollowedProperty, true);
        window.SizeChanged += (_, _) => window.GetVisualDescendants().OfType<Control>().Where(GetIsCached).ToList().ForEach(Fit);
    }
}
