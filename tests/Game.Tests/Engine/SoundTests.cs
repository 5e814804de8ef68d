namespace Game.Tests;

public class SoundTests
{
    [Fact]
    public void Every_clip_can_be_heard_without_clipping_and_ends_without_a_click() => Assert.All(Enum.GetValues<Clip>(), clip =>
    {
        short[] samples = Recipes.Make(clip);
        Assert.InRange(samples.Max(sample => Math.Abs((int)sample)), 3000, 20000);
        Assert.InRange(samples[^2] - samples[0], -400, 400);
    });

    [Fact]
    public void A_loop_plays_until_it_is_stopped_and_many_voices_stay_below_full_scale()
    {
        short[] tap = Recipes.Make(Clip.Tap);
        var mixer = new Mixer(_ => tap);
        float[] block = new float[Mixer.SamplesASecond];
        for (int voice = 0; voice < 40; voice++)
            mixer.Play(Clip.Tap, loops: true);
        mixer.Render(block);
        mixer.Render(block);
        Assert.InRange(block.Max(), .5, .951);

        mixer.Stop(Clip.Tap);
        mixer.Render(block);
        Assert.All(block[1000..], sample => Assert.Equal(0, sample));
    }
}
