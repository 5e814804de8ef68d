/*
 * Shows the mic seats of a club room and handles the player's wish to take, change or leave one.
 * The server's list in room.micPositions is the only record of who sits where: onClubMicListSent
 * stores it, and papulateMicList draws the seats, the keys and the speakers array from it. A tap
 * runs through takeMiceForSpeak and askForSeat to send, whose request ends in onEnd once a list
 * settles it or it fails. Being seated does not open the microphone, for that also needs ownSeat,
 * which takeAnswer sets when a requested seat is granted. Leaving the room clears all of this
 * through resetData.
 */
using Avalonia.Automation;

namespace Game;

/// <summary>The mic seats. The server says who sits where; a seat that is only asked for shows the own face faintly.</summary>
public sealed partial class Vivoxvoicemanager : Roompart<Vivoxvoicemanager>
{
    const string seatList = "clubMicListSent";
    const double faceWidth = 72;
    const double faintly = .55;

    /// <summary>Longer than any answer takes. After an outage the player may be elsewhere, and is not to be heard all of a sudden.</summary>
    const double secondsASeatIsWanted = 20;

    /// <summary>What was under way with a surprising list has come by then.</summary>
    const double secondsUntilQuestion = .5;

    /// <summary>The seats or a mute have changed.</summary>
    public readonly Signal changed = new();

    /// <summary>
    /// The index is the place in the server's list, counted from 0. speakers and quietFor are
    /// indexed the same way and must have the same length.
    /// </summary>
    readonly List<VoiceSeat> seats = [];
    readonly PanelAnimManager<Question> leaveMicPanel;
    readonly PanelAnimManager<Question> switchMicPanel;
    readonly PanelAnimManager<Question> permissionPanel;

    /// <summary>For each seat, whose voice lights it.</summary>
    string?[] speakers = [];

    /// <summary>
    /// It stays here after it has ended, so readers check isOpen before they rely on it. Its place
    /// is null when the player asked to leave.
    /// </summary>
    Seatrequest? request;
    Clubrequest? question;
    /// <summary>
    /// The wait before the server is asked about a surprising list. withdrawRequests stops it, so
    /// that it does not fire after the room is left.
    /// </summary>
    Routine? doubt;

    /// <summary>The player has not been told yet: whether the seat is gone stands in the next list.</summary>
    bool wasSentAwayFromSeat;

    /// <summary>The seat that the open panel is about.</summary>
    int switchingPlace;

    public Vivoxvoicemanager()
    {
        leaveMicPanel = new(this, Level.Question, buildLeavePanel) { onDismiss = closePanels };
        switchMicPanel = new(this, Level.Question, buildSwitchPanel) { onDismiss = closePanels };
        permissionPanel = new(this, Level.Question, buildPermissionPanel) { onDismiss = closePermissionPanel };
    }

    static Vivoxconnectionmanager voice => Vivoxconnectionmanager.instance;

    public static bool holdsSeat(string userId) => room?.micPositions.Exists(holder => holder.userId == userId) == true;

    /// <summary>
    /// An unknown mode gives 0, and then the room shows no seats at all.
    /// </summary>
    public static int seatsOf(string micMode) => micMode switch { "chatFive" => 5, "chatTen" => 10, "chatFifteen" => 15, _ => 0 };

    protected override void Created()
    {
        line.listen(this, [(seatList, onClubMicListSent)]);
        host.admitted.Listen(this, determinNumberOfmiceEnable);
        host.left.Listen(this, resetData);
        voice.joining.Listen(this, applyMutes);
        voice.sentAway.Listen(this, onSentAway);
        Signals.profileChanged.Listen(this, _ => papulateMicList());
        view.myMicButton.onTap(() => toggleMute(ownId));
        view.muteAllButton.onTap(MuteAll);
    }

    /// <summary>The microphone stays closed until the player opens it again.</summary>
    protected override void Paused()
    {
        // The requests go first, so that no pending one is left to grant a seat after ownSeat has
        // been dropped.
        withdrawRequests();
        onSentAway();
    }

