/*
 * Checks that a claim for something earned reaches the server once, whatever happens to the line
 * or the program in between. FaultyWire loses, cuts or silences the connection and records what
 * has arrived, and the tests count the claims there.
 */
namespace Game.Tests;

public sealed class ClaimTests : IDisposable
{
    readonly Testgame _game = Testgame.AtHome();

    FaultyWire Wire => _game.World.Wire;

    public void Dispose() => _game.Dispose();

    [AvaloniaTheory]
    [InlineData("the reset after a game")]
    [InlineData("an error panel")]
    [InlineData("the end of the program")]
    [InlineData("a logout")]
    public void What_was_earned_offline_arrives_once_after(string what)
    {
        Wire.IsOffline = true;
        _game.Pass(1);
        // The two differ in what they survive: the claim must be kept until the line is back,
        // while the request to join a board must be forgotten.
        State.claim("collectPrize");
        State.send("joinPublicBoard");

        Action happen = what switch
        {
            "the reset after a game" => State.clearEverything,
            "an error panel" => ErrorFromServer.errorFromServer.hideErrorPanelFromServer,
            "a logout" => Main.resetGame,
            _ => _game.Kill,
        };
        happen();
        Wire.Mend();
        _game.Pass(1);
        _game.GoHome().Pass(5);
        // A second start shows that the delivered claim is no longer stored; otherwise it would
        // arrive again.
        _game.Kill();
        _game.GoHome();

        Assert.Single(Wire.Received("collectPrize"));
        Assert.Empty(Wire.Received("joinPublicBoard"));
    }

    [AvaloniaFact]
    public void A_claim_that_dies_with_the_line_goes_again_and_its_sender_gets_the_answer()
    {
        _game.World.Server.Main.OnAsked("collectPrize", (_, _) => new() { ["coins"] = 7 });
        Wire.CutAt("collectPrize");
        // Each acknowledgement comes twice, yet the sender may get its answer only once.
        Wire.DoubleAcks();
        List<int?> answers = [];

        State.claim("collectPrize", onAnswer: answer => answers.Add(answer["coins"].Int));
        _game.Pass(3);

        Assert.Equal([7], answers);
    }

    [AvaloniaFact]
    public void A_server_that_acknowledges_nothing_does_not_get_an_old_claim_again()
    {
        Wire.SwallowAcks();
        State.claim("collectPrize");
        // Long enough for the client to learn that no acknowledgement comes. The cut after that
        // must not make it repeat the claim.
        _game.Pass(40);

        Wire.Cut();
        _game.Pass(3);

        Assert.Single(Wire.Received("collectPrize"));
    }

    [AvaloniaFact]
    public void A_claim_outlasts_a_dead_line_also_with_a_server_that_may_be_silent_for_longer()
    {
        // The opening message allows 25 seconds between pings and 20 more for the timeout. A dead
        // line may thus go unnoticed for 45 seconds, which is why 50 pass below.
        Wire.MainLinks[^1].SendFrame("""0{"pingInterval":25000,"pingTimeout":20000}""");
        _game.Pass(1);
        Wire.IsBlackHole = true;
        State.claim("collectPrize");
        _game.Pass(50);

        Wire.Mend();
        _game.Pass(30);

        Assert.Single(Wire.Received("collectPrize"));
    }
}
