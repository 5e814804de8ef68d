/*
 * Translates the window library's physical keys into the two numbers by which X knows a key.
 * PlaceOf finds the key in one of two ordered tables and adds its index to the table's first
 * number. SignOf tries the function keys, then a table of keys with a fixed sign, and last the
 * letter that the key typed. AccessibilityBus sends both numbers to the screen reader with each
 * key. The tables never change, and neither method keeps anything between calls.
 */
using System.Text;
using Avalonia.Input;

namespace Engine;

/// <summary>Keys as X numbers them: by their place on the keyboard, and by what they stand for.</summary>
public static class XKeys
{
    /// <summary>
    /// Stands for a key without a known sign. AccessibilityBus also sends it, with place 0, as the
    /// key that only silences the reader.
    /// </summary>
    public const int Unknown = 0xffffff;

    /// <summary>
    /// Number of the first key in Block. Q has index 15 there, so its place is 9 + 15 = 24.
    /// </summary>
    const int FirstPlace = 9;
    /// <summary>
    /// Number of the first key in Apart, which doesn't follow on from Block: Block ends with 91.
    /// </summary>
    const int FirstPlaceApart = 104;
    /// <summary>
    /// X numbers a character outside Latin-1 as its Unicode value plus this.
    /// </summary>
    const int BeyondLatin = 0x1000000;

    /// <summary>
    /// The order is the data: each key's number follows from its index alone. A key added, removed
    /// or moved shifts the numbers of those after it.
    /// </summary>
    static readonly PhysicalKey[] Block =
    [
        PhysicalKey.Escape,
        PhysicalKey.Digit1, PhysicalKey.Digit2, PhysicalKey.Digit3, PhysicalKey.Digit4, PhysicalKey.Digit5, PhysicalKey.Digit6,
        PhysicalKey.Digit7, PhysicalKey.Digit8, PhysicalKey.Digit9, PhysicalKey.Digit0, PhysicalKey.Minus, PhysicalKey.Equal,
        PhysicalKey.Backspace, PhysicalKey.Tab,
        PhysicalKey.Q, PhysicalKey.W, PhysicalKey.E, PhysicalKey.R, PhysicalKey.T, PhysicalKey.Y, PhysicalKey.U, PhysicalKey.I,
        PhysicalKey.O, PhysicalKey.P, PhysicalKey.BracketLeft, PhysicalKey.BracketRight, PhysicalKey.Enter, PhysicalKey.ControlLeft,
        PhysicalKey.A, PhysicalKey.S, PhysicalKey.D, PhysicalKey.F, PhysicalKey.G, PhysicalKey.H, PhysicalKey.J, PhysicalKey.K,
        PhysicalKey.L, PhysicalKey.Semicolon, PhysicalKey.Quote, PhysicalKey.Backquote, PhysicalKey.ShiftLeft, PhysicalKey.Backslash,
        PhysicalKey.Z, PhysicalKey.X, PhysicalKey.C, PhysicalKey.V, PhysicalKey.B, PhysicalKey.N, PhysicalKey.M, PhysicalKey.Comma,
        PhysicalKey.Period, PhysicalKey.Slash, PhysicalKey.ShiftRight, PhysicalKey.NumPadMultiply, PhysicalKey.AltLeft, PhysicalKey.Space,
        PhysicalKey.CapsLock,
        PhysicalKey.F1, PhysicalKey.F2, PhysicalKey.F3, PhysicalKey.F4, PhysicalKey.F5, PhysicalKey.F6, PhysicalKey.F7, PhysicalKey.F8,
        PhysicalKey.F9, PhysicalKey.F10, PhysicalKey.NumLock, PhysicalKey.ScrollLock,
        PhysicalKey.NumPad7, PhysicalKey.NumPad8, PhysicalKey.NumPad9, PhysicalKey.NumPadSubtract,
        PhysicalKey.NumPad4, PhysicalKey.NumPad5, PhysicalKey.NumPad6, PhysicalKey.NumPadAdd,
        PhysicalKey.NumPad1, PhysicalKey.NumPad2, PhysicalKey.NumPad3, PhysicalKey.NumPad0, PhysicalKey.NumPadDecimal,
    ];