    static MicPosition? holderOf(int place) => room?.micPositions.Find(holder => holder.position == place);

    /// <summary>
    /// A holder who is not among the known visitors is still shown, with the name and picture that
    /// came in the seat list.
    /// </summary>
    static Person personOf(MicPosition holder) => visitorWith(holder.userId) ?? new(holder.userId, holder.name, holder.picture);

    /// <summary>
    /// True means that the caller must stop; the player has then been told why.
    /// </summary>
    static bool refusesWithoutVoice()
    {
        if (!voice.isVivoxReady)
            voice.tellNotReady("Connecting to voice server Please Wait.", "microphone");
        return !voice.isVivoxReady;
    }

    void determinNumberOfmiceEnable()
    {
        int count = seatsOf(room!.micMode);
        // Seats are rebuilt only when their number differs, together with both arrays. Going from
        // a room of 5 to another of 5 keeps the controls, and showSeat fills them anew.
        if (count != seats.Count)
        {
            seats.Clear();
            seats.AddRange(Enumerable.Range(0, count).Select(buildSeat));
            speakers = new string?[count];
            quietFor = new float[count];
            view.micContainer.Children.Clear();
            view.micContainer.Children.AddRange(seats);
        }

        showSeats(isAnswer: false);
    }

    void onClubMicListSent(Payload answer)
    {
        if (room is null || !answer["micPositions"].IsList)
            return;

        // This must come before anything asks whether a request is settled: those tests look at
        // the room's seats and not at the payload.
        room.micPositions = MicPosition.listOf(answer["micPositions"]);
        showSeats(isAnswer: line.answeredBy(seatList, answer) is not null);
    }

    /// <summary>
    /// What moves the player unasked may be the late answer to a request that was given up. So the server is asked again,
    /// and only what it says then takes a lost seat away for good.
    /// </summary>
    void showSeats(bool isAnswer)
    {
        // Read before the redraw, which overwrites speakers. The index is -1 without a seat, so
        // going from 2 to -1, from -1 to 3 or from 1 to 4 all count as a move.
        int placeBefore = Array.IndexOf(speakers, ownId);
        papulateMicList();
        if (isAnswer || Array.IndexOf(speakers, ownId) == placeBefore)
            return;

        // A newer surprise starts the wait afresh, so a burst of lists leads to one question.
        doubt?.Stop();
        doubt = After(secondsUntilQuestion, getFreshMicList);
    }

    void onSentAway()
    {
        // Added to the old value, because a second call finds ownSeat already empty and would
        // otherwise wipe out the memory of the first.
        wasSentAwayFromSeat |= ownSeat is not null;
        giveUpOwnSeat();
    }

    void forgetLostSeat()
    {
        // Both are read before they are cleared. Somebody who left by their own choice has no
        // ownSeat any more, and so is not told of a loss.
        bool wasHeard = wasSentAwayFromSeat || ownSeat is not null;
        wasSentAwayFromSeat = false;
        // A player who is still seated after being sent away keeps the seat but not ownSeat, and
        // so stays muted until they open the microphone.
        if (!isSeated)
        {
            ownSeat = null;
            if (wasHeard)
                tell("You have lost your seat. Tap a free one to be heard.", "microphone");
        }

        papulateMicList();
    }

    void papulateMicList()
    {
        if (room is null)
            return;

        // The leave and switch questions make sense only for somebody on a seat.
        if (!isSeated)
            closePanels();
        for (int place = 0; place < seats.Count; place++)
            showSeat(place);
        showKeys();
        // Raised last, when seats, speakers and keys already agree with the list.
        changed.Raise();
    }

