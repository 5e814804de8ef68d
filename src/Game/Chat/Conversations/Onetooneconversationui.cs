using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>The talk with one friend or game buddy.</summary>
public sealed class Onetooneconversationui(ChatThreadRowModel room) : Conversation(room)
{
    const int longestMessage = 200;
    const string wholeProfile = "";

    /// <summary>A list builds its top rows before it can scroll to its end, so at first it gets little more than a page of them.</summary>
    const int shownAtFirst = 15;

    readonly TalkView view = new();

    /// <summary>When each emoji began its dance. Rows are built anew as they come into view, so they can't hold it.</summary>
    readonly Dictionary<long, DateTimeOffset> dances = [];

    /// <summary>The bubble last built for each message that is not sent yet.</summary>
    readonly Dictionary<long, BubbleView?> unsent = [];

    List<Chatmessage> myConversationMessages = [];

    /// <summary>The messages before this one join the list when the reader scrolls up to them.</summary>
    int firstShown;

    bool partnerIsVip;

    static Dictionary<string, string> drafts => Chatthreadsmanager.instance.drafts;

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
        view.bubbles.StartReached += () => After(0, showEarlierBubbles);
        view.chatField.MaxLength = longestMessage;
        view.chatField.Submitted += (_, _) => Log.Guard(sendButtonPressed);
        view.chatField.TextChanged += (_, _) => characterLimitTest();
        view.chatField.Text = drafts.GetValueOrDefault(room.serverRoomId, "");
        view.chatField.CaretIndex = view.chatField.Text.Length;
        view.chatField.onTyped(() => drafts[room.serverRoomId] = view.chatField.Text ?? "");
        view.chatField.say(TextBox.PlaceholderTextProperty, () => Words.of("Write to {0}", room.room));
        view.partnerKey.sayName("Profile of {0}", room.room);
        view.chatName.Text = room.room;
        showPartner();
        return view;
    }

    protected override void onShown()
    {
        view.chatField.takeKeyboard();
        view.bubbles.ScrollToEnd();
    }

    protected override void onEscape()
    {
        if (view.emojiPanel.IsVisible)
            showEmojiPanel(false);
        else
            closeConversationPanel();
    }

    protected override void showMessages(List<Chatmessage> messages)
    {
        markUnsent(messages);
        int known = myConversationMessages is [.., var last] ? messages.FindIndex(one => one.id == last.id && one.isSameAs(last)) : -1;
        if (known >= 0)
        {
            messages[(known + 1)..].ForEach(AddNewMessageToChat);
            return;
        }

        myConversationMessages = [.. messages];
        firstShown = Math.Max(0, messages.Count - shownAtFirst);
        showBubbles();
    }

    void markUnsent(List<Chatmessage> messages)
    {
        foreach (var message in messages)
        {
            if (message.isWaiting)
                unsent.TryAdd(message.id, null);
            else if (unsent.Remove(message.id, out var bubble))
                bubble?.waiting.IsVisible = false;
        }
    }

    void AddNewMessageToChat(Chatmessage message)
    {
        myConversationMessages.Add(message);
        if (!message.isOwn)
            Device.Announcer.Say(spoken(message), this);
        view.bubbles.Append([myConversationMessages.Count - 1], bubbleAt);
    }

    string nameOf(Chatmessage message) => message.isOwn ? state.users.username : room.room;

    /// <summary>For who can't see it. By keyboard only the face beside a message can be reached, so a screen reader says it there.</summary>
    string spoken(Chatmessage message) => message.isNotice
        ? Words.ofLines(message.message)
        : $"{nameOf(message)}: {Emojikind.all.ElementAtOrDefault(message.emoji)?.name() ?? message.message}";

    void showBubbles() => view.bubbles.Show(Enumerable.Range(firstShown, myConversationMessages.Count - firstShown), bubbleAt);

    void showEarlierBubbles()
    {
        int count = firstShown;
        firstShown = 0;
        if (count > 0)
            view.bubbles.Prepend(Enumerable.Range(0, count), bubbleAt);
    }

    BubbleView bubbleAt(int index)
    {
        var message = myConversationMessages[index];
        var before = myConversationMessages.ElementAtOrDefault(index - 1);
        bool beginsDay = before is null || Chattexts.dayOf(before.updatedAt) != Chattexts.dayOf(message.updatedAt);
        var bubble = new BubbleView(message, beginsDay);
        if (message.isOwn)
            bubble.face.showPlayer(message.creatorId, state.myAvatar, state.users.hasMembership);
        else
            bubble.face.showPlayer(room.partnerId, room.image, partnerIsVip);
        bubble.faceKey.Explain(() => $"{Words.of("Profile of {0}", nameOf(message))}. {spoken(message)}");
        bubble.faceKey.onTap(() => openUserProfile(message.isOwn));
        bubble.slab.Tapped += (_, _) => Log.Guard(() => openUserProfile(message.isOwn));
        bubble.waiting.IsVisible = unsent.ContainsKey(message.id);
        if (bubble.waiting.IsVisible)
            unsent[message.id] = bubble;
        if (message.emoji >= 0)
            letDance(bubble, message);
        return bubble;
    }

    void letDance(BubbleView bubble, Chatmessage message)
    {
        long id = message.id;
        bubble.emojiKey.say(AutomationProperties.NameProperty, () => spoken(message));
        dances.TryAdd(id, GameLoop.Now);
        Run(() => bubble.dance(this, dances[id]));
        bubble.emojiKey.onTap(danceAgain, clicks: false);

        void danceAgain()
        {
            dances[id] = GameLoop.Now;
            Run(() => bubble.dance(this, dances[id]));
        }
    }

    void showPartner()
    {
        var partner = state.friendOf(room.partnerId);
        view.chatIcon.showPlayer(room.partnerId, room.image, partnerIsVip);
        view.showPresence(partner?.presence ?? Presence.Unknown);

        // The server brings a challenge only to those who know the player.
        view.inviteKey.IsVisible = partner is not null || !state.friendsAreKnown;
    }

    void openUserProfile(bool isOwn) =>
        Userstatsingameplay.card.open(isOwn ? Person.own() : new(room.partnerId, room.room, room.image, partnerIsVip));

    void onEmojiButtonPressed()
    {
        if (view.emojiPanel.Children.Count == 0)
            view.emojiPanel.Children.AddRange(Emojikind.keys(sendEmoji));
        showEmojiPanel(!view.emojiPanel.IsVisible);
    }

    /// <summary>Letters still go into the field.</summary>
    void showEmojiPanel(bool isShown)
    {
        view.emojiPanel.IsVisible = isShown;
        view.chatField.WriteOn();
    }

    void characterLimitTest()
    {
        if (view.chatField.Text is { Length: >= longestMessage })
            Genericbanner.banner.hideNotificationBanner("Only 200 characters allowed in message", picture: "warning");
    }

    void sendButtonPressed()
    {
        string text = view.chatField.Text?.Trim() ?? "";
        view.chatField.Focus();
        view.chatField.Text = "";
        if (text != "")
            send(text, Chatmessage.noEmoji);
        Sounds.sounds.playMessageSound();
    }

    void sendEmoji(int emoji)
    {
        showEmojiPanel(false);
        send(Chatmessage.emojiText, emoji);
        Sounds.sounds.playMessageSound();
    }

    void send(string text, int emoji)
    {
        Chatthreadsmanager.instance.write(room, text, emoji);
        view.bubbles.ScrollToEnd();
    }
}
