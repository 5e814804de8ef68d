namespace Rules.Tests;

static class Positions
{
    /// <summary>A position from words such as "b0=48 r2=7": colour, pawn and square. "b!" says that blue has captured.</summary>
    public static Position Of(string words, Mode mode = Mode.Classic, bool isTeam = false)
    {
        var position = Position.Start(mode, isTeam, []);
        foreach (string word in words.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            position = word[1] == '!' ? position.WithCapture(Seat(word)) : position.With(Seat(word), Pawn(word), int.Parse(word[3..]));
        return position;
    }

    public static Move Move(string pawn, int value) => new(Seat(pawn), Pawn(pawn), value);

    public static string Name(int? pawnId) => pawnId is { } id ? $"{"brgy"[id / 4]}{id % 4}" : "";

    static int Seat(string word) => "brgy".IndexOf(word[0]);

    static int Pawn(string word) => word[1] - '0';
}
