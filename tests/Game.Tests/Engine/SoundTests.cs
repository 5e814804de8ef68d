/*
 * Makes the game's sounds from their recipes, mixes them without a sound device and checks
 * loudness, length and endings. The mixer gets a function that supplies the samples of a clip,
 * fills the block it is handed and then tells its level and whether anything still plays.
 */
namespace Game.Tests;

public class SoundTests
{
    [Fact]
    public void Every_clip_can_be_heard_without_clipping_and_ends_without_a_click() => Assert.All(Enum.GetValues<Clip>(), clip =>
    {
        short[] samples = Recipes.Make(clip);
        // The cast comes first because Math.Abs of a short throws for -32768, which has no
        // positive counterpart.
        Assert.InRange(samples.Max(sample => Math.Abs((int)sample)), 3000, 20000);
        Assert.InRange(samples[^2] - samples[0], -400, 400);
    });

    [Fact]
    public void Each_emoji_has_a_sound_of_its_own_shorter_than_a_second_and_about_as_loud_as_the_others()
    {
        Assert.Distinct(Emojikind.all.Select(kind => kind.sound));
        Assert.All(Emojikind.all, kind =>
        {
            var mixer = new Mixer(Recipes.Make);
            mixer.Play(kind.sound, loops: false);
            // Two values for each sample time make this block one second long, so a sound that
            // still plays afterwards is too long.
            mixer.Render(new float[2 * Mixer.SamplesASecond]);
            Assert.False(mixer.IsPlaying);
            Assert.InRange(mixer.Level, .06, .18);
        });
    }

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
        // Forty equal voices start together, so their peaks coincide. With a peak of at least 3000
        // out of 32767 each, a plain sum would reach about 3.7.
        Assert.InRange(block.Max(), .5, .951);

        mixer.Stop(Clip.Tap);
        mixer.Render(block);
        // The first 1000 values may still carry the sound's fading end; after them there has to be
        // complete silence.
        Assert.All(block[1000..], sample => Assert.Equal(0, sample));
    }

    /// <summary>The microphone hears it at once, and the others would hear it too.</summary>
    [Theory]
    [InlineData(Clip.Tap)]
    [InlineData(Clip.Dice)]
    [InlineData(Clip.Step1)]
    public void A_short_sound_is_told_as_loud_as_it_is_however_much_the_device_takes_at_once(Clip clip)
    {
        Assert.InRange(LoudestTold(milliseconds: 80), LoudestTold(milliseconds: 10) * .95, 1);

        float LoudestTold(int milliseconds)
        {
            var mixer = new Mixer(Recipes.Make);
            mixer.Play(clip, loops: false);
            float loudest = 0;
            // 400 ms are taken as 40 blocks of 10 ms or 5 of 80 ms, and the larger blocks may tell
            // at most 5 % less.
            for (int at = 0; at < 400; at += milliseconds)
            {
                mixer.Render(new float[2 * Mixer.SamplesASecond / 1000 * milliseconds]);
                loudest = Math.Max(loudest, mixer.Level);
            }

            return loudest;
        }
    }
}
