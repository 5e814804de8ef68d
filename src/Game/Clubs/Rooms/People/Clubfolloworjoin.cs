/*
 * Takes the player between following, joining and leaving the current club. The keys lead through
 * ask, which sends a request and remembers it with its club; the server's events end in take,
 * which writes the new state into the room and raises host.changed. That signal redraws the room's
 * key and closes the panel that no longer fits. While a request for this club is open, no other is
 * sent, and the keys show as busy.
 */
namespace Game;

/// <summary>A player follows a club first, and may then join it for gems. Nothing changes before the server has answered.</summary>
public sealed class Clubfolloworjoin : Roompart<Clubfolloworjoin>
{
    readonly PanelAnimManager<JoinclubView> clubJoinPanel;
    readonly PanelAnimManager<UnjoinclubView> JoinOrUnfollowPanel;

    /// <summary>The last one, with the club that it was about.</summary>
    (string clubId, Clubrequest sent)? request;

    public Clubfolloworjoin()
    {
        clubJoinPanel = new(this, Level.Tray, buildJoinPanel) { onDismiss = closePanels };
        JoinOrUnfollowPanel = new(this, Level.Question, buildUnjoinPanel) { onDismiss = closePanels };
    }

    /// <summary>
    /// Bound to the club: an open request about club A doesn't block the keys once the player is in
    /// club B.
    /// </summary>
    bool isAsking => request is { sent.isOpen: true } && request.Value.clubId == room?._id;

    public void FollowOrUnfollow()
    {
        if (room is not { } club || isAsking)
            return;

        if (club.isFollowing)
            UnFollowClub(club);
        else
            FollowClub(club);
    }

    public void JoinedClubPressed()
    {
        // A member gets the question about leaving, anybody else the offer to join.
        if (room is { isJoined: true })
            openJinAndUnfollowPanel();
        else if (room is not null)
            onJoinButtonPressed(room);
    }

    protected override void Created()
    {
        // Only a true unFollow ends the following too. If it is false or missing, a former member
        // remains a follower, so the room's key goes back to "Join".
        line.listen(this,
        [
            ("clubFollowed", _ => take("You are now following this club.", follows: true)),
            ("clubunFollowed", _ => take("club unfollowed.", follows: false)),
            ("clubJoined", onClubJoined),
            ("clubUnjoined", answer => take("club unjoined.", follows: answer["unFollow"].Flag != true, isJoined: false)),
        ]);
        host.changed.Listen(this, determinFollowOrJoinButton);
        host.changed.Listen(this, closeSettledPanel);
        host.left.Listen(this, closePanels);
        view.followKey.onTap(onRoomKey);
    }

    /// <summary>The answers to joining and leaving bring no new list.</summary>
    static void listAsMember(Clubsdata club)
    {
        // Removing first keeps the player listed once, even if the same news comes twice.
        club.members.RemoveAll(member => member.userId == ownId);
        if (club.isJoined)
            club.members.Add(new(ownId, me.name, me.picture ?? "", me.isVip, state.users.geneder));
    }

    void onRoomKey()
    {
        // The one key goes through three stages: a stranger follows at once, a follower sees the
        // join panel, a member the leave panel.
        if (room is { isFollowing: false, isJoined: false })
            FollowOrUnfollow();
        else
            JoinedClubPressed();
    }

    void FollowClub(Clubsdata club)
    {
        ask("followClub", Followclub.of(club._id), "clubFollowed");
        connection.CallFireBase("clubfollowed");
        connection.CallFireBase("clubfollow_click");
    }

    void UnFollowClub(Clubsdata club)
    {
        ask("unfollowClub", Followclub.of(club._id), "clubunFollowed");
        connection.CallFireBase("clubunfollowed");
    }

    void onJoinButtonPressed(Clubsdata club)
    {
        setDataOnJoinClub(club);
        clubJoinPanel.open();
        // Must come after opening, since showBusyKeys skips a closed panel.
        showBusyKeys();
        connection.CallFireBase("clubjoinpanel");
        connection.CallFireBase("clubjoin_click");
    }

    void openJinAndUnfollowPanel()
    {
        // Set at each opening, so the question starts from leaving alone whatever was picked last
        // time.
        JoinOrUnfollowPanel.view.unjoinButton.IsChecked = true;
        JoinOrUnfollowPanel.open();
        showBusyKeys();
    }

    void determinFollowOrJoinButton()
    {
        if (room is not { } club)
            return;

        view.followKey.IsVisible = !club.isOwn;
        // isJoined is tested first because joining sets both flags: with both true the key says
        // "Joined", with only isFollowing "Join", with neither "Follow".
        view.followKey.say(club.isJoined ? "Joined" : club.isFollowing ? "Join" : "Follow");
        view.followKey.Tone = club.isJoined ? Tone.Violet : club.isFollowing ? Tone.Go : Tone.Teal;
        showBusyKeys();
    }

