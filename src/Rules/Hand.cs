namespace Rules;

/// <summary>The dice values of a turn that no move has used yet, in rolling order. A value: every change gives a new one.</summary>
public readonly record struct Hand
{
    const int Bits = 4;
    const ulong OneValue = (1 << Bits) - 1;
    const int Capacity = 15;

    ulong Packed { get; init; }

    public int Count { get; private init; }

    public int Last => this[Count - 1];

    public int this[int index] => (int)(Packed >> index * Bits & OneValue);

    public static Hand Of(params IEnumerable<int> values) => values.Aggregate(default(Hand), (hand, value) => hand.With(value));

    public Hand With(int value)
    {
        if (!Dice.IsValue(value) || Count == Capacity)
            throw new ArgumentOutOfRangeException(nameof(value), value, $"Not a value for the hand {this}.");
        return new Hand { Packed = Packed | (ulong)value << Count * Bits, Count = Count + 1 };
    }

    /// <summary>Without the first of these values; the same hand if it holds none.</summary>
    public Hand Without(int value) => IndexOf(value) is >= 0 and var index ? WithoutAt(index) : this;

    public Hand WithoutLast() => Count == 0 ? this : WithoutAt(Count - 1);

    public bool Contains(int value) => IndexOf(value) >= 0;

    public int IndexOf(int value)
    {
        for (int index = 0; index < Count; index++)
        {
            if (this[index] == value)
                return index;
        }
        return -1;
    }

    public int[] ToArray()
    {
        int[] values = new int[Count];
        for (int index = 0; index < Count; index++)
            values[index] = this[index];
        return values;
    }

    public override string ToString() => $"[{string.Join(' ', ToArray())}]";

    Hand WithoutAt(int index)
    {
        ulong before = (1UL << index * Bits) - 1;
        return new Hand { Packed = Packed & before | Packed >> Bits & ~before, Count = Count - 1 };
    }
}
