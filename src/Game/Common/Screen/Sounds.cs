/*
 * Starts and stops the game's sounds on the device's speaker, with the settings read anew at each
 * start. One-shot effects go through the private play, which asks the effects switch. The two
 * loops, music and ringing, are started by methods of their own and run until they are stopped.
 * Stopping asks no switch, so a sound that began before its switch went off can still be ended.
 */
namespace Game;

/// <summary>Every effect and the music, behind the two switches of the settings.</summary>
public sealed class Sounds : Component
{
    /// <summary>
    /// Null until create has run; each further create puts a new instance here.
    /// </summary>
    public static Sounds sounds { get; private set; } = null!;

    internal static void create() => sounds = GameLoop.AddForRun(new Sounds());

    public void playButtonClickSound() => play(Clip.Tap);

    public void playBGMusic()
    {
        // Stopped before the switch is read: a call after the music was switched off leaves
        // silence.
        stopBGMusic();
        if (Settings.musicIsOn)
            Device.Speaker.Play(Clip.Tune, loops: true);
    }

    /// <summary>By itself the music starts only in the lobby, and only with both switches on.</summary>
    public void startLobbyMusic()
    {
        if (Settings.effectsAreOn)
            playBGMusic();
    }

    public void stopBGMusic() => Device.Speaker.Stop(Clip.Tune);

    public void diceRollSound() => play(Clip.Dice);

    /// <summary>The steps of one walk, counted from 0, climb a scale.</summary>
    public void playpawnmoveSound(int step) => play(Clip.Step1 + Math.Clamp(step, 0, Clip.Step6 - Clip.Step1));

    public void playturnSound() => play(Clip.Turn);

    public void playpawnhomeenterSound() => play(Clip.Home);

    public void playpawnkillSound() => play(Clip.Capture);

    public void playStarSound() => play(Clip.Star);

    public void playBlitzSound() => play(Clip.Arrow);

    public void playUndoSound() => play(Clip.Undo);

    public void playAutioOnSound() => play(Clip.Warning);

    public void stopAutioOnSound() => Device.Speaker.Stop(Clip.Warning);

    public void playrowdcheeringSound() => play(Clip.Cheer);

    public void stopcrowdcheeringSound() => Device.Speaker.Stop(Clip.Cheer);

    public void playUserLeftSound() => play(Clip.Left);

    public void playgenericNotificationSound() => play(Clip.Notice);

    public void playvideocallringing()
    {
        // As with the music, the old ringing ends even when effects are off by now.
        stopvideocallringing();
        if (Settings.effectsAreOn)
            Device.Speaker.Play(Clip.Ringing, loops: true);
    }

    public void stopvideocallringing() => Device.Speaker.Stop(Clip.Ringing);

    public void playvideocallDisconnnectSound() => play(Clip.Drop);

    public void playEmojiSound(Clip sound = Clip.Pop) => play(sound);

    public void playGiftSound(Clip sound) => play(sound);

    /// <summary>The clatter of a wheel, a reel or a box.</summary>
    public void playToySound(Clip sound) => play(sound);

    public void playMessageSound() => play(Clip.Message);

    public void playCoinsCollectionSound() => play(Clip.Coins);

    public void playlevelUpSound() => play(Clip.LevelUp);

    public void playcardShuffleUpSound() => play(Clip.Whoosh);

    public void playChestSound() => play(Clip.Crack);

    public void stopCoinsCollectionSound() => Device.Speaker.Stop(Clip.Coins);

    public void stopAllSounds()
    {
        // Goes by the enum, so a new clip is covered without a change here, and both loops end
        // too.
        foreach (var clip in Enum.GetValues<Clip>())
            Device.Speaker.Stop(clip);
    }

    /// <summary>
    /// Switching effects off keeps later clips from starting, but doesn't cut one that is playing.
    /// </summary>
    static void play(Clip clip)
    {
        if (Settings.effectsAreOn)
            Device.Speaker.Play(clip);
    }
}
