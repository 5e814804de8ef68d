/*
 * Draws by polling: taps change a mute, the camera wish or scaleId, and a later frame shows the
 * result. Update refreshes the microphone keys and the hint, and show goes through the seats
 * before it settles the enlarged video. A seat's mark is made when first needed, then hidden and
 * reused. Only scaleId decides which seat is enlarged, so setting it to null is enough to shrink
 * the video.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>Shows the conference in each frame: the microphone key in the bar, and at each seat who speaks and who is silenced.</summary>
public sealed class Conferenceseats(Boardcalls calls, ConferenceApp1 conference, Canvas layer) : Callscreen
{
    const double iconSize = 27;
    const double promptSeconds = 12;
    const double troubleSeconds = 6;

    readonly Dictionary<int, Voicemark> marks = [];
    Largevideo? ScaleObj;

    /// <summary>The seat whose video covers the board.</summary>
    int? scaleId;
    bool wasChoosingPawn;
    string? toldTrouble;
    Countdown troubleIsNew;
    double secondsAsked;
    ResultView? result;

    Key microphoneKey => calls.table.bar.callKey;

    string? trouble => Talkdevices.troubleOf(conference.mCall);

    /// <summary>
    /// Built from wish and permission, not from the open device, so the key can already show on,
    /// and be tapped to mute, before the room is joined.
    /// </summary>
    bool isMicrophoneOn => conference.isOn && !conference.isMuted(calls.ownSeat) && trouble is null;

    protected override void Created()
    {
        microphoneKey.Content = null;
        microphoneKey.FontSize = iconSize;
        microphoneKey.showMicrophone(isOn: false);
        microphoneKey.onTap(onMicrophoneKey);
        calls.table.bar.chatButton.onTap(UnscaleVideo, clicks: false);
        calls.letEscapeShrink(() => scaleId is not null, UnscaleVideo);
        calls.whenFinished(talkOn);
    }

    protected override void Update(float seconds)
    {
        microphoneKey.IsEnabled = calls.mayTalk;
        microphoneKey.Badge = Devicesettings.wasAsked ? null : "!";
        microphoneKey.showMicrophone(isMicrophoneOn);
        result?.microphoneKey.showMicrophone(isMicrophoneOn);
        result?.microphoneKey.IsVisible = conference.isOn;
        explain(seconds);
        // Marks stay in the dictionary, so this goes on after the room is left; otherwise old
        // marks and voice rings would stay visible.
        if (conference.isJoined || marks.Count > 0)
            showOrEnd();
    }

    void talkOn(ResultView page)
    {
        result = page;
        result.microphoneKey.onTap(onMicrophoneKey);
    }

    /// <summary>Asks a newcomer, and says why nobody hears the player. No seat is covered by it.</summary>
    void explain(float seconds)
    {
        var bar = calls.table.bar;
        // A covered table keeps refilling a running countdown: trouble that starts ten seconds
        // before the table is uncovered still gets its full six seconds.
        if (trouble != toldTrouble || (troubleIsNew.IsRunning && calls.table.isCovered))
            troubleIsNew = Countdown.Of(troubleSeconds);
        toldTrouble = trouble;
        if (trouble is not null && troubleIsNew.IsRunning)
            bar.explainCall(trouble, isNews: true);
        else if (secondsAsked < promptSeconds && !Devicesettings.wasAsked && calls.mayTalk)
            bar.explainCall("Tap here to talk with the others", isNews: false);
        else
            bar.explainCall(null, isNews: false);
        // Counts only while the hint is visible, so time without it uses up none of the twelve
        // seconds.
        secondsAsked += bar.callHint.IsVisible ? seconds : 0;
    }

    void onMicrophoneKey()
    {
        // With trouble a tap repeats the reason and leaves the mute alone. The last branch also
        // retries after a failure; its answer can be ignored because isOn checks the permission
        // itself.
        if (trouble is not null && result is not null)
            Genericbanner.banner.hideNotificationBanner(trouble, picture: "microphone");
        else if (trouble is not null)
            troubleIsNew = Countdown.Of(troubleSeconds);
        else if (conference.isOn)
            conference.setMuted(calls.ownSeat, !conference.isMuted(calls.ownSeat));
        else
            calls.permissions.takePermission(needsCamera: false, _ => conference.JoinButtonPressed());
    }

    void onCameraKey()
    {
        if (conference.isCameraWanted)
            conference.isCameraWanted = false;
        else
            calls.permissions.takePermission(needsCamera: true, isAllowed => conference.isCameraWanted = isAllowed);
    }

    void UnscaleVideo() => scaleId = null;

    /// <summary>
    /// Leaving the room alone would not do: without the failed flag, the conference's next Update
    /// would join again.
    /// </summary>
    protected override void endTalk() => conference.fail();

    protected override void show()
    {
        for (int seat = 0; seat < Rules.Seats.Count; seat++)
        {
            // The ring belongs to the seat panel and not to the mark, so hiding the mark leaves it
            // lit unless it is put out too.
            bool isShown = conference.isJoined && calls.isInPlay(seat);
            marks.GetValueOrDefault(seat)?.IsVisible = isShown;
            if (isShown)
                showSeat(seat, marks.GetValueOrDefault(seat) ?? addMark(seat));
            else
                calls.table.seat(seat).voiceRing.IsVisible = false;
        }

        showEnlarged();
    }

    Voicemark addMark(int seat)
    {
        var mark = new Voicemark(calls.table.seat(seat));
        if (seat == calls.ownSeat)
            mark.key.onTap(onCameraKey);
        else
            mark.key.onTap(() => conference.setMuted(seat, !conference.isMuted(seat)));
        mark.videoKey.onTap(() => scaleId = seat);
        // Index 0 draws the mark beneath what the layer already holds.
        layer.Children.Insert(0, mark);
        marks[seat] = mark;
        return mark;
    }

    void showSeat(int seat, Voicemark mark)
    {
        // Never null here, as show calls this only while isJoined, which needs a room.
        var room = conference.mCall!;
        var peer = conference.peerAt(seat);
        if (seat == calls.ownSeat)
        {
            mark.key.IsVisible = conference.offersVideo;
            mark.key.showCamera(room.IsCameraOn);
            mark.showVoice(room.IsSpeaking ? room.OwnLevel : 0, conference.hasMicrophoneOff(seat));
        }
        else
        {
            mark.key.showSound(isOn: !conference.isMuted(seat), state.board.playerAt(seat)!.name);
            // A player who is not in the room counts as having the microphone off.
            mark.showVoice(peer is { IsSpeaking: true } ? peer.Level : 0, peer is null || conference.hasMicrophoneOff(seat));
        }

        mark.showVideo(pictureOf(seat));
    }

    LivePicture? pictureOf(int seat)
    {
        var picture = seat == calls.ownSeat ? conference.mCall?.OwnPicture : conference.peerAt(seat)?.Picture;
        // Null in the form without video, even if a peer sends a picture, so neither the video key
        // nor an enlargement appears.
        return conference.offersVideo && picture is { IsLive: true } ? picture : null;
    }

    void showEnlarged()
    {
        // Shrinks only in the frame where the choice begins, so the player may enlarge again while
        // still choosing. A picture that ends shrinks too.
        if ((calls.mustChoosePawn && !wasChoosingPawn) || (scaleId is { } gone && pictureOf(gone) is null))
            UnscaleVideo();
        wasChoosingPawn = calls.mustChoosePawn;
        ScaleObj?.IsVisible = scaleId is not null;
        if (scaleId is not { } seat)
            return;
        ScaleObj ??= addEnlarged();
        if (seat == calls.ownSeat)
            ScaleObj.video.showOwn(calls.table, conference.mCall);
        else
            ScaleObj.video.showPeer(calls.table, seat, conference.peerAt(seat));
    }

    Largevideo addEnlarged()
    {
        var large = new Largevideo { IsVisible = true };
        large.inset.IsVisible = false;
        large.shrinkKey.onTap(UnscaleVideo);
        calls.table.corners.Children.Add(large);
        return large;
    }
}