    void showSeat(int place)
    {
        var seat = seats[place];
        var holder = holderOf(place);
        // The holder in the list comes first. Only a free seat with an open request for it shows
        // the player, so an answer that gives it to another replaces the faint face at once.
        var person = holder is not null ? personOf(holder) : request is { isOpen: true } && request.place == place ? me : null;
        // A seat that is merely asked for has no speaker, so it does not light up, nor does it
        // count as the player's place in showSeats.
        speakers[place] = holder?.userId;
        seat.Text = person?.name ?? $"{place + 1}";
        seat.IsMuted = holder is not null && isMuted(holder.userId);
        AutomationProperties.SetName(seat, person is null ? Words.of("Seat {0}", place + 1) : Words.of("Seat of {0}", person.name));
        seat.Opacity = person is not null && holder is null ? faintly : 1;
        if (person is null)
        {
            seat.Content = null;
            return;
        }

        // The face is replaced only when another player appears. Otherwise each list would make
        // all faces pop again.
        if (seat.Content is not Face face || face.PlayerId != person.id)
        {
            face = new Face { Width = faceWidth };
            seat.Content = face;
            _ = face.Pop();
        }

        face.showPlayer(person.id, person.picture, person.isVip);
    }

    /// <summary>
    /// Another's seat opens their profile, the own seat asks about leaving, and a free one is asked
    /// for unless a request is still open. It looks the holder up anew, since it also runs after
    /// the permission panel, when the seat may have been filled.
    /// </summary>
    void takeMiceForSpeak(int place)
    {
        if (room is null || refusesWithoutVoice())
            return;

        var holder = holderOf(place);
        if (holder is not null && holder.userId != ownId)
            Clubpanels.openProfileCard(personOf(holder));
        else if (holder is not null)
            leaveMicPanel.open();
        else if (!Devicesettings.allowsMicrophone)
            requestPermission(place);
        else if (request is not { isOpen: true })
            wantSeat(place);
    }

    void requestPermission(int place)
    {
        connection.CallFireBase("takingmic_nopermission");
        // Kept for onMicrophoneAllowed, which goes on with this seat once the player agrees.
        switchingPlace = place;
        permissionPanel.open();
    }

    void onMicrophoneAllowed()
    {
        closePermissionPanel();
        Devicesettings.allowMicrophone();
        takeMiceForSpeak(switchingPlace);
    }

    /// <summary>Apart from the other panels, which every list without the player closes.</summary>
    void closePermissionPanel() => permissionPanel.close();

    void wantSeat(int place)
    {
        // The count towards a long talk begins again with each seat that is wanted.
        micHoldTime = 0;
        connection.CallFireBase(isSeated ? "mic_place_switched" : "mic_acquired");
        switchingPlace = place;
        if (isSeated)
            switchMicPanel.open();
        else
            askForSeat(place);
    }

    void onConfirmSwitchMic()
    {
        // Somebody may have sat down while the question was open.
        if (holderOf(switchingPlace) is not null)
        {
            tell("Mic Palce not avaialble.", "microphone");
            return;
        }

        closePanels();
        askForSeat(switchingPlace);
    }

    /// <summary>
    /// Any holder settles it, not just the player: if another got the seat, the request is over
    /// too, and takeAnswer tells which it was.
    /// </summary>
    void askForSeat(int place) => send("assignMic", place, isAnswer: () => holderOf(place) is not null);

    /// <summary>The microphone closes now, and stays closed should the server never answer.</summary>
    void onConfirmLeaveMic()
    {
        closePanels();
        // Without ownSeat the player counts as muted, and the next Update closes the microphone.
        ownSeat = null;
        send("leaveMic", place: null, isAnswer: () => !isSeated);
    }

