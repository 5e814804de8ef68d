/*
 * Plays gifts on a simulated board whose client and server run in one process, and checks how they
 * are sent, shown, charged and refunded. A test builds a Testgame, acts through taps, Hear or raw
 * messages on World.Wire, lets simulated time pass and then looks at the client's Wallet, the
 * server's Account and the traffic. Wallet and State are static, so starting amounts are read or
 * set only after the board has been built. A disturbance of the wire has to be armed before the
 * tap whose message it is meant to strike.
 */
using Rules;
using Server;

namespace Game.Tests;

public class GiftTests
{
    [AvaloniaFact]
    public void A_gift_goes_to_the_chosen_seat_which_takes_no_second_one_until_it_is_over()
    {
        using var game = Testgame.OnBoard(players: 4);
        string receiver = game.ServerBoard.PlayerAt(3)!.Account.Name;
        // The donkey costs 2 gems, which must be missing afterwards both from the client's wallet
        // and from the server's account.
        int gems = Wallet.diamonds;
        game.TapEach("Gifts", $"To {receiver}", "Donkey");

        Assert.Equal("""{"senderLocationId":0,"receiverLocationId":3,"giftIndex":1}""",
            Assert.Single(game.World.Wire.Received("sendGift")).Json);
        Assert.Equal((gems - 2, gems - 2), (Wallet.diamonds, game.Account.Diamonds));
        // The seat's label is closed to a second gift right after the tap. It has to open again
        // within 9 seconds, which leaves room for the donkey's 7 seconds of play and its way to
        // the seat.
        Assert.False(game.Sees($"A gift for {game.Table.seat(3).name}"));
        game.PassUntil(() => game.CanTap($"A gift for {game.Table.seat(3).name}"), atMost: 9);
        Assert.Subset(game.Tracked().ToHashSet(),
            new HashSet<string> { "gifts_button_pressed", "gems_2_spent_on_gift_1", "gift_number_1_sent" });
    }

    [AvaloniaFact]
    public void All_eight_play_side_by_side_at_one_seat_each_for_its_own_time_and_cost_the_receiver_nothing()
    {
        using var game = Testgame.OnBoard(players: 4);
        var wallet = (Wallet.coins, Wallet.diamonds);
        // Seat 0 receives every gift while the sender changes: 1 + gift % 3 yields seats 1 to 3,
        // so gift number 4 comes from seat 2.
        foreach (var gift in Enum.GetValues<Gift>())
            game.Hear(1 + (int)gift % 3, 0, gift);
        // ToDictionary throws on a repeated key, so two gifts with the same tag would fail the
        // test here.
        var played = game.Gifts.ToDictionary(gift => gift.giftkind.tag, _ => 0.0);
        game.PassUntil(() =>
        {
            // Frames count only once a gift has arrived, which keeps its flight out of the
            // measured time. The sums grow by whole frames, hence the tolerance in the comparison
            // below.
            foreach (var gift in game.Gifts.Where(gift => gift.hasArrived))
                played[gift.giftkind.tag] += game.FrameSeconds;
            return game.Gifts.Count == 0;
        });

        (string, double)[] times =
            [("rose", 7), ("cloud", 7), ("tomato", 3.5), ("egg", 3.1), ("bomb", 6), ("chapal", 3.9), ("bucket", 7), ("donkey", 7)];
        Assert.All(times, time => Assert.Equal(time.Item2, played[time.Item1], tolerance: .11));
        Assert.All([Clip.Splat, Clip.Crack, Clip.Boom, Clip.Slaps, Clip.Splash], clip => Assert.Single(game.Speaker.Played, clip));
        Assert.Empty(game.Find<BoardView>().emojiparient.Children);
        Assert.Equal(wallet, (Wallet.coins, Wallet.diamonds));
    }

    [AvaloniaFact]
    public void The_bomb_shakes_its_seat_on_both_axes_and_leaves_it_in_its_place()
    {
        using var game = Testgame.OnBoard();
        game.Hear(2, 0, Gift.Bomb);
        // Short frames sample the shaking often enough to catch its wide swings.
        game.FrameSeconds = .02;
        List<Avalonia.Matrix> poses = [];

        game.PassUntil(() =>
        {
            // A seat without a transform counts as standing in its place. The pose is stored
            // before the end is tested, so the last entry shows the seat when the bomb is already
            // gone.
            poses.Add(game.Table.seat(0).RenderTransform?.Value ?? Avalonia.Matrix.Identity);
            return game.Gifts.Count == 0;
        });

        // M31 and M32 are the horizontal and vertical shift of the matrix; Abs accepts a swing to
        // either side.
        Assert.Contains(poses, pose => Math.Abs(pose.M31) > 2);
        Assert.Contains(poses, pose => Math.Abs(pose.M32) > 2);
        Assert.True(poses[^1].IsIdentity);
    }

