/*
 * Shows one person's card over the room, with keys to mute, befriend, tag, send a gift or see the
 * full profile. showClubProfileCard stores the person in localinstance, clears details and asks
 * the server; the answer fills details and the card is drawn again. Every redraw goes through
 * setDataOnProfileCard, also when the room or the seats change, and reads only these fields.
 * Answers can arrive after the card has moved on to somebody else, so they are matched by user id.
 */
namespace Game;

/// <summary>What the server adds to a card.</summary>
/// <param name="isFriend">0 no, 1 yes, 2 asked.</param>
/// <param name="flag">A country.</param>
public sealed record Profilecard(string? name, int isFriend, int flag, bool isVip, int gender, int ratingRankBadge)
{
    /// <summary>
    /// A missing country or rank becomes -1 and a missing friendship 0. A missing name stays null,
    /// so that the card can keep the one it has.
    /// </summary>
    public static Profilecard read(Payload card) => new(
        card["name"].Name, card["isFriend"].Int ?? 0, card["countryId"].Int ?? -1, card["isVip"].Flag == true,
        card["gender"].Int ?? 0, card["ratingRankBadge"].Int ?? -1);
}

/// <summary>The card of anybody in a club. It opens with what the caller knows, and the server's answer completes it.</summary>
public sealed class Clubprofilecard : Roompart<Clubprofilecard>
{
    const int friend = 1;
    const int pending = 2;

    readonly PanelAnimManager<VisitorcardView> ClubProfileCard;
    Person localinstance = new("", "", null);
    /// <summary>
    /// Null until the answer for the present person comes; flag, gender and rank stay blank until
    /// then.
    /// </summary>
    Profilecard? details;
    Clubrequest? request;

    /// <summary>Another player was muted on this card. The key that undoes it has its own spelling then.</summary>
    bool hasMutedOther;

    /// <summary>Runs from the request for a friendship until the card tells what has become of it.</summary>
    (string userId, Routine asking)? friendship;

    public Clubprofilecard() => ClubProfileCard = new(this, Level.Tray, build) { onDismiss = hideClubProfileCard };

    static Vivoxvoicemanager seats => Vivoxvoicemanager.instance;

    VisitorcardView card => ClubProfileCard.view;

    public void showClubProfileCard(Person person)
    {
        if (room is null)
            return;

        // The player's own card uses their current profile, not the copy that the caller holds.
        localinstance = person.id == ownId ? me : person;
        details = null;
        hasMutedOther = false;
        // The question about the previous person is withdrawn before its reference is overwritten.
        line.withdraw(request);
        request = line.fireEvent(requestFor(localinstance.id, Urgency.usual));
        // Opened before drawing, because setDataOnProfileCard does nothing on a closed card.
        ClubProfileCard.open();
        setDataOnProfileCard();
        connection.CallFireBase("minimalprofileopned");
    }

    protected override void Created()
    {
        line.listen(this, [("minimalProfileSent", setMinimalProfileDataOnCard)]);
        host.changed.Listen(this, setDataOnProfileCard);
        seats.changed.Listen(this, setDataOnProfileCard);
        host.left.Listen(this, hideClubProfileCard);
    }

    Clubrequest requestFor(string id, Urgency urgency)
    {
        // The room may be gone when the background question of askForFriendship is sent, hence the
        // fallback for the club.
        string json = Json.write(new MinimalProfile(id, room?._id ?? ""), Roomrecords.Default.MinimalProfile);
        return new("minimalProfile", json, "minimalProfileSent")
        {
            urgency = urgency,
            isAnsweredBy = answer => answer["userId"].Text == id,
        };
    }

    void hideClubProfileCard()
    {
        line.withdraw(request);
        ClubProfileCard.close();
    }

    void setMinimalProfileDataOnCard(Payload answer)
    {
        // If the card went from A to B, a late answer about A must not overwrite B.
        if (answer["userId"].Text != localinstance.id)
            return;

        details = Profilecard.read(answer);
        localinstance = localinstance with { name = details.name ?? localinstance.name, isVip = details.isVip };
        setDataOnProfileCard();
    }

