namespace Game;

/// <summary>"leaveBoard": gives a seat up, in a waiting room or in the game.</summary>
public sealed record Leaveboard(int locationId)
{
    public const string tooLateToLeave = "The game began before you could leave.";

    public static string request(int seat) => Json.write(new Leaveboard(seat), Connectionrecords.Default.Leaveboard);
}
