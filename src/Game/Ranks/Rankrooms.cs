/*
 * Wraps a view in a room-level panel and leads both the panel's dismissal and the room's Back
 * event to the same local close.
 */
using Avalonia.Controls;

namespace Game;

static class Rankrooms
{
    /// <summary>A page that its back key and Escape simply close.</summary>
    public static PanelAnimManager<TView> of<TView>(Component owner, Func<TView> build, Func<TView, Room> roomOf) where TView : Control
    {
        // Starts as null because close must capture the variable before the panel that it closes
        // exists.
        PanelAnimManager<TView>? panel = null;
        return panel = new(owner, Level.Room, buildWithBackKey) { onDismiss = close };

        void close() => panel!.close();

        TView buildWithBackKey()
        {
            var view = build();
            roomOf(view).Back += (_, _) => close();
            return view;
        }
    }
}
