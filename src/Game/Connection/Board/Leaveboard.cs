using System.Text.Json.Serialization;

namespace Game;

/// <summary>"leaveBoard": gives a seat up, in a waiting room or in the game.</summary>
/// <param name="isSearch">The player gives a search up, and knows of no game. Should one run already, they want to play it.</param>
public sealed record Leaveboard(
    int locationId,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] bool isSearch = false)
{
    public const string tooLateToLeave = "The game began before you could leave.";

    public static string request(int seat, bool isSearch = false) =>
        Json.write(new Leaveboard(seat, isSearch), Connectionrecords.Default.Leaveboard);
}
