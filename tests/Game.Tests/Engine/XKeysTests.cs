/*
 * Pins the two numbers that XKeys gives for a key: PlaceOf takes the physical key alone, while
 * SignOf also takes the letter that it types. Thus A has place 38 in both its rows, but its sign
 * is 0x61 for "a" and 0x1000634 for the Arabic letter U+0634, whose code point is added to
 * 0x1000000.
 */
using Avalonia.Input;

namespace Game.Tests;

/// <summary>
/// MediaStop stands for a key without a number: place 0, sign 0xffffff.
/// </summary>
public sealed class XKeysTests
{
    /// <summary>One key of each row, and those at the ends of what is numbered in one go.</summary>
    [Theory]
    [InlineData(PhysicalKey.Escape, null, 9, 0xff1b)]
    [InlineData(PhysicalKey.Digit0, "0", 19, '0')]
    [InlineData(PhysicalKey.Tab, "\t", 23, 0xff09)]
    [InlineData(PhysicalKey.A, "a", 38, 'a')]
    [InlineData(PhysicalKey.A, "ش", 38, 0x1000634)]
    [InlineData(PhysicalKey.Slash, "/", 61, '/')]
    [InlineData(PhysicalKey.Space, " ", 65, ' ')]
    [InlineData(PhysicalKey.F10, null, 76, 0xffc7)]
    [InlineData(PhysicalKey.NumPad8, null, 80, 0xff97)]
    [InlineData(PhysicalKey.NumPadDecimal, null, 91, 0xff9f)]
    [InlineData(PhysicalKey.NumPadEnter, "\r", 104, 0xff8d)]
    [InlineData(PhysicalKey.ArrowDown, null, 116, 0xff54)]
    [InlineData(PhysicalKey.Delete, null, 119, 0xffff)]
    [InlineData(PhysicalKey.MediaStop, null, 0, 0xffffff)]
    public void A_screen_reader_is_told_of_keys_by_the_numbers_that_it_knows(PhysicalKey key, string? letter, int place, int sign) =>
        Assert.Equal((place, sign), (XKeys.PlaceOf(key), XKeys.SignOf(key, letter)));
}