    /// <summary>
    /// Ordered like Block. None fills number 109, so that Home comes out as 104 + 6 = 110 and the
    /// keys after it stay right.
    /// </summary>
    static readonly PhysicalKey[] Apart =
    [
        PhysicalKey.NumPadEnter, PhysicalKey.ControlRight, PhysicalKey.NumPadDivide, PhysicalKey.PrintScreen, PhysicalKey.AltRight,
        PhysicalKey.None, PhysicalKey.Home, PhysicalKey.ArrowUp, PhysicalKey.PageUp, PhysicalKey.ArrowLeft, PhysicalKey.ArrowRight,
        PhysicalKey.End, PhysicalKey.ArrowDown, PhysicalKey.PageDown, PhysicalKey.Insert, PhysicalKey.Delete,
    ];

    /// <summary>What the keys without a letter stand for.</summary>
    static readonly Dictionary<PhysicalKey, int> Signs = new()
    {
        [PhysicalKey.Backspace] = 0xff08,
        [PhysicalKey.Tab] = 0xff09,
        [PhysicalKey.Enter] = 0xff0d,
        [PhysicalKey.ScrollLock] = 0xff14,
        [PhysicalKey.Escape] = 0xff1b,
        [PhysicalKey.Home] = 0xff50,
        [PhysicalKey.ArrowLeft] = 0xff51,
        [PhysicalKey.ArrowUp] = 0xff52,
        [PhysicalKey.ArrowRight] = 0xff53,
        [PhysicalKey.ArrowDown] = 0xff54,
        [PhysicalKey.PageUp] = 0xff55,
        [PhysicalKey.PageDown] = 0xff56,
        [PhysicalKey.End] = 0xff57,
        [PhysicalKey.PrintScreen] = 0xff61,
        [PhysicalKey.Insert] = 0xff63,
        [PhysicalKey.NumLock] = 0xff7f,
        [PhysicalKey.NumPadEnter] = 0xff8d,
        [PhysicalKey.NumPad7] = 0xff95,
        [PhysicalKey.NumPad4] = 0xff96,
        [PhysicalKey.NumPad8] = 0xff97,
        [PhysicalKey.NumPad6] = 0xff98,
        [PhysicalKey.NumPad2] = 0xff99,
        [PhysicalKey.NumPad9] = 0xff9a,
        [PhysicalKey.NumPad3] = 0xff9b,
        [PhysicalKey.NumPad1] = 0xff9c,
        [PhysicalKey.NumPad5] = 0xff9d,
        [PhysicalKey.NumPad0] = 0xff9e,
        [PhysicalKey.NumPadDecimal] = 0xff9f,
        [PhysicalKey.NumPadMultiply] = 0xffaa,
        [PhysicalKey.NumPadAdd] = 0xffab,
        [PhysicalKey.NumPadSubtract] = 0xffad,
        [PhysicalKey.NumPadDivide] = 0xffaf,
        [PhysicalKey.ShiftLeft] = 0xffe1,
        [PhysicalKey.ShiftRight] = 0xffe2,
        [PhysicalKey.ControlLeft] = 0xffe3,
        [PhysicalKey.ControlRight] = 0xffe4,
        [PhysicalKey.CapsLock] = 0xffe5,
        [PhysicalKey.AltLeft] = 0xffe9,
        [PhysicalKey.AltRight] = 0xffea,
        [PhysicalKey.Delete] = 0xffff,
    };

    /// <summary>0 for a key that no keyboard of old had.</summary>
    public static int PlaceOf(PhysicalKey key) =>
        Array.IndexOf(Block, key) is >= 0 and var place ? FirstPlace + place
        : Array.IndexOf(Apart, key) is >= 0 and var apart ? FirstPlaceApart + apart
        : 0;

    /// <summary>
    /// The order of the steps matters: a key with a fixed sign gets it whatever text came with it,
    /// and the letter decides only for the rest.
    /// </summary>
    public static int SignOf(PhysicalKey key, string? letter)
    {
        // The signs of F1 to F12 follow each other, as the keys do in the enum: F3 gives 0xffbe +
        // 2 = 0xffc0.
        if (key is >= PhysicalKey.F1 and <= PhysicalKey.F12)
            return 0xffbe + (key - PhysicalKey.F1);
        if (Signs.TryGetValue(key, out int sign))
            return sign;
        // No text, half of a surrogate pair or a control character gives no sign. Of a longer text
        // only the first character counts.
        if (string.IsNullOrEmpty(letter) || !Rune.TryGetRuneAt(letter, 0, out var rune) || Rune.IsControl(rune))
            return Unknown;
        // Latin-1 characters are their own sign: "a" gives 97. The euro sign, U+20AC, gives
        // 0x10020ac.
        return rune.Value < 256 ? rune.Value : BeyondLatin + rune.Value;
    }
}
