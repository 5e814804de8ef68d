namespace Scenes;

/// <summary>The client that runs now, known by these names in every scene and test.</summary>
public static class Running
{
    public static Multiplayersettings State => Multiplayersettings.instance;

    public static Socketconnection Connection => Socketconnection.connection;

    public static Users Wallet => State.users;
}
