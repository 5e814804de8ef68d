/*
 * Tests the ways into a game among friends: typing or pasting a code, hosting a private board, and
 * making or cancelling a team. Other players come from World.Join and send their messages
 * directly, while the tested player works the real panels, mostly through EnterCode. A test then
 * compares State.board with what the friend had chosen, or counts the requests that reached the
 * server. Some messages are dropped beforehand to show that the way still ends at the board or at
 * home.
 */
using Avalonia.Input;

namespace Game.Tests;

// Games among friends: codes, teams and private boards.
public sealed partial class JoiningTests
{
    /// <summary>
    /// Both players bear one name, so a seat looked up by name could turn out to be the owner's.
    /// The guest must get seat 2, opposite the owner.
    /// </summary>
    [AvaloniaFact]
    public void A_partner_of_the_same_name_keeps_their_own_seat()
    {
        using var game = Testgame.AtHome();
        var owner = game.World.Join();
        game.Pass(.2);
        owner.Account.Name = game.Account.Name;
        owner.Emit("createTeam", """{"modeType":"arrow","betAmount":2000}""");
        game.Pass(.2);

        game.EnterCode("Team Up", owner.Last("teamCreated")["code"].Text!);
        // Four players at 2,000 each make the 8K.
        game.PassUntil(() => game.Sees("REWARD  8K"));
        game.PassUntil(() => Scenemanager.onBoard);
        Assert.Equal((2, true, "arrow", 2000), (State.board.locationId, State.board.isTeam, State.board.modeType, State.board.currentBestAmount));
    }

    /// <summary>
    /// A message named in lost is dropped each time it comes, so the board has to be reached
    /// without it.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(1, null)]
    [InlineData(2, null)]
    [InlineData(3, null)]
    [InlineData(1, "boardJoined")]
    [InlineData(1, "boardTotalPlayers")]
    [InlineData(1, "profileSent")]
    public void A_code_leads_to_the_friends_board(int friends, string? lost)
    {
        using var game = Testgame.AtHome();
        var host = game.World.Join();
        game.Pass(.2);
        host.Emit("createPrivateBoard", """{"modeType":"quick","betAmount":2000}""");
        game.Pass(.2);
        string code = host.Last("privateBoardCreated")["code"].Text!;
        // Starts at 1 because the host is already seated. With three friends the loop adds two,
        // and the tested player makes four.
        for (int seated = 1; seated < friends; seated++)
        {
            var friend = game.World.Join();
            game.Pass(.2);
            friend.Emit("joinPrivateBoard", $$"""{"code":"{{code}}"}""");
        }

        if (lost is not null)
            game.World.Wire.Drop(lost);
        game.EnterCode("Private", code);
        game.PassUntil(() => Scenemanager.onBoard);
        Assert.Equal((true, "quick", 2000), (State.board.isPrivate, State.board.modeType, State.board.currentBestAmount));
        Assert.Equal((friends + 1, code), (State.board.totalplayersinGame, $"{State.board.privateGameCode}"));
    }

    /// <summary>
    /// Nobody else joins this world, so the board must count three players without any other
    /// person.
    /// </summary>
    [AvaloniaFact]
    public void A_player_alone_on_the_server_can_start_a_game_of_three()
    {
        using var game = Testgame.AtHome();
        game.StartBoard("Private");
        game.PassUntil(() => State.board.totalplayersinGame == 3);
        game.Pass(20);
        game.Tap("Start");
        game.PassUntil(() => game.CanTap("Roll the dice"));
        Assert.Equal([0, 1, 2], State.board.locationIds.Order());
    }

    /// <summary>
    /// All three messages that tell of the board are dropped before the code is entered. What comes
    /// after them, once the host starts, has to be enough to open it.
    /// </summary>
    [AvaloniaFact]
    public void A_game_whose_every_announcement_was_lost_is_found_by_its_turns()
    {
        using var game = Testgame.AtHome();
        var host = game.World.Join();
        game.Pass(.2);
        host.Emit("createPrivateBoard", """{"modeType":"quick","betAmount":0}""");
        game.Pass(.2);
        foreach (string name in new[] { "boardJoined", "boardTotalPlayers", "gameStarted" })
            game.World.Wire.Drop(name);
        game.EnterCode("Private", host.Last("privateBoardCreated")["code"].Text!);
        game.Pass(.5);
        host.Emit("startGame");
        game.PassUntil(() => Scenemanager.onBoard, atMost: 40);
    }

