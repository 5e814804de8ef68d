namespace Game;

/// <summary>What nearly every class needs, known by these names in all files. A restart in place replaces all but the last.</summary>
public static class Shared
{
    public static Multiplayersettings state => Multiplayersettings.instance;

    public static Socketconnection connection => Socketconnection.connection;

    public static Ownpurse purse => state.ownPurse;

    public static Socketevenetstracker tracker => Socketevenetstracker.instance;
}