    /// <param name="isAnswer">Lists come whenever anybody moves. Tells whether the one just taken in settles the matter.</param>
    void send(string eventName, int? place, Func<bool> isAnswer)
    {
        // One seat request at a time: an older one must not be settled by a list that is meant for
        // this one.
        withdrawRequests();
        string json = Json.write(new Takemic(ownId, room!._id, place ?? 0), Roomrecords.Default.Takemic);
        // Only a wish for a seat expires, after 20 seconds. A request to leave has no place and no
        // expiry, and its message carries 0 as the place.
        request = new(place, line.fireEvent(new Clubrequest(eventName, json, seatList)
        {
            isSettledByOthers = true,
            expiry = place is null ? null : Countdown.Of(secondsASeatIsWanted),
            isAnsweredBy = _ => isAnswer(),
            wasDone = () => isSettled(isAnswer),
            onEnd = onEnd,
        }));
        papulateMicList();
    }

    /// <summary>
    /// Finds out whether the request took effect by asking for a fresh list. It waits until that
    /// question ends or the seats settle the matter, at most 10 seconds, half of what a seat is
    /// wanted for.
    /// </summary>
    async Task<bool> isSettled(Func<bool> isAnswer)
    {
        getFreshMicList();
        await Until(() => question is not { isOpen: true } || isAnswer(), secondsASeatIsWanted / 2);
        return isAnswer();
    }

    void onEnd(Clubrequest ended)
    {
        // Only a seat list can grant anything. However the request ended, forgetLostSeat then
        // brings ownSeat into line with the room.
        if (ended.answer == seatList)
            takeAnswer();
        forgetLostSeat();
    }

    void takeAnswer()
    {
        if (request!.place is not { } place)
            return;

        // The mute comes from the request, so a microphone that was muted or opened during the
        // wait keeps that state on the new seat.
        if (holderOf(place)?.userId == ownId)
            ownSeat = new(request.isMuted);
        else
            tell("Mic Palce not avaialble.", "microphone");
    }

    void getFreshMicList()
    {
        line.withdraw(question);
        question = line.fireEvent(new Clubrequest("clubMicList", Followclub.of(room!._id), seatList)
        {
            urgency = Urgency.background,
            isHeardLate = true,
            isAnsweredBy = list => request is not { isOpen: true } || !request.sent.isAnsweredBy!(list),
            onEnd = _ => forgetLostSeat(),
        });
    }

    void resetData()
    {
        withdrawRequests();
        ownSeat = null;
        wasSentAwayFromSeat = false;
        // The array outlives the visit when the next room has as many seats. An old own place in
        // it would look like a move there.
        Array.Clear(speakers);
        muteList.Clear();
        allmuted = false;
        closePermissionPanel();
        closePanels();
    }

    void withdrawRequests()
    {
        doubt?.Stop();
        line.withdraw(question);
        line.withdraw(request?.sent);
    }

    void closePanels()
    {
        leaveMicPanel.close();
        switchMicPanel.close();
    }

    void openMyProfile()
    {
        closePanels();
        Clubpanels.openProfileCard(me);
    }

    VoiceSeat buildSeat(int place)
    {
        var seat = new VoiceSeat();
        // The place is bound to the control here, which holds because seats are built in order and
        // replaced only all together.
        seat.Click += (_, _) => Log.Guard(() => takeMiceForSpeak(place));
        return seat;
    }

    Question buildLeavePanel()
    {
        var profileKey = new Key { Icon = Art.Icon("user") };
        profileKey.say("My profile");
        profileKey.onTap(openMyProfile);
        var question = Commonpanels.leaveQuestion(closePanels, onConfirmLeaveMic);
        question.Picture = Art.Picture("microphone");
        question.Content = profileKey;
        question.say("Leave your seat? You can still listen and write.");
        return question;
    }

    Question buildPermissionPanel()
    {
        var question = new Question { Picture = Art.Picture("microphone") };
        question.say("May Zozi Nuzo use your microphone?");
        question.sayNo("Not now", closePermissionPanel);
        question.sayYes("Allow", onMicrophoneAllowed);
        return question;
    }

    Question buildSwitchPanel()
    {
        var question = new Question { Picture = Art.Picture("microphone") };
        question.say("Move to this seat?");
        question.sayNo("Stay", closePanels);
        question.sayYes("Move", onConfirmSwitchMic);
        return question;
    }
}
