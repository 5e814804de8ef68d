namespace Engine;

/// <summary>Levels of sound as the root of the mean square: 0 is silence, 1 full scale.</summary>
static class Loudness
{
    public const float OfFaintestSpeech = .006f;

    /// <summary>What is left of a shown level after one packet, so that a speaking mark does not flicker.</summary>
    const float Fall = .8f;

    public static float Of(ReadOnlySpan<short> samples)
    {
        float sum = 0;
        foreach (float sample in samples)
            sum += sample * sample;
        return MathF.Sqrt(sum / samples.Length) / short.MaxValue;
    }

    public static float Of(ReadOnlySpan<float> samples)
    {
        float sum = 0;
        foreach (float sample in samples)
            sum += sample * sample;
        return MathF.Sqrt(sum / samples.Length);
    }

    public static float Follow(float shown, float level) => Math.Max(level, shown * Fall);
}
