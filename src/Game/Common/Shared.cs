namespace Game;

/// <summary>What nearly every class needs, known by these names in all files. A restart in place replaces the first two.</summary>
public static class Shared
{
    public static Multiplayersettings state => Multiplayersettings.instance;

    public static Socketconnection connection => Socketconnection.connection;

    public static Socketevenetstracker tracker => Socketevenetstracker.instance;
}
