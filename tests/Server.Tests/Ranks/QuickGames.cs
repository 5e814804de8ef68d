namespace Server.Tests;

static class QuickGames
{
    public const int LongestSeconds = 3600;

    /// <summary>A whole game against a resident, for somebody whose seat plays by itself. Tells whether they have won.</summary>
    public static bool PlayQuickGame(this ServerWorld world, ScriptedPlayer person, int bet)
    {
        person.Forget();
        person.Wire.Forget();
        person.Seek("quick", players: 2, bet);
        for (int seconds = 0; person.All("gameEnded").Count == 0; seconds += 10)
        {
            Assert.InRange(seconds, 0, LongestSeconds);
            world.Pass(10);
        }

        return person.Last("gameEnded")["positions"]["first"].Int == person.Seat.Number;
    }
}