    /// <summary>
    /// The last number tells whether the code was refused at the field (0) or by the server (1).
    /// Eleven nines are all digits, yet exceed what a 32-bit integer holds, and are refused at
    /// once. Arabic digits count as digits and are sent.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Private", "", "Enter Game code", 0)]
    [InlineData("Private", "12a", "A game code has only digits", 0)]
    [InlineData("Private", "99999999999", "A game code has only digits", 0)]
    [InlineData("Private", "٤٧١١", "No game has this code", 1)]
    [InlineData("Team Up", "", "Enter Team code", 0)]
    [InlineData("Team Up", "  ", "No game has this code", 1)]
    public void A_bad_code_is_explained_below_its_field(string kind, string code, string reason, int requests)
    {
        using var game = Testgame.AtHome();
        game.EnterCode(kind, code);
        game.Pass(.3);
        Assert.Equal(reason, game.Find<Field>().Error);
        Assert.Equal(requests, game.World.Wire.Received(kind == "Private" ? "joinPrivateBoard" : "joinTeam").Count);
        Assert.True(game.CanTap("OK"));
    }

    /// <summary>
    /// Both numbers look like codes, and guessing could lead to the wrong game, so nothing is sent.
    /// </summary>
    [AvaloniaFact]
    public void Of_two_numbers_in_a_sentence_none_is_taken_for_the_code()
    {
        using var game = Testgame.AtHome();
        game.EnterCode("Private", "Not 525235 any more, we are in 144326 now");
        game.Pass(.3);

        Assert.Empty(game.World.Wire.Received("joinPrivateBoard"));
    }

    /// <summary>
    /// The 20 and the 30 of the time are numbers too, but do not compete with the long one: exactly
    /// one request goes out, with 471108.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Private", "joinPrivateBoard")]
    [InlineData("Team Up", "joinTeam")]
    public void A_friends_whole_sentence_may_be_pasted_for_its_code(string kind, string request)
    {
        using var game = Testgame.AtHome();
        game.EnterCode(kind, "At 20:30! The code is 471108.");
        game.Pass(.3);

        Assert.Equal("471108", Assert.Single(game.World.Wire.Received(request))["code"].Text);
    }

    /// <summary>
    /// Enter alone sends the code again, so the field must keep both the text and the focus. The
    /// second request gets through, and the server's own answer takes the place of the first
    /// message.
    /// </summary>
    [AvaloniaFact]
    public void A_code_that_gets_no_answer_says_so_and_can_be_sent_again()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Drop("joinTeam", times: 1);
        game.EnterCode("Team Up", "4711");
        game.PassUntil(() => game.Sees("No answer came. Please try again."), atMost: 9);
        game.Press(PhysicalKey.Enter);
        game.Pass(9);
        Assert.Equal("No game has this code", game.Find<Field>().Error);
    }

    [AvaloniaTheory]
    [InlineData(null)]
    [InlineData("removeTeam")]
    [InlineData("teamRemoved")]
    public void A_cancelled_team_ends_at_home(string? lost)
    {
        using var game = Testgame.AtHome();
        game.SetUp("Team Up").Tap("Start");
        game.Pass(.5);
        // A lost request is dropped once, so that its repeat can reach the server. A lost answer
        // is dropped up to nine times, so the way home can't depend on it.
        if (lost is not null)
            game.World.Wire.Drop(lost, times: lost == "removeTeam" ? 1 : 9);
        game.Tap("Cancel the team");
        game.Tap("Yes");
        game.PassUntil(() => game.CanTap("4 Players"), atMost: 10);
        Assert.Null(game.World.Server.Boards.Of(game.Account));
        // A new game from home must carry nothing over from the cancelled team.
        game.StartBoard();
        Assert.False(State.board.isTeam);
    }
}
