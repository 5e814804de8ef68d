/*
 * Handles game buddy requests in both directions while a board is played. For an opened player
 * card it asks the server whether the two are friends, and the answer decides whether the card
 * shows the request key or a text. Incoming requests open a banner that is accepted, declined or
 * timed out; news of an acceptance opens a second one. Both directions share the set of known
 * friends and the count of requests sent to each player, and the card is redrawn from these
 * through showKey.
 */
using Avalonia;
using Avalonia.Layout;

namespace Game;

/// <summary>A request names only the one who is asked, an acceptance only the one who asked.</summary>
public sealed record Addbuddy(string inviteeId, string inviterId);

public sealed record isFriendBuddy(string boardId, string user);

/// <summary>Asking a player at the board to be a game buddy, and being asked. All is kept for each player, for this board.</summary>
public sealed class Buddyrequests : Component
{
    /// <summary>
    /// The limit for the card that is open, while the next one is for a card opened anew. After two
    /// requests the open card still offers the key, since 2 &lt; 3, but a card opened later does
    /// not. The third request hides it there too.
    /// </summary>
    const int mostRequests = 3;
    const int mostRequestsForNewCard = 2;
    const double requestSeconds = 10;
    const double noticeSeconds = 5;

    readonly PanelAnimManager<Banner> requestBuddyPanel;
    readonly PanelAnimManager<Banner> gamebuddyInvitationAcceptedPanel;
    /// <summary>
    /// Requests sent, by player id. An entry appears with the first request, so its mere presence
    /// means that one was sent.
    /// </summary>
    readonly Dictionary<string, int> gamebuddyRequests = [];
    /// <summary>
    /// Ids that the server called friends, or that became buddies by an acceptance on either side.
    /// </summary>
    readonly HashSet<string> myfriendsinboard = [];
    /// <summary>
    /// The id from the latest incoming request. Accepting sends it, and a refusal by the server
    /// uses it to undo the acceptance.
    /// </summary>
    string inviterServerSpecificId = "";
    Routine? timeout;

    public Buddyrequests()
    {
        requestBuddyPanel = new(this, Level.Banner, buildRequest) { onDismiss = rejectBudyy };
        gamebuddyInvitationAcceptedPanel = new(this, Level.Banner, buildBanner);
    }

    static Userstatsingameplay card => Userstatsingameplay.card;

    /// <summary>Asks anybody whom the player has met, and waits for the server to have heard it.</summary>
    public static Linerequest ask(string id) => new Linerequest("requestGameBuddy", requestFor(id)).ask();

    /// <summary>The key stays hidden until the server has said that the two are strangers.</summary>
    public void offerKeyFor(Boardplayer player)
    {
        // The player's own card has no place for buddies at all, and nothing is asked for it.
        card.view.buddyPlace.IsVisible = !player.isOwn;
        showKey(player.id, isOffered: false);
        if (player.isOwn || isMyFriendOrNot(player.id) || gamebuddyRequests.GetValueOrDefault(player.id) >= mostRequestsForNewCard)
            return;

        string request = Json.write(new isFriendBuddy(state.board.boardId, player.id), Profilerecords.Default.isFriendBuddy);
        new Linerequest("isFriendBuddy", request, "isFriendBuddySent")
        {
            isHarmlessTwice = true,
            isAnsweredBy = answer => playerIn(answer)?.id == player.id,
        }.ask();
    }

    protected override void Created()
    {
        card.buddyWanted += onAddGameBuddyButtonClick;
        EventListner.eventListner.listen(this,
        [
            ("isFriendBuddySent", onIsFriendBuddySent, Guards.none),
            ("gameBuddyRequested", onGameBuddyRequested, Guards.usual),
            ("gameBuddyAccepted", onGameBuddyAccepted, Guards.usual),
            ("acceptGameBuddyError", onAcceptGameBuddyError, Guards.usual),
        ]);
    }

    static string requestFor(string id) => Json.write(new(inviteeId: id, inviterId: ""), Profilerecords.Default.Addbuddy);

    /// <summary>
    /// Answers name a seat, not a player, so the id comes from whoever the board has at that seat
    /// when the answer arrives.
    /// </summary>
    static Boardplayer? playerIn(Payload answer) => state.board.playerAt(answer["locationId"].asSeat ?? -1);

    static Banner buildBanner()
    {
        var banner = new Banner { Margin = new Thickness(12, 8, 12, 0), VerticalAlignment = VerticalAlignment.Top };
        banner.sayTitle("Game buddies");
        return banner;
    }

    static void showOn(Banner banner, Person person, string text)
    {
        var face = new Face { Width = 62 };
        face.showPlayer(person.id, person.picture, person.isVip);
        banner.Lead = face;
        banner.Text = text;
        Sounds.sounds.playgenericNotificationSound();
    }

    bool isMyFriendOrNot(string id) =>
        myfriendsinboard.Contains(id) || state.facebookfriends.ContainsKey(id) || state.isGameBuddy(id);