    /// <summary>
    /// A rose costs 50 coins and a bucket 2 gems. The first two rows are one short in the needed
    /// currency and have some of the other, which must not help; the last two hold exactly the
    /// price.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(49, 9, "Rose", "Not enough coins")]
    [InlineData(900, 1, "Bucket of water", "Not enough gems")]
    [InlineData(50, 0, "Rose", null)]
    [InlineData(0, 2, "Bucket of water", null)]
    public void The_last_coin_buys_a_gift_and_one_less_gets_a_message(int coins, int gems, string gift, string? message)
    {
        using var game = Testgame.OnBoard(players: 4);
        (Wallet.coins, Wallet.diamonds) = (coins, gems);
        game.TapEach("Gifts", gift);

        // A purchase leaves (0, 0) because its row starts with nothing but the price; a refusal
        // leaves both amounts as they were.
        Assert.Equal(message is null ? (0, 0) : (coins, gems), (Wallet.coins, Wallet.diamonds));
        Assert.Equal(message is null ? 1 : 0, game.World.Wire.Received("sendGift").Count);
        Assert.True(message is null || (game.Sees(message) && game.CanTap(gift)));
    }

    [AvaloniaFact]
    public void A_refused_gift_is_told_and_its_price_comes_back()
    {
        using var game = Testgame.OnBoard(players: 4);
        long coins = Wallet.coins;
        // The delay opens a gap in which the client has already paid 50 coins but the server has
        // not yet heard of the gift. The receiver leaves within it, so the server has to refuse.
        game.World.Wire.Delay("sendGift", 1);
        game.TapEach("Gifts", "Tomato");
        Assert.Equal(coins - 50, Wallet.coins);
        game.ServerBoard.Leave(game.ServerBoard.PlayerAt(1)!);
        game.Pass(1);

        Assert.True(game.Sees("Your gift was not delivered: This player is not at the table"));
        Assert.Equal((coins, coins), (Wallet.coins, game.Account.Coins));
    }

    [AvaloniaFact]
    public void A_refusal_without_words_still_corrects_what_it_names_even_while_the_board_is_out_of_step()
    {
        using var game = Testgame.OnBoard(players: 4);
        int gems = Wallet.diamonds;
        State.board.isPaused = true;
        // The coins exceed the range of an int, and the diamonds are not a number. The first must
        // be taken over in full, the second ignored without losing the rest of the message.
        game.World.Wire.Send("sendGiftError", """{"coins":5000000000,"diamonds":"many"}""");
        game.Pass(.2);

        Assert.Equal((5_000_000_000, gems), (Wallet.coins, Wallet.diamonds));
        Assert.True(game.Sees("Your gift was not delivered"));
    }

    [AvaloniaTheory]
    [InlineData("doubled", 50)]
    [InlineData("unacknowledged", 50)]
    [InlineData("dropped", 0)]
    [InlineData("cut", 0)]
    public void On_a_bad_wire_a_gift_is_charged_once_or_else_called_undelivered_and_both_wallets_agree_again(string mishap, int charged)
    {
        using var game = Testgame.OnBoard(players: 4);
        long coins = Wallet.coins;
        var wire = game.World.Wire;
        // Each mishap is armed before the tap. The last arm stands for "cut".
        Action strike = mishap switch
        {
            "doubled" => () => wire.Double("sendGift"),
            "unacknowledged" => () => wire.SwallowAcks("sendGift"),
            "dropped" => () => wire.Drop("sendGift"),
            _ => () => wire.CutAt("sendGift"),
        };
        strike();
        game.TapEach("Gifts", "Egg");
        bool isTold = false;
        for (int second = 0; second < 12; second++)
        {
            game.Pass(1);
            // The notice may vanish again, so it is looked for after each second and remembered.
            isTold |= game.Sees("Your gift was not delivered");
        }

        // Charged and told exclude each other: 50 coins gone without a notice, or nothing gone
        // with one.
        Assert.Equal((coins - charged, coins - charged, charged == 0), (game.Account.Coins, Wallet.coins, isTold));
        Assert.True(Scenemanager.onBoard);
    }

    /// <summary>What follows the payment outlasts the table, and a fault in it would fail this.</summary>
    [AvaloniaFact]
    public void A_gift_that_still_waits_at_the_reset_after_a_game_is_never_thrown()
    {
        using var game = Testgame.OnBoard(players: 4);
        Socketevenetstracker.instance.dontMakeConection = true;
        game.TapEach("Gifts", "Egg");
        // The order matters: the gift is tapped while connecting is held back, the state is
        // cleared, and only then are queued events run. A gift that survived the clearing would
        // show up as sendGift.
        State.clearEverything();
        Socketevenetstracker.instance.dontMakeConection = false;
        State.executeQueueevents();
        game.Pass(10);

        Assert.Empty(game.World.Wire.Received("sendGift"));
    }

    [AvaloniaFact]
    public void A_gift_refused_while_the_result_waits_behind_a_roll_does_not_double_the_prize()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(2), []);
        game.ServerBoard.CancelPlan();
        long withPrize = Wallet.coins + 2 * game.ServerBoard.Terms.Bet;
        // The three messages are sent without letting time pass between them, so the result and
        // the refusal arrive while the roll is still to be shown.
        game.World.Wire.Send("diceRolled", """{"locationId":2,"number":3,"diceNumbers":[3],"isUndo":false,"isAutoPlay":false}""");
        game.World.Wire.Send("gameEnded", """{"positions":{"first":0,"second":2},"prizes":{"first":100,"second":0}}""");
        // This balance already contains the prize. Adding the prize again when the result is shown
        // would end above withPrize.
        game.World.Wire.Send("sendGiftError", $$"""{"message":"The game has ended","coins":{{withPrize}}}""");
        game.PassUntil(() => State.board.gameEndDispalyed);
        game.Pass(.2);

        Assert.Equal(withPrize, Wallet.coins);
    }
}