    void setDataOnProfileCard()
    {
        if (!ClubProfileCard.isOpen)
            return;

        var person = localinstance;
        card.theme.Source = view.theme.Source;
        card.profilePicture.showPlayer(person.id, person.picture, person.isVip);
        card.profilePicture.HasCrown = person.isVip;
        card.cardname.Text = person.name;
        card.id.say("ID: {0}", person.id);
        card.flag.Source = details is null ? null : Clubsdatamanager.getCountryFlag(details.flag);
        card.gender.Source = details is null ? null : Clubpanels.genderMark(details.gender);
        // Only places 1 to 3 have a picture: 2 gives "place-2", while -1, 4 or missing details
        // give none.
        card.ratingRankBadge.Source = details is { ratingRankBadge: >= 1 and <= 3 and var place } ? Art.Picture($"place-{place}") : null;
        showKeys(person.id);
    }

    void showKeys(string id)
    {
        bool sits = Vivoxvoicemanager.holdsSeat(id);
        bool isMuted = seats.isMuted(id);
        card.micButton.IsEnabled = sits;
        // The icon shows what a tap will do, not the present state: somebody seated and audible
        // gets "muted".
        card.micButton.Icon = Art.Icon(sits && !isMuted ? "muted" : "microphone");
        card.micButton.say(!sits ? "Not on Mic" : !isMuted ? "Mute Mic" : hasMutedOther ? "UnMute Mic" : "Unmute Mic");
        card.forOthers.IsVisible = id != ownId;
        // Busy only on the card of the person who was asked; another card opened meanwhile is not
        // affected.
        card.addFriend.IsBusy = friendship is { asking.IsRunning: true } && friendship.Value.userId == id;
        // Without details the key is enabled too, so a friendship can be asked for before the card
        // is complete.
        card.addFriend.IsEnabled = details?.isFriend is not (friend or pending);
        card.addFriend.say(details?.isFriend switch { friend => "Already Friend", pending => "Pending", _ => "Add Friend" });
        card.sendGift.IsEnabled = visitorWith(id) is not null;
    }

    void mutePerson()
    {
        connection.CallFireBase("mutesomeone_minimalprofile");
        // Set before the toggle, so that a redraw on seats.changed already finds the right label.
        hasMutedOther = localinstance.id != ownId;
        // The seat may have been given up since the key was drawn, so it is checked again.
        if (Vivoxvoicemanager.holdsSeat(localinstance.id))
            seats.toggleMute(localinstance.id);
    }

    /// <summary>The two lines don't wait for each other, so the club's is asked once the other has the request.</summary>
    void askForFriendship()
    {
        // Kept apart from localinstance, which may be somebody else by the time the answers come.
        string id = localinstance.id;
        var asked = Buddyrequests.ask(id);
        friendship = (id, Run(async () =>
        {
            await Until(() => !asked.isOpen);
            var told = line.fireEvent(requestFor(id, Urgency.background));
            await Until(() => !told.isOpen);
            // Either line is proof enough: if the first request ended unanswered but the card then
            // says 2, the server did get it, and no failure is told.
            bool wasHeard = asked.answer is not null || told.payload["isFriend"].Int is friend or pending;
            if (!wasHeard)
                tell("The server has not answered. Please try again.", "offline");
            else if (told.answer is null && localinstance.id == id)
                details = details is null ? null : details with { isFriend = pending };
            // This routine still counts as running here, which would leave the key busy; the
            // redraw therefore waits until it has ended.
            After(0, setDataOnProfileCard);
        }));
        setDataOnProfileCard();
    }

    void sendGiftClick()
    {
        connection.CallFireBase("sendgift_minimalprofile");
        // Hiding the card leaves localinstance in place, so its id can still be used below. The
        // lists over the room close before the gifts panel opens, and the receiver is chosen last.
        hideClubProfileCard();
        host.uncovered.Raise();
        Clubgiftsuimanager.instance.openGiftsPanel();
        Clubgiftsuimanager.instance.onUserSelectForGift(localinstance.id);
    }

    void onTagInChatClick()
    {
        connection.CallFireBase("tagsomone_minimalprofile");
        hideClubProfileCard();
        host.uncovered.Raise();
        Vivoxchatmanager.instance.tag(localinstance.name);
    }

    void onViewProfileClick()
    {
        Signals.profileWanted.Raise(localinstance);
        connection.CallFireBase("openmainprofile_minimalprofile");
    }

    VisitorcardView build()
    {
        // The keys read localinstance when tapped, so the view is not tied to the person for whom
        // it was built.
        var made = new VisitorcardView();
        made.micButton.onTap(mutePerson);
        made.addFriend.onTap(askForFriendship);
        made.sendGift.onTap(sendGiftClick);
        made.tagKey.onTap(onTagInChatClick);
        made.profileKey.onTap(onViewProfileClick);
        return made;
    }
}