    void showBusyKeys()
    {
        view.followKey.IsBusy = isAsking;
        if (clubJoinPanel.isOpen)
            clubJoinPanel.view.joinKey.IsBusy = isAsking;
        if (JoinOrUnfollowPanel.isOpen)
            JoinOrUnfollowPanel.view.question.IsBusy = isAsking;
    }

    void setDataOnJoinClub(Clubsdata club)
    {
        var panel = clubJoinPanel.view;
        Clubsdatamanager.getClubImage(club.picture, panel.clubPicture);
        panel.clubNameText.Text = club.name;
        panel.totalMembersText.say("Members: {0}", club.members.Count);
        panel.joinClubCost.Text = $"{club.clubJoinCost}";
        // Hidden for a club that costs nothing to join.
        panel.joinText.IsVisible = club.clubJoinCost != 0;
    }

    void JoinClubWithCost()
    {
        if (room is not { } club || isAsking)
            return;

        // A balance equal to the cost is enough: 100 gems pay for a cost of 100, while 99 bring
        // the notice and no request.
        if (purse.balance(Rewarditem.diamonds) < club.clubJoinCost)
        {
            tell("Not enough gems", "gem");
            return;
        }

        ask("joinClub", Followclub.of(club._id), "clubJoined");
        connection.CallFireBase("clubjoined");
    }

    void onConfirmUnjoinOrUNfollow()
    {
        if (room is null || isAsking)
            return;

        var panel = JoinOrUnfollowPanel.view;
        string json = Json.write(new Unjoinclub(room._id, panel.unjoinAndUnfollowButton.IsChecked == true), Roomrecords.Default.Unjoinclub);
        ask("unjoinClub", json, "clubUnjoined");
    }

    /// <summary>A join is not sent again after a lost connection: the room then tells whether it has happened.</summary>
    void ask(string eventName, string json, string answer)
    {
        // Callers have checked that there is a room and that nothing is being asked. The request
        // is stored before showBusyKeys runs, since isAsking reads it; when it ends, onEnd frees
        // the keys again.
        request = (room!._id, line.fireEvent(new Clubrequest(eventName, json, answer)
        {
            isSentOnce = eventName == "joinClub",
            wasDone = hasHappened,
            onEnd = _ => showBusyKeys(),
        }));
        showBusyKeys();
    }

    static Task<bool> hasHappened()
    {
        // A join whose answer was lost may still have cost gems, so the balance is asked for
        // again.
        Userclubprofile.askForWallet();
        return Clubentry.instance.hasChanged(club => (club.isFollowing, club.isJoined));
    }

    void onClubJoined(Payload _)
    {
        Userclubprofile.askForWallet();
        take("club Joined successfully.", follows: true, isJoined: true);
    }

    /// <summary>No answer names its club, and the player may have gone on to another since they asked.</summary>
    void take(string news, bool follows, bool? isJoined = null)
    {
        // News is dropped if the last request was about another club: after asking in A and moving
        // to B, a late "clubJoined" must not make the player a member of B. With no request yet,
        // the news counts for the current room.
        if (room is not { } club || (request is { } last && last.clubId != club._id))
            return;

        club.isFollowing = follows;
        // Following and unfollowing pass no isJoined, so membership stays as it was. It has to be
        // set before listAsMember, which reads it.
        club.isJoined = isJoined ?? club.isJoined;
        if (isJoined is not null)
            listAsMember(club);
        // Raised once the club is fully updated, because the listeners draw the key and settle the
        // panels from it.
        host.changed.Raise();
        tell(news, follows ? "heart" : "wave");
    }

    /// <summary>Also where the answer was lost with the line, and only the room tells that the player belongs to it.</summary>
    void closeSettledPanel()
    {
        // Runs at every change in the room, so it closes only the panel that contradicts the
        // membership; the one that still fits stays open.
        if (room is { isJoined: true })
            clubJoinPanel.close();
        else
            JoinOrUnfollowPanel.close();
    }

    void closePanels()
    {
        // Serves leaving the room, dismissal and "Stay" alike, so it closes both without asking
        // which is open. A request already sent goes on.
        clubJoinPanel.close();
        JoinOrUnfollowPanel.close();
    }

    JoinclubView buildJoinPanel()
    {
        var made = new JoinclubView();
        made.joinKey.onTap(JoinClubWithCost);
        return made;
    }

    UnjoinclubView buildUnjoinPanel()
    {
        var made = new UnjoinclubView();
        made.question.sayNo("Stay", closePanels);
        made.question.sayYes("Unjoin", onConfirmUnjoinOrUNfollow);
        return made;
    }
}
