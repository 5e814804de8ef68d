using Avalonia.Controls;

namespace Game;

/// <summary>The talk with one friend or game buddy.</summary>
public sealed class Onetooneconversationui(ChatThreadRowModel room) : Conversation(room)
{
    const int longestMessage = 200;
    const string wholeProfile = "";

    readonly TalkView view = new();

    /// <summary>When each emoji began its dance. Rows are built anew as they come into view, so they can't hold it.</summary>
    readonly Dictionary<long, DateTimeOffset> dances = [];

    List<Chatmessage> myConversationMessages = [];
    bool partnerIsVip;

    protected override void Created()
    {
        base.Created();
        Multiplayersettings.friendsChanged.Listen(this, showPartner);
        Run(async () =>
        {
            var profile = await Fetchprofile.of(this, room.partnerId, wholeProfile);
            if (profile?["timeBasedAssets"].Has("Membership") != true)
                return;
            partnerIsVip = true;
            showPartner();
            showBubbles();
        });
    }

    protected override void Update(float seconds)
    {
        base.Update(seconds);
        view.offlineNote.IsVisible = !Websocketconnection.link.connected;
        view.writing.IsEnabled = !isGone;
    }

    protected override Control build()
    {
        view.backButton.onTap(closeConversationPanel);
        view.deleteButton.onTap(showDeleteMessagesPanel);
        view.inviteKey.onTap(() => Friendsmanager.SendFriendInvite(room.partnerId));
        view.partnerKey.onTap(() => openUserProfile(isOwn: false));
        view.emojiKey.onTap(onEmojiButtonPressed);
        view.sendButton.onTap(sendButtonPressed, clicks: false);
        view.chatField.MaxLength = longestMessage;
        view.chatField.Submitted += (_, _) => Log.Guard(sendButtonPressed);
        view.chatField.TextChanged += (_, _) => characterLimitTest();
        view.chatField.say(TextBox.PlaceholderTextProperty, () => Words.of("Write to {0}", room.room));
        view.partnerKey.sayName("Profile of {0}", room.room);
        view.chatName.Text = room.room;
        showPartner();
        return view;
    }

    protected override void onShown()
    {
        Client.window.UpdateLayout();
        view.bubbles.ScrollToEnd();
        view.chatField.Focus();
    }

    protected override void onEscape()
    {
        if (view.emojiPanel.IsVisible)
            hideEmojiPanel();
        else
            closeConversationPanel();
    }

    protected override void showMessages(List<Chatmessage> messages)
    {
        myConversationMessages = messages;
        showBubbles();
    }

    void showBubbles() => view.bubbles.Show(
        myConversationMessages.Zip(myConversationMessages.Prepend(null)), pair => bubbleOf(pair.First, before: pair.Second));

    BubbleView bubbleOf(Chatmessage message, Chatmessage? before)
    {
        bool beginsDay = before is null || Chattexts.dayOf(before.updatedAt) != Chattexts.dayOf(message.updatedAt);
        var bubble = new BubbleView(message, beginsDay);
        if (message.isOwn)
            bubble.face.showPlayer(message.creatorId, state.myAvatar, state.users.hasMembership);
        else
            bubble.face.showPlayer(room.partnerId, room.image, partnerIsVip);
        bubble.faceKey.sayName("Profile of {0}", message.isOwn ? state.users.username : room.room);
        bubble.faceKey.onTap(() => openUserProfile(message.isOwn));
        bubble.emojiKey.onTap(() => Run(() => bubble.dance(this, dances[message.id] = GameLoop.Now)), clicks: false);
        dances.TryAdd(message.id, GameLoop.Now);
        Run(() => bubble.dance(this, dances[message.id]));
        return bubble;
    }

    void showPartner()
    {
        var partner = state.friendOf(room.partnerId);
        view.chatIcon.showPlayer(room.partnerId, room.image, partnerIsVip);
        view.showPresence(partner?.presence ?? Presence.Unknown);
    }

    void openUserProfile(bool isOwn) =>
        Userstatsingameplay.card.open(isOwn ? Person.own() : new(room.partnerId, room.room, room.image, partnerIsVip));

    void onEmojiButtonPressed()
    {
        if (view.emojiPanel.Children.Count == 0)
            view.emojiPanel.Children.AddRange(Emojikind.keys(sendEmoji));
        view.emojiPanel.IsVisible = !view.emojiPanel.IsVisible;
    }

    void hideEmojiPanel() => view.emojiPanel.IsVisible = false;

    void characterLimitTest()
    {
        if (view.chatField.Text is { Length: >= longestMessage })
            Genericbanner.banner.hideNotificationBanner("Only 200 characters allowed in message", picture: "warning");
    }

    void sendButtonPressed()
    {
        string text = view.chatField.Text?.Trim() ?? "";
        view.chatField.Focus();
        if (Profanityfilter.intance.isThisStringClean(text) || Profanityfilter.intance.isThisStringCleanFromSexEtc(text))
        {
            Run(() => view.chatField.Shake());
            Genericbanner.banner.hideNotificationBanner("Please keep it friendly.", picture: "blocked");
            return;
        }

        view.chatField.Text = "";
        if (text != "")
            send(text, Chatmessage.noEmoji);
        Sounds.sounds.playMessageSound();
    }

    void sendEmoji(int emoji)
    {
        hideEmojiPanel();
        send(Chatmessage.emojiText, emoji);
        Sounds.sounds.playMessageSound();
    }

    void send(string text, int emoji)
    {
        Chatthreadsmanager.instance.write(room, text, emoji);
        view.bubbles.ScrollToEnd();
    }
}
