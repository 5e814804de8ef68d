/*
 * Shows the open buddy requests as cards and sends the player's answers. The list arrives as
 * friendRequestSent and is kept in friendrequests; openPendingRequestsPanel draws it and waits
 * until the page is closed. An answer is sent off and its card removed at once, with the id kept
 * in answered so that a later list can't restore it. If the server refuses an acceptance, those
 * ids are cleared and the list is asked for again.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The open buddy requests, from asking for them until their page is closed.</summary>
public sealed class Pendingrequestsui : Component
{
    const double secondsBetweenAccepts = 1;
    const double secondsToSlideOut = .3;

    readonly PanelAnimManager<RequestsView> pendingRequestsPanel;

    /// <summary>A list that was under way must not bring their cards back.</summary>
    readonly HashSet<string> answered = [];

    /// <summary>
    /// Null until the first list has come. Drawing the page needs it, so openPendingRequestsPanel
    /// may be called only once waitingForFriendRequests is false.
    /// </summary>
    List<FriendrequestData>? friendrequests;
    Countdown rateLimiter;

    public Pendingrequestsui() => pendingRequestsPanel = new(this, Level.Room, () => new RequestsView()) { onDismiss = closePendingRequestsPanel };

    public bool waitingForFriendRequests => friendrequests is null;

    /// <summary>Ends when the page has left the screen.</summary>
    public async Task openPendingRequestsPanel()
    {
        connection.CallFireBase("Friend_Request_panel_displayed");
        papulateFriendRequestsInPanle();
        await pendingRequestsPanel.showUntilClosed();
        // Leaves the page time to slide out before the caller goes on.
        await Seconds(secondsToSlideOut);
    }

    protected override void Created()
    {
        Websocketconnection.link.handlers.Listen(this, [("friendRequestSent", onFriendRequestSent)]);
        connection.listen(this, [("acceptGameBuddyError", onAcceptGameBuddyError)]);
    }

    void closePendingRequestsPanel() => pendingRequestsPanel.close();

    void onFriendRequestSent(Payload frame)
    {
        // Data that isn't a list counts as no requests, which also ends waitingForFriendRequests.
        friendrequests = frame.Need("data").ListOf(FriendrequestData.read) ?? [];
        friendrequests.RemoveAll(request => answered.Contains(request.id));
        papulateFriendRequestsInPanle();
    }

    /// <summary>Whether the request is still open, the server's list says.</summary>
    void onAcceptGameBuddyError(Payload _)
    {
        // The refused request may still be open. Its id must be gone before the new list comes, or
        // onFriendRequestSent would filter it out again.
        answered.Clear();
        Chatrequests.getFriendRequests();
    }

    void papulateFriendRequestsInPanle()
    {
        // The count is written at each redraw, so it stays in step with the cards after an answer
        // as well as after a new list.
        Chatthreadsmanager.instance.totalFriendRequestCount = friendrequests!.Count;
        pendingRequestsPanel.view.friendRequestContent.Show(friendrequests, cardOf);
    }

    Control cardOf(FriendrequestData request)
    {
        var card = new RequestCard();
        card.face.showPlayer(request.inviter, Faces.textPicture(request.image));
        card.sender.Text = request.sender;
        card.acceptKey.sayName("Accept {0}", request.sender);
        card.rejectKey.sayName("Decline {0}", request.sender);
        card.acceptKey.onTap(() => acceptRequest(request, card));
        card.rejectKey.onTap(() => rejectRequest(request));
        return card;
    }

    /// <summary>The next card moves under the pointer at once, so a double tap must not accept that one too.</summary>
    void acceptRequest(FriendrequestData request, RequestCard card)
    {
        // A second tap after 0.4 seconds only shakes the key; after a full second it is accepted.
        // Declining neither checks nor starts this countdown.
        if (rateLimiter.IsRunning)
        {
            Log.Note("cannot add wait time running");
            Run(() => card.acceptKey.Shake());
            return;
        }

        rateLimiter = Countdown.Of(secondsBetweenAccepts);
        connection.CallFireBase("accept_pending_request");
        // Accepting names the inviter, while declining names the request itself. The two ids are
        // not interchangeable.
        state.claim("acceptGameBuddy", Json.write(new Addbuddy(request.inviter), Socialrecords.Default.Addbuddy));
        removeCard(request);
    }

    void rejectRequest(FriendrequestData request)
    {
        connection.CallFireBase("reject_pending_request");
        state.claim("rejectGameBuddy", Json.write(new Rejectbuddy(request.id), Socialrecords.Default.Rejectbuddy));
        removeCard(request);
    }

    void removeCard(FriendrequestData request)
    {
        // Both steps are needed: the id keeps the request out of lists still to come, and the
        // removal takes it out of the one on the screen.
        answered.Add(request.id);
        friendrequests!.Remove(request);
        papulateFriendRequestsInPanle();
    }

    internal sealed record Addbuddy(string inviterId);

    internal sealed record Rejectbuddy(string fId);

    sealed record FriendrequestData(string id, string sender, string inviter, string image)
    {
        /// <summary>
        /// An entry lacking either id gives null, since it couldn't be answered: one is needed to
        /// decline, the other to accept. A missing name or picture is tolerated.
        /// </summary>
        public static FriendrequestData? read(Payload entry) => entry["id"].Text is { } id && entry["inviter"].Text is { } inviter
            ? new(id, entry["sender"].Text ?? "", inviter, entry["senderImage"].Text ?? "")
            : null;
    }
}
