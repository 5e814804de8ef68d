namespace Game;

// Who sits at the board that is being joined or played.
public sealed partial class Ownboard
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

    /// <summary>"A" or "B". Partners sit opposite each other, and which pair has which letter is the server's to say.</summary>
    public string teamOf(int seat)
    {
        var named = boardPlayers.FirstOrDefault(player => player.team is "A" or "B");
        bool isWithNamed = Rules.Seats.Team(seat) == Rules.Seats.Team(named?.locationId ?? 0);
        return isWithNamed == (named?.team != "B") ? "A" : "B";
    }

    /// <summary>Takes a list of players over. The own seat is found by id: two players may well have one name.</summary>
    public void takePlayers(Payload players)
    {
        var seated = Boardplayer.readAll(players).Where(player => player.isSeated);
        boardPlayers = [.. seated.DistinctBy(player => player.locationId)];
        totalplayersinGame = boardPlayers.Count;
        locationId = boardPlayers.FirstOrDefault(player => player.isOwn)?.locationId ?? locationId;
        takeOwnTerms(players);
    }

    /// <summary>Takes bet, undos and credit from the own entry of a list, and leaves the seats as they are.</summary>
    public void takeOwnTerms(Payload players)
    {
        if (Boardplayer.readAll(players).Find(player => player.isOwn) is not { } own)
            return;
        terms = terms with { betAmount = own.raw["betAmount"].Int ?? terms.betAmount };
        undoCounterInGame = own.raw["undoCount"].Int ?? undoCounterInGame;
        hasVideoCredit = own.raw["hasVideoCredit"].Flag ?? hasVideoCredit;
        state.users.gamesWithExtras = own.raw["gamesWithExtras"].Int ?? state.users.gamesWithExtras;
    }
}
