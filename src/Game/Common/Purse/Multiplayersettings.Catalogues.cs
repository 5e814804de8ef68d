namespace Game;

public sealed partial class Multiplayersettings
{
    public IReadOnlyList<Dices> dicesFromServer = [];
    public IReadOnlyList<Boardskins> boardSkinsFromServer = [];

    public bool dicePopulated => dicesFromServer.Count > 0;
}
