/*
 * Lets residents talk at a board with one person and checks what that person hears. SitDown seats
 * the person, fills the board and starts the game, and then time is passed so that residents can
 * act. One test compares two worlds with the same seed to show that talk doesn't touch the dice.
 */
using System.Text.Json.Nodes;
using Rules;

namespace Server.Tests;

public class ResidentTalkTests : BoardTests
{
    [Theory]
    [InlineData("Salam everyone", "Wa alaikum salam!")]
    [InlineData("السلام عليكم", "وعليكم السلام!")]
    [InlineData("so, HOW ARE YOU?", "Very well, and you?")]
    public void A_resident_greets_and_answers_a_line_in_its_language(string line, string answer)
    {
        var person = SitDown(World, seats: 2);
        World.Pass(11);
        Assert.Matches("^message[12]$", Assert.Single(person.All("messageSent"))["message"].Text);

        // The greeting is forgotten so that the only message heard afterwards is the answer.
        person.Forget();
        person.Emit("sendMessage", new JsonObject { ["message"] = line }.ToJsonString());
        World.Pass(5);
        var heard = Assert.Single(person.All("messageSent"));
        Assert.Equal((answer, 2), (heard["message"].Text, heard["senderLocationId"].Int));
    }

    [Fact]
    public void Through_a_long_game_residents_talk_smile_and_throw_but_never_in_a_flood()
    {
        var person = SitDown(World, seats: 4);
        List<(string Name, DateTimeOffset At)> talk = [];
        // Messages are noted with the world's time as they arrive, because the gaps between them
        // are checked at the end.
        person.Hears += message => talk.AddRange(IsTalk(message) ? [(message.Name, World.Time.GetUtcNow())] : []);
        person.Seat.PlayByItself();
        PassUntil(person, "gameEnded", limit: 7200);

        Assert.Equal(3, talk.DistinctBy(said => said.Name).Count());
        // Each is compared with the one before it, of whatever kind and from whichever resident.
        Assert.All(talk.Zip(talk.Skip(1)), pair => Assert.True((pair.Second.At - pair.First.At).TotalSeconds > 19));
    }

    [Fact]
    public void The_dice_fall_the_same_whatever_is_said()
    {
        static List<string> Rolls(bool chatters)
        {
            using var world = new ServerWorld(seed: 5);
            var person = SitDown(world, seats: 4);
            for (int i = 0; i < 30; i++)
            {
                // Both runs send equally often, and only one sends a text that can be answered.
                // With the same seed any difference in the rolls would come from the talk.
                person.Emit("sendMessage", chatters ? """{"message":"hi"}""" : "{}");
                world.Pass(4);
            }

            return [.. person.All("diceRolled").Select(roll => roll.Json)];
        }

        Assert.Equal(Rolls(chatters: false), Rolls(chatters: true));
    }

    static bool IsTalk(Message message) => message.Name is "messageSent" or "emojiSent" or "giftSent";

    static ScriptedPlayer SitDown(ServerWorld world, int seats)
    {
        var person = world.Join();
        var board = world.Server.Boards.Open(new(Mode.Classic, Bet, seats));
        // The person must sit down first, since the residents take all seats that are left.
        board.Seat(person.Account);
        board.FillWithResidents();
        board.Start();
        return person;
    }
}
