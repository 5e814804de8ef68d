using Rules;

namespace Scenes;

// The page round the table: the waiting room and the end of a game.
public sealed partial class Testgame
{
    /// <summary>From home: creates a private board with the smallest bet and waits alone in its room.</summary>
    public Testgame Host(string mode = "Classic", bool inTeams = false)
    {
        SetUp("Private", mode);
        if (inTeams)
            Tap("Play in teams of two");
        Tap("Raise the bet");
        Tap("Start");
        PassUntil(() => Scenemanager.onBoard);
        Pass(.5);
        ServerBoard = World.Server.Boards.Of(Account)!;
        return this;
    }

    /// <summary>Another person comes to the newest private board by its code.</summary>
    public ScriptedPlayer Admit(string name)
    {
        var guest = World.Join();
        Pass(.2);
        guest.Account.Name = name;
        int code = World.Server.Boards.All.Last(board => board.Terms.IsAmongFriends).Code;
        Act(() => guest.Emit("joinPrivateBoard", $$"""{"code":"{{code}}"}"""));
        Pass(.5);
        return guest;
    }

    /// <summary>Brings the last own pawn home. In a team game the partner's are there already.</summary>
    public Testgame Finish()
    {
        int seat = Board.ownSeat;
        int[][] pawns = [[], [], [], []];
        pawns[seat] = [Squares.Final(seat) - 1, .. Enumerable.Repeat(Squares.Final(seat), Seats.PawnsEach - 1)];
        if (ServerBoard.Terms.IsTeam)
            pawns[Seats.Partner(seat)] = [.. Enumerable.Repeat(Squares.Final(Seats.Partner(seat)), Seats.PawnsEach)];
        Arrange(new Turn(seat), pawns).Roll(1);
        PlayUntil(() => State.board.gameEndDispalyed, 20);
        Pass(.5);
        return this;
    }

    /// <summary>By the key on the board, and yes to its question.</summary>
    public void Leave()
    {
        Tap("Leave the game");
        Tap("Leave");
    }

    /// <summary>Tells the client a result that the server has not reached. The seats are given by place.</summary>
    public Testgame Announce(int[] seats, int[] shares, string name = "gameEnded", string more = "")
    {
        string[] places = ["first", "second", "third", "fourth"];
        string ByPlace(int[] values) => string.Join(",", places.Zip(values, (place, value) => $"\"{place}\":{value}"));
        Hear(name, $$"""{"positions":{{{ByPlace(seats)}}},"prizes":{{{ByPlace(shares)}}}{{more}}}""").Pass(.4);
        return this;
    }

    /// <summary>The server says something unasked.</summary>
    public Testgame Hear(string name, string json = "{}")
    {
        Act(() => World.Wire.Send(name, json));
        Pass(.1);
        return this;
    }
}
