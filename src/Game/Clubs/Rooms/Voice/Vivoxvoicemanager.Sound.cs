using Avalonia.Controls;

namespace Game;

// Who is heard. The microphone is open exactly while the server's list shows the player on a seat on which they have opened it.
public sealed partial class Vivoxvoicemanager
{
    const double secondsBetweenMuteAlls = 1;
    const float secondsOfALongTalk = 120;

    /// <summary>A speaking mark outlasts the gaps between words.</summary>
    const float secondsOfAfterglow = .3f;

    /// <summary>More marks than these stand still: moving, they would have all seats drawn anew in each frame.</summary>
    const int mostMovingMarks = 3;

    /// <summary>Those whom the player has silenced for themselves, in this visit.</summary>
    readonly HashSet<string> muteList = [];

    float[] quietFor = [];

    /// <summary>None on a seat that the player has left or never asked for: there they are muted until they open the microphone.</summary>
    Ownseat? ownSeat;
    bool allmuted;
    float micHoldTime;
    Countdown muteAllPause;
    string? toldTrouble;

    static bool isSeated => holdsSeat(ownId);

    bool iMuted => ownSeat is not { isMuted: false };

    public bool isMuted(string userId) => userId == ownId ? iMuted : muteList.Contains(userId);

    /// <summary>The own microphone for everybody, or another's voice for this player alone.</summary>
    public void toggleMute(string userId)
    {
        if (room is null || !holdsSeat(userId))
            return;

        if (userId == ownId)
            muteOwnSeat(!iMuted);
        else if (!muteList.Remove(userId))
            muteList.Add(userId);
        if (userId != ownId)
            voice.channel?.SetVolume(userId, isMuted(userId) ? 0 : 1);
        line.fireEvent("muteUnmuteMic", Json.write(new Muteunmute(room._id, userId, isMuted(userId)), Roomrecords.Default.Muteunmute));
        papulateMicList();
    }

    protected override void Update(float seconds)
    {
        if (voice.channel is not { } channel)
            return;

        Talkdevices.use(channel, microphone: isSeated && voice.isRoomCurrent && !iMuted);
        tellOfTrouble(channel);
        showSpeakingMarks(channel, seconds);
        micHoldTime = isSeated ? micHoldTime + seconds : 0;
        if (micHoldTime < secondsOfALongTalk)
            return;

        micHoldTime = 0;
        connection.CallFireBase("onmic_2min");
    }

    /// <summary>It holds for the seat that the player is waiting for, too.</summary>
    void muteOwnSeat(bool isMuted)
    {
        ownSeat = new(isMuted);
        request?.isMuted = isMuted;
    }

    /// <summary>Whatever seat the server still shows, or gives later, is a silent one.</summary>
    void giveUpOwnSeat()
    {
        ownSeat = null;
        papulateMicList();
    }

    void MuteAll()
    {
        if (refusesWithoutVoice() || muteAllPause.IsRunning)
            return;

        muteAllPause = Countdown.Of(secondsBetweenMuteAlls);
        allmuted = !allmuted;
        applyMutes();
        showKeys();
    }

    void applyMutes()
    {
        var channel = voice.channel!;
        channel.Volume = allmuted ? 0 : 1;
        foreach (string userId in muteList)
            channel.SetVolume(userId, 0);
    }

    void showKeys()
    {
        view.myMicButton.IsVisible = isSeated;
        view.myMicButton.Icon = Art.Icon(iMuted ? "muted" : "microphone");
        view.myMicButton.Tone = iMuted ? Tone.Rose : Tone.Go;
        ToolTip.SetTip(view.myMicButton, Words.of(iMuted ? "Unmute my microphone" : "Mute my microphone"));
        view.muteAllButton.Icon = Art.Icon(allmuted ? "silence" : "sound");
        view.muteAllButton.Tone = allmuted ? Tone.Rose : Tone.Violet;
        ToolTip.SetTip(view.muteAllButton, Words.of(allmuted ? "Unmute all" : "Mute all"));
    }

    /// <summary>The seat works all the same, and a microphone that is plugged in later is found.</summary>
    void tellOfTrouble(VoiceRoom channel)
    {
        string? trouble = Talkdevices.troubleOf(channel);
        if (trouble == toldTrouble || channel.MicrophoneState == CaptureState.Opening)
            return;

        toldTrouble = trouble;
        if (trouble is null)
            return;

        tell(trouble, "microphone");
        connection.CallFireBase("takingmic_nopermission");
    }

    void showSpeakingMarks(VoiceRoom channel, float seconds)
    {
        int marks = 0;
        for (int place = 0; place < seats.Count; place++)
        {
            bool speaks = speakers[place] is { } id && isHeard(channel, id);
            quietFor[place] = speaks ? 0 : quietFor[place] + seconds;
            seats[place].IsTalking = speaks || (seats[place].IsTalking && quietFor[place] < secondsOfAfterglow);
            marks += seats[place].IsTalking ? 1 : 0;
        }

        if (marks > mostMovingMarks)
            Idle.SetIsPaused(view.micContainer, true);
        else
            view.micContainer.ClearValue(Idle.IsPausedProperty);
    }

    bool isHeard(VoiceRoom channel, string userId) =>
        userId == ownId ? channel.IsSpeaking : !allmuted && !muteList.Contains(userId) && channel.Peer(userId) is { IsSpeaking: true };

    /// <summary>The seat that the player was granted on their request. The mute is their own, and nothing else changes it.</summary>
    sealed record Ownseat(bool isMuted);
}
