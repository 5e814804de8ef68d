namespace Game;

public static class Codelinks
{
    /// <summary>True if a link stands in the place of the code. The panel has closed then, and the link is being followed.</summary>
    public static bool handsOverLink(this PanelAnimManager<CodeentryView> panel)
    {
        if (Gamelink.addressIn(panel.view.typed) is not { } address)
            return false;
        panel.close();
        Signals.linkOpened.Raise(address);
        return true;
    }
}