    /// <summary>
    /// An answer may come after the player has opened another card; then the id differs and that
    /// card is left alone. Key and text exclude each other, and the text is empty for a stranger
    /// who has not been asked.
    /// </summary>
    void showKey(string id, bool isOffered)
    {
        if (card.person?.id != id)
            return;
        card.view.addgameBuddyButton.IsVisible = isOffered;
        card.view.buddyText.IsVisible = !isOffered;
        card.view.buddyText.say(
            isMyFriendOrNot(id) ? "You are friends" : gamebuddyRequests.ContainsKey(id) ? "Gamebuddy request has been sent" : "");
    }

    void updateMyFriendsAndBuddiesIds(string id)
    {
        myfriendsinboard.Add(id);
        showKey(id, isOffered: false);
    }

    void onIsFriendBuddySent(Payload answer)
    {
        if (playerIn(answer) is not { isOwn: false } player)
            return;
        // An answer without the flag counts as "not a friend". What is known here still wins: the
        // key is offered only if no local list has the player and fewer than three requests were
        // sent.
        if (answer["isFriendBuddy"].Flag == true)
            updateMyFriendsAndBuddiesIds(player.id);
        else
            showKey(player.id, isOffered: !isMyFriendOrNot(player.id) && gamebuddyRequests.GetValueOrDefault(player.id) < mostRequests);
    }

    void onAddGameBuddyButtonClick(string id)
    {
        state.send("requestGameBuddy", requestFor(id));
        // Counted before the key is drawn, so that the text can already say that a request was
        // sent. The counts 1 and 2 leave the key in place, 3 removes it.
        gamebuddyRequests[id] = gamebuddyRequests.GetValueOrDefault(id) + 1;
        showKey(id, isOffered: gamebuddyRequests[id] < mostRequests);
        connection.CallFireBase("addgamebuddy_button_pressed");
        Uicontroller.cannotdisableAutoPanel(Words.of("Gamebuddy request has been sent"));
    }

    void onGameBuddyRequested(Payload request)
    {
        if (playerIn(request) is not { } inviter || request["inviterId"].Text is not { } id)
            return;
        // There is one banner and one stored id, so a later request takes the place of an earlier
        // one that is still open.
        inviterServerSpecificId = id;
        showOn(requestBuddyPanel.view, inviter.person, Words.of("{0} WANTS TO ADD YOU AS A GAME BUDDY", inviter.name));
        // Both banners are laid out at the same place at the top, so the notice makes way for the
        // question.
        gamebuddyInvitationAcceptedPanel.close();
        requestBuddyPanel.open();
        // The old timer would otherwise end the new request early: one that came 8 seconds after
        // the first would have only 2 seconds left instead of 10.
        timeout?.Stop();
        timeout = After(requestSeconds, rejectBudyy);
    }

    Banner buildRequest()
    {
        var request = buildBanner();
        request.sayNo("Decline", rejectBudyy);
        request.sayYes("Accept", acceptBuddy);
        return request;
    }

    void acceptBuddy()
    {
        // Closes the banner and stops the timer first, so that the timeout cannot count an
        // accepted request as rejected.
        endRequest("addgamebuddy_accepted");
        state.claim("acceptGameBuddy", Json.write(new(inviteeId: "", inviterServerSpecificId), Profilerecords.Default.Addbuddy));
        // The inviter counts as a friend at once, without waiting for the server.
        // onAcceptGameBuddyError takes this back.
        updateMyFriendsAndBuddiesIds(inviterServerSpecificId);
    }

    /// <summary>
    /// Shared by the decline key, a dismissal and the timeout, which are therefore one and the same
    /// in the analytics. No message goes to the game server from here.
    /// </summary>
    void rejectBudyy() => endRequest("addgamebuddy_rejected");

    void endRequest(string analyticsEvent)
    {
        requestBuddyPanel.close();
        connection.CallFireBase(analyticsEvent);
        timeout?.Stop();
    }

    void onGameBuddyAccepted(Payload news)
    {
        string id = news.NeedText("inviteeId");
        string name = news.NeedName("buddyName");
        // The new buddy may have left the board by now. Then the face is made from the id, name
        // and picture in the message instead of the seated player.
        var seated = state.board.boardPlayers.FirstOrDefault(player => player.id == id);
        string image = Faces.textPicture(news["image"].Text) ?? "";
        updateMyFriendsAndBuddiesIds(id);
        var buddy = seated?.person ?? new(id, name, image);
        showOn(gamebuddyInvitationAcceptedPanel.view, buddy, Words.of("{0} ADDED YOU AS A GameBuddy", name));
        gamebuddyInvitationAcceptedPanel.openFor(noticeSeconds);
    }

    void onAcceptGameBuddyError(Payload refusal)
    {
        // Only the set for this board is corrected; a friendship known from the other lists stays.
        myfriendsinboard.Remove(inviterServerSpecificId);
        string reason = refusal.reasonOr("This request is no longer open.");
        Genericbanner.banner.hideNotificationBanner(reason, noticeSeconds, picture: "warning");
        Sounds.sounds.playgenericNotificationSound();
    }
}
