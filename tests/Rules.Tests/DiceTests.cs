/*
 * Checks the dice by statistics and the undo price by exact values. AssertWeights rolls many times
 * with a fixed seed and compares each face's share with its weight.
 */
namespace Rules.Tests;

public class DiceTests
{
    const int Rolls = 100_000;

    /// <summary>
    /// With weights 1 1 1 1 1 2 a six should come in 2/7 of the rolls, about 0.286. After two sixes
    /// it loses that bonus. With freeSix, five values in hand force a six and six values force a
    /// one.
    /// </summary>
    [Theory]
    [InlineData(0, 0, false, "1 1 1 1 1 2")]
    [InlineData(1, 1, false, "1 1 1 1 1 2")]
    [InlineData(2, 2, false, "1 1 1 1 1 1")]
    [InlineData(0, 5, true, "0 0 0 0 0 1")]
    [InlineData(0, 6, true, "1 0 0 0 0 0")]
    public void Values_come_by_their_weights(int sixes, int valuesInHand, bool freeSix, string weights) =>
        AssertWeights(weights, random => Dice.Roll(random, sixes, valuesInHand, freeSix));

    /// <summary>
    /// Values already offered are left out until one to five are used up; then all five count
    /// again.
    /// </summary>
    [Theory]
    [InlineData(new[] { 6 }, "1 1 1 1 1 0")]
    [InlineData(new[] { 3, 5 }, "1 1 0 1 0 0")]
    [InlineData(new[] { 1, 2, 3, 4, 5 }, "1 1 1 1 1 0")]
    public void An_undo_gives_a_new_value_and_never_a_six(int[] offered, string weights) =>
        AssertWeights(weights, random => Dice.Reroll(random, offered));

    /// <summary>
    /// A negative count costs nothing, and growth stops at 1 &lt;&lt; 30.
    /// </summary>
    [Fact]
    public void The_price_of_an_undo_doubles_and_never_overflows() =>
        Assert.Equal([0, 2, 4, 8, 1 << 30], new[] { -1, 0, 1, 2, 40 }.Select(Dice.UndoPrice));

    static void AssertWeights(string text, Func<Random, int> roll)
    {
        var random = new Random(1);
        double[] weights = [.. text.Split(' ').Select(double.Parse)];
        int[] counts = new int[6];
        for (int count = 0; count < Rolls; count++)
            counts[roll(random) - 1]++;
        // A face of weight 0 gets no tolerance, so a single such roll fails.
        Assert.All(counts.Zip(weights), face =>
            Assert.Equal(face.Second / weights.Sum(), (double)face.First / Rolls, tolerance: face.Second == 0 ? 0 : 0.005));
    }
}
