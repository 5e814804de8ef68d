/*
 * Sends lines, emojis and gifts from people at a board and checks what the others hear, what it
 * costs and what is refused. Game brings people into a running game, so their wallets are already
 * short of the bet. Then one of them emits an event, and the messages in the other players' hands
 * are compared with it. Lines are also tested directly through TypedText.OnOneLine, without a
 * server.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

public class TableTalkTests : BoardTests
{
    /// <summary>
    /// What is left of the purse once the bet for a game is paid.
    /// </summary>
    const int Wallet = Purse - Bet;

    [Theory]
    [InlineData("sendMessage", """{"message":" a\nb ","senderLocationId":3}""",
        "messageSent", """{"message":"a b","senderLocationId":1}""")]
    [InlineData("sendEmoji", """{"senderLocationId":3,"emojiIndex":19}""", "emojiSent", """{"senderLocationId":1,"emojiIndex":19}""")]
    [InlineData("sendGift", """{"senderLocationId":3,"receiverLocationId":0,"giftIndex":7}""",
        "giftSent", """{"senderLocationId":1,"receiverLocationId":0,"giftIndex":7}""")]
    public void The_others_hear_it_from_the_true_seat_whatever_seat_was_claimed(string sent, string body, string heard, string relayed)
    {
        var people = Game(4);
        // Someone at another board, who must hear nothing of it.
        var stranger = Game()[0];
        people[1].Emit(sent, body);

        Assert.Empty(people[1].All(heard));
        Assert.Empty(stranger.All(heard));
        Assert.All(people.Except([people[1]]), other => Assert.Equal(relayed, Assert.Single(other.All(heard)).Json));
        // The message claimed seat 3, but whoever sits there doesn't pay for the gift.
        Assert.Equal(Wallet, people[3].Account.Coins);
    }

    /// <summary>
    /// Line breaks, tabs and runs of blanks become one blank, and signs that turn the writing
    /// direction vanish. A letter keeps four marks at most; a joiner between them doesn't start the
    /// count anew, and a mark of two chars counts once. Joiners inside an emoji stay.
    /// </summary>
    [Theory]
    [InlineData(" one\n\n\n\u2028two \t three ", "one two three")]
    [InlineData("مُحَمَّدٌ 👩‍👩‍👧 e\u0301", "مُحَمَّدٌ 👩‍👩‍👧 e\u0301")]
    [InlineData("a\u202Eb\u2066c", "abc")]
    [InlineData("e\u0301\u0301\u0301\u0301\u0301\u0301\u0301\u0301", "e\u0301\u0301\u0301\u0301")]
    [InlineData("e\u0301\u0301\u0301\u0301\u200D\u0301\u0301", "e\u0301\u0301\u0301\u0301\u200D")]
    [InlineData("e\U0001D167\U0001D167\U0001D167\U0001D167\U0001D167", "e\U0001D167\U0001D167\U0001D167\U0001D167")]
    [InlineData("❤️‍🔥 1️⃣", "❤️‍🔥 1️⃣")]
    [InlineData("\u200B\u200B \u3164", "")]
    public void A_line_is_no_higher_than_a_line(string typed, string line) => Assert.Equal(line, TypedText.OnOneLine(typed));

    /// <summary>
    /// Length is counted in chars. An emoji with a skin colour takes four, so one fits behind a
    /// single letter: 1 + 4 = 5. Behind three letters the plain hand would still fit, but the emoji
    /// goes as a whole, and a blank left at the end goes too.
    /// </summary>
    [Theory]
    [InlineData("tea 😄", "tea")]
    [InlineData("tea👍🏾", "tea")]
    [InlineData("te👩‍👧", "te")]
    [InlineData("t👍🏾👍🏾", "t👍🏾")]
    [InlineData("teapot", "teapo")]
    public void A_line_that_is_too_long_ends_with_a_whole_emoji(string typed, string line) =>
        Assert.Equal(line, TypedText.OnOneLine(typed, longest: 5));

    /// <summary>
    /// Emoji 19 is passed on in the test above, so 20 is the first beyond the end.
    /// </summary>
    [Theory]
    [InlineData("sendMessage", """{"message":7}""")]
    [InlineData("sendMessage", """{"message":" \n "}""")]
    [InlineData("sendMessage", "no json")]
    [InlineData("sendEmoji", """{"emojiIndex":20}""")]
    [InlineData("sendEmoji", """{"emojiIndex":-1}""")]
    [InlineData("sendEmoji", "{}")]
    public void What_makes_no_sense_is_not_passed_on(string name, string body)
    {
        var people = Game();
        people[0].Emit(name, body);
        Assert.Empty(people[1].Heard);
    }

    [Fact]
    public void A_long_line_is_cut_between_letters_and_a_flood_is_held_back_for_a_while()
    {
        var people = Game();
        // One char is left free, but an emoji needs two. It is dropped whole, and what arrives is
        // exactly this text.
        string start = new('a', TableTalk.LongestLine - 1);
        for (int i = 0; i < 20; i++)
        {
            people[0].Emit("sendMessage", new JsonObject { ["message"] = start + "😄😄" }.ToJsonString());
            people[0].Emit("sendEmoji", """{"emojiIndex":1}""");
            Throw(people[0], to: 2, gift: 0);
        }

        // No time passes during the twenty rounds, and ten lines and ten emojis get through. Each
        // gift that arrives is paid with 50 coins, and fourteen throws are answered with an error.
        Assert.Equal(Enumerable.Repeat(start, 10), people[1].All("messageSent").Select(line => line["message"].Text));
        Assert.Equal(10, people[1].All("emojiSent").Count);
        Assert.Equal(Wallet - 50 * people[1].All("giftSent").Count, people[0].Account.Coins);
        Assert.Equal(14, people[0].All("sendGiftError").Count);
        World.Pass(5);
        people[0].Emit("sendMessage", """{"message":"again"}""");
        // After five seconds the next line is let through again.
        Assert.Equal(11, people[1].All("messageSent").Count);
    }

    [Fact]
    public void Each_gift_costs_its_price_and_the_payment_outlives_a_restart()
    {
        var people = Game();
        List<(long, int)> paid = [];
        for (int gift = 0; gift < 8; gift++)
        {
            // The wallet is read before each throw, so every gift's price is seen by itself.
            var (coins, gems) = (people[0].Account.Coins, people[0].Account.Diamonds);
            Throw(people[0], to: 2, gift);
            paid.Add((coins - people[0].Account.Coins, gems - people[0].Account.Diamonds));
            World.Pass(1);
        }

        Assert.Equal([(50, 0), (0, 2), (50, 0), (0, 2), (50, 0), (50, 0), (50, 0), (50, 0)], paid);
        World.Restart();
        // The account is looked up in the restarted server, because the old object would show the
        // payment even if it had never been stored. Six gifts at 50 coins make 300, and two at 2
        // gems make 4.
        var stored = World.Server.Accounts.Find(people[0].Id)!;
        Assert.Equal((Wallet - 300, Gems - 4), (stored.Coins, stored.Diamonds));
    }

    /// <summary>
    /// One coin or gem is missing in the first two cases, and 8 is the first gift that doesn't
    /// exist. Seat 0 is the sender's own, seat 3 has been left, and there is no seat 7.
    /// </summary>
    [Theory]
    [InlineData(49, 9, 1, 0, "Not enough coins")]
    [InlineData(900, 1, 1, 3, "Not enough gems")]
    [InlineData(900, 9, 1, 8, "There is no such gift")]
    [InlineData(900, 9, 0, 0, "This player is not at the table")]
    [InlineData(900, 9, 3, 0, "This player is not at the table")]
    [InlineData(900, 9, 7, 0, "This player is not at the table")]
    public void A_refused_gift_costs_nothing_and_the_refusal_tells_the_true_wallet(int coins, int gems, int to, int gift, string reason)
    {
        var people = Game(4);
        people[3].Emit("leaveBoard");
        // The wallet is set only now, because the start of the game takes the bet from it.
        World.Set(people[0].Account, Reward.Coins(coins));
        World.Set(people[0].Account, Reward.Diamonds(gems));
        Throw(people[0], to, gift);

        Assert.Equal($$"""{"message":"{{reason}}","diamonds":{{gems}},"coins":{{coins}}}""",
            Assert.Single(people[0].All("sendGiftError")).Json);
        Assert.Empty(people[1].All("giftSent"));
    }

    [Fact]
    public void A_gift_that_comes_after_the_game_is_refused_too()
    {
        // This person sits at no board and has paid no bet, so the refusal tells the full purse.
        var person = Person();
        Throw(person, to: 2, gift: 0);
        Assert.Equal(Purse, Assert.Single(person.All("sendGiftError"))["coins"].Long);
    }

    /// <summary>
    /// In a game of two the other player has place 2, not 1, which is why callers throw there.
    /// </summary>
    static void Throw(ScriptedPlayer sender, int to, int gift) =>
        sender.Emit("sendGift", $$"""{"senderLocationId":0,"receiverLocationId":{{to}},"giftIndex":{{gift}}}""");
}
