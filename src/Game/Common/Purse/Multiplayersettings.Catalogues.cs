namespace Game;

public sealed partial class Multiplayersettings
{
    public IReadOnlyList<Dices> dicesFromServer = [];
    public IReadOnlyList<Boardskins> boardSkinsFromServer = [];

    public bool dicePopulated => dicesFromServer.Count > 0;

    /// <summary>None for a dice that the catalogue doesn't know.</summary>
    public Dices? diceOf(string? id) => dicesFromServer.FirstOrDefault(dice => dice.id == id);

    /// <summary>The file name of the dice's pictures; empty for an unknown dice, which shows the plain one.</summary>
    public string getdiceNameById(string? id) => diceOf(id)?.imageName ?? "";
}
