/*
 * Feeds the game answers that are empty, of the wrong type or incomplete, and checks that it still
 * ends at a usable home page. One test floods a running game with spoilt copies of a message made
 * by BrokenCopies; the other spoils a first answer during login. Both finish with
 * ExpectUsableHome, which also demands an authenticated connection, loaded rules and an empty
 * event queue.
 */
using System.Text.Json.Nodes;
using static Game.Tests.Line;
using static Game.Tests.Spoiler;

namespace Game.Tests;

public sealed class MalformedAnswerTests
{
    [AvaloniaTheory]
    [InlineData("profileSent", null)]
    [InlineData("rulesSent", null)]
    [InlineData("tokenAuthenticated", """{"notInGame":true}""")]
    [InlineData("minimalProfileData", """{"coins":1,"diamonds":2,"chests":3,"pawnKilled":4,"xpBooster":5,"VideoCredit":6}""")]
    [InlineData("profileUpdated", """
        {"image":"a.txt","displayMessage":true,"message":"{0}","currentImageUpdateCost":1,"imageUpdatePendingTime":2,"imageUpdateCost":3,
         "countryId":4,"name":"Mina","gender":2,"bio":"Hi","email":"a@b.c"}
        """)]
    [InlineData("errorMessageSent", """{"message":"{0}","isButtonVisible":true,"isPanelVisible":true}""")]
    public void No_missing_or_senseless_value_stops_the_game(string name, string? sample)
    {
        using var game = Quiet();
        // Attribute arguments must be constants, so null marks the two messages whose samples are
        // built at run time.
        sample ??= name == "profileSent" ? Samples.Profile() : Samples.Rules();

        foreach (string broken in Nonsense.Concat(BrokenCopies(sample)))
        {
            game.World.Wire.Send(name, broken);
            game.Pass(.05);
        }

        // The spoilt messages may have left an error panel open and any number as the balance. Two
        // sound messages put that right, and 777 proves that the game still listens.
        game.Hear("errorMessageSent", """{"message":"","isButtonVisible":false,"isPanelVisible":false}""");
        game.Hear("minimalProfileData", """{"coins":777}""");
        game.ExpectUsableHome();
        Assert.True(game.Sees("777"));
    }

    [AvaloniaTheory]
    [InlineData("tokenAuthenticated", "null")]
    [InlineData("profileSent", "[]")]
    [InlineData("profileSent", "{}")]
    [InlineData("rulesSent", "7")]
    [InlineData("rulesSent", """{"isABTestingEnabled":false}""")]
    public void A_first_answer_that_says_nothing_still_ends_at_home(string name, string answer)
    {
        using var game = Testgame.Launched();
        // The rewrite must be set before the login that triggers the answer. It holds once, so a
        // repeated question gets a sound answer.
        game.World.Wire.Rewrite(name, _ => answer, times: 1);
        Connection.logintoServer();
        game.PassUntil(() => State.userhaveGameRules, atMost: 15);
        game.ExpectUsableHome();
    }

    /// <summary>The sample with one value at a time, at any depth, left out or replaced by each kind of nonsense.</summary>
    static IEnumerable<string> BrokenCopies(string sample)
    {
        int count = Values(JsonNode.Parse(sample)!).Count();
        for (int place = 0; place < count; place++)
        {
            foreach (string? nonsense in Nonsense.Append(null))
            {
                // Parsed anew for every variant, because the change below is made in place and
                // would otherwise add up with the earlier ones.
                var copy = JsonNode.Parse(sample)!;
                var value = Values(copy).ElementAt(place);
                // Null stands for a missing value: {"notInGame":true} becomes {}. An array element
                // has no name to remove, so it becomes a JSON null instead.
                if (nonsense is null && value.Parent is JsonObject owner)
                    owner.Remove(value.GetPropertyName());
                else
                    value.ReplaceWith(JsonNode.Parse(nonsense ?? "null"));
                yield return copy.ToJsonString();
            }
        }
    }
}
