using Avalonia.Controls;

namespace Game;

/// <summary>The offer of a free six and a free undo: one key for both, or one for each.</summary>
public sealed partial class PropsofferView : UserControl
{
    public PropsofferView() => InitializeComponent();

    public void offer(bool bothAtOnce)
    {
        watchKey.IsVisible = bothAtOnce;
        eachKey.IsVisible = !bothAtOnce;
        showHeld();
    }

    public void showHeld()
    {
        show(sixKey, state.userHaveFreeSix);
        show(undoKey, state.userHaveFreeUndo);
        if (eachKey.IsVisible && (state.userHaveFreeSix || state.userHaveFreeUndo))
            noThanksKey.say("Start");

        static void show(Key key, bool isHeld)
        {
            key.IsEnabled = !isHeld;
            key.Icon = Art.Icon(isHeld ? "check" : "video");
        }
    }
}
