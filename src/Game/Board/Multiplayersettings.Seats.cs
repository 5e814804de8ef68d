namespace Game;

// Who sits at the board that is being joined or played.
public sealed partial class Multiplayersettings
{
    /// <summary>In the server's order.</summary>
    public IReadOnlyList<Boardplayer> boardPlayers
    {
        get;
        set
        {
            field = value;
            locationIds = [.. value.Select(player => player.locationId)];
        }
    } = [];

    /// <summary>The player may start a call on this board.</summary>
    public bool hasVideoCredit;

    /// <summary>The seats in play.</summary>
    public IReadOnlyList<int> locationIds { get; private set; } = [];

    /// <summary>The board asks in every frame, so this makes no garbage.</summary>
    public Boardplayer? playerAt(int seat)
    {
        for (int index = 0; index < boardPlayers.Count; index++)
        {
            if (boardPlayers[index].locationId == seat)
                return boardPlayers[index];
        }

        return null;
    }

    /// <summary>Takes a list of players over. The own seat is found by id: two players may well have one name.</summary>
    public void takePlayers(Payload players)
    {
        var seated = Boardplayer.readAll(players).Where(player => player.isSeated);
        boardPlayers = [.. seated.DistinctBy(player => player.locationId)];
        totalplayersinGame = boardPlayers.Count;
        if (boardPlayers.FirstOrDefault(player => player.isOwn) is not { } own)
            return;
        locationId = own.locationId;
        currentBestAmount = own.raw["betAmount"].Int ?? currentBestAmount;
        undoCounterInGame = own.raw["undoCount"].Int ?? undoCounterInGame;
        hasVideoCredit = own.raw["hasVideoCredit"].Flag ?? hasVideoCredit;
    }
}
