namespace Game;

// What the start-up gate has found out.
public sealed partial class Multiplayersettings
{
    /// <summary>There is no maintenance, so the player may sign in.</summary>
    public bool miantanceChecked;

    /// <summary>This version is too old to play.</summary>
    public bool updateRequired;

    /// <summary>What the operator says about the new version.</summary>
    public string updateMessage = "";

    public bool ramadanthemeEnable, eidthemeEnable;

    /// <summary>The moving notice; empty for none.</summary>
    public string circularMessageFromServer = "";
}
