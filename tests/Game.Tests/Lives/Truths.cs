/*
 * Holds the rules that a simulated life is measured by. Each truth pairs a name with a check that
 * reads the Life and returns a description of what is wrong, or null while the rule holds. Checks
 * that compare the program with the server are marked NeedsCalm where messages still on their way
 * could make the two differ for a moment. Names listed in NotYet mark truths whose breach is known
 * and fails no test.
 */
namespace Game.Tests;

/// <summary>Something that must hold.</summary>
/// <param name="Wrong">Says what is wrong, or nothing.</param>
sealed record Truth(string Name, Func<Life, string?> Wrong)
{
    /// <summary>While answers are under way it may be otherwise.</summary>
    public bool NeedsCalm { get; init; }
}

/// <summary>
/// A truth is known by its name, and a name need not be unique: PropsReachGame stands for two
/// checks, so listing it in NotYet would speak of both.
/// </summary>
static class Truths
{
    public const string NothingFails = "No step fails";
    public const string BetHasItsGame = "Every bet has its game, or comes back";
    public const string PropsReachGame = "What ads have earned reaches a game, once";
    public const string PlayerIsAtBoard = "Who sits in a running game is at the board";
    public const string SeatIsSeen = "Who has a seat sees it, and nobody else does";
    public const string RoomIsLeft = "Who has left a club's room is gone from it";
    public const string ClubsAreTrue = "The clubs show what the player has there";
    public const string ListsAreWhole = "No list is called empty that is not";
    public const string SuccessIsNoFailure = "Nothing is called failed that was done";
    public const string HomeIsReached = "There is always a way home";
    public const string NothingWaits = "No sign of waiting without a reason";
    public const string NobodyIsBlamed = "No blame on a line that stands";
    public const string NothingOpens = "No page opens for what was given up";
    public const string PursesAgree = "Every purse shows the same";
    public const string PurseIsBalance = "The purse is the balance";
    public const string NothingVanishes = "Nothing leaves the purse but what was paid";

    /// <summary>What is known to be wrong today. The truths in this list are looked at, and fail no test.</summary>
    public static readonly IReadOnlyList<string> NotYet = [];

    /// <summary>
    /// Three checks do without calm and hold at any moment: NothingFails, NothingOpens and
    /// PursesAgree, which compares the purses with each other and not with the server. ClubsAreTrue
    /// joins two checks by ??, so a club left out is looked for only when no wrong tie was found,
    /// and one finding at most is told.
    /// </summary>
    public static readonly IReadOnlyList<Truth> All =
    [
        new(NothingFails, life => life.Fault),
        new(BetHasItsGame, life => life.Bets.UnheardGame) { NeedsCalm = true },
        new(PropsReachGame, life => life.Props.Lost) { NeedsCalm = true },
        new(PropsReachGame, life => life.Props.DifferentAtBoard) { NeedsCalm = true },
        new(PlayerIsAtBoard, life => life.Bets.MissedGame) { NeedsCalm = true },
        new(SeatIsSeen, life => life.Bets.UnseenSeat) { NeedsCalm = true },
        new(RoomIsLeft, life => Lists.RoomLeftBehind(life)) { NeedsCalm = true },
        new(ClubsAreTrue, life => Lists.WrongTie(life) ?? Lists.ClubLeftOut(life)) { NeedsCalm = true },
        new(ListsAreWhole, life => Lists.CalledEmpty(life)) { NeedsCalm = true },
        new(SuccessIsNoFailure, life => life.Failures.Untrue) { NeedsCalm = true },
        new(NothingWaits, life => Signs.OfWaiting(life.Game)) { NeedsCalm = true },
        new(NobodyIsBlamed, life => Signs.OfBlame(life.Game)) { NeedsCalm = true },
        new(NothingOpens, life => life.Pages.Opened),
        new(PursesAgree, life => life.Purses.Difference),
        new(PurseIsBalance, life => life.Purses.DifferenceFromServer) { NeedsCalm = true },
        new(NothingVanishes, life => life.Purses.Vanished) { NeedsCalm = true },
    ];
}
