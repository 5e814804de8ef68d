/*
 * Plays a call and a gift at a table with one other person, as steps that a test runs in the order
 * Prepare, Make, GiveUp for the first request and Prepare, Make, ExpectEnd for the second. Both
 * requests of a pair need the same companion, who is kept for each game in a shared table.
 */
using System.Runtime.CompilerServices;

namespace Game.Tests;

// At a table with one other person.
static partial class Crossings
{
    /// <summary>
    /// The weak keys let a finished game be collected together with its companion.
    /// </summary>
    static readonly ConditionalWeakTable<Testgame, ScriptedPlayer> Companions = [];

    static Crossing Call(Testgame game, string mode) => new(
        Make: () =>
        {
            game.PassUntil(() => game.CanTap("Video call"));
            game.Tap("Video call");
            game.Pass(.8);
        },
        GiveUp: () =>
        {
            game.OtherSays(Other(game), "rejectCall");
            game.Pass(2);
            game.TapEach("End the call");
        },
        ExpectEnd: () =>
        {
            // The second call must still be ringing, neither ended nor connected by an answer to
            // the first. Only then does the other person come in.
            Assert.True(game.Sees("Calling"));
            game.EnterBoardRoom(Other(game));
            game.Pass(2);
            Assert.True(game.Microphone.IsOpen);
            // The call is ended because the microphone has to be closed when the pair is over.
            game.TapEach("End the call");
        })
    {
        Prepare = () => SitDown(game, mode),
    };

    static Crossing GiveGift(Testgame game, string mode) => new(
        Make: () => game.TapEach("Gifts", "Donkey"),
        GiveUp: () => game.Pass(9),
        ExpectEnd: () => game.Pass(2))
    {
        Prepare = () => SitDown(game, mode),
    };

    /// <summary>The two requests of a pair are made at one table.</summary>
    static void SitDown(Testgame game, string mode)
    {
        // Only the first request sits down. Add throws if a game is entered twice, and Other
        // throws if this step hasn't run.
        if (mode == FirstMode)
            Companions.Add(game, game.AllowDevices().GiveVideoCredit().SitDownWithPerson());
    }

    static ScriptedPlayer Other(Testgame game) => Companions.TryGetValue(game, out var other) ? other : throw new InvalidOperationException();
}
