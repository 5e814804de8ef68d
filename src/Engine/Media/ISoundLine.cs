namespace Engine;

/// <summary>Sound on its way to the loudspeaker or from the microphone, on a thread of its own, until it is disposed.</summary>
interface ISoundLine : IDisposable
{
    /// <summary>Closed once the line has failed or lost its device for good: then a new one is needed.</summary>
    CaptureState State { get; }
}

/// <summary>Fills the block with left and right samples by turns, <see cref="Mixer.SamplesASecond"/> of each. An exception that left it would end the process.</summary>
delegate void Play(Span<float> block);

/// <summary>Takes samples as they come, <see cref="Wire.Opus.SamplesASecond"/> of them. An exception that left it would end the process.</summary>
delegate void Hear(ReadOnlySpan<short> samples);
