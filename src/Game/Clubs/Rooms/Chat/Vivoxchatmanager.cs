/*
 * Handles what is written in a room, from the draft in the field to the rows in the list. A typed
 * line goes from onSendButtonPressed through send into the voice channel, or to Clubgiftsuimanager
 * if it answers a gift; send adds the player's own row at once. Texts of others arrive in
 * onMessageRecieved, which finds the sender and has append build the row. The fields heldRow and
 * isReplaying, set together in show, decide whether the next line is a reply, and taggedName
 * whether its start is marked as a mention.
 */
using Avalonia.VisualTree;

namespace Game;

/// <summary>Writing in a room. Lines and replies travel in the voice channel; gifts and the replies to them on the club line.</summary>
public sealed class Vivoxchatmanager : Roompart<Vivoxchatmanager>
{
    const int longestQuote = 45;

    /// <summary>The voice channel may be faster than the club line, which tells who has come in.</summary>
    const double secondsToBeNamed = .25;

    /// <summary>The row whose options are shown, or that is being answered.</summary>
    RoomChatRow? heldRow;

    /// <summary>
    /// Set by the reply key. While it is false, a held row only shows its options, and a line sent
    /// then quotes nothing.
    /// </summary>
    bool isReplaying;
    /// <summary>
    /// The name that tag last put into the field, without its @. It stays until a line is sent or
    /// another name is tagged.
    /// </summary>
    string? taggedName;

    static RoomChatListView list => RoomChatListView.instance;

    static Vivoxconnectionmanager voice => Vivoxconnectionmanager.instance;

    static Dictionary<string, string> drafts => Chatthreadsmanager.instance.drafts;

    static string typed => view.messageField.Text ?? "";

    public void announce()
    {
        if (room is { description: not "" and var text })
            list.AppendOneMsg(new(RoomChatRowType.announcement, new("abcde", Words.of("Announcement"), null), text));
    }

    /// <summary>The field shows the bare name before what was written there. It gets its marks when the line is sent.</summary>
    public void tag(string name)
    {
        string line = taggedName is { } earlier ? typed.Replace($"@{earlier} ", "", StringComparison.Ordinal) : typed;
        taggedName = name;
        view.messageField.Text = TypedText.StartOf($"@{name} {line}", view.messageField.MaxLength);

        // The field can take the keyboard only when what lay over the room has gone.
        Run(async () =>
        {
            await Until(() => Client.window.layers.Top?.IsVisualAncestorOf(view) == true, atMost: 1);
            await NextFrame();
            view.messageField.Focus();
            view.messageField.CaretIndex = typed.Length;
        });
    }

    /// <summary>Gives up the reply, or else leaves a line that is being written. False if there was neither.</summary>
    public bool abandon()
    {
        // A held row is given up first and the field keeps the keyboard, so leaving the field
        // takes another call. The typed text stays either way.
        bool isWriting = heldRow is null && typed != "" && view.messageField.IsFocused;
        if (isWriting)
            Client.window.FocusManager.Focus(null);
        bool wasBusy = heldRow is not null || isWriting;
        show(row: null);
        return wasBusy;
    }

    protected override void Created()
    {
        line.listen(this, [("announcementUpdated", onAnnouncementUpdated)]);
        voice.textReceived.Listen(this, text => onMessageRecieved(Payload.Parse(text.json), text.senderId));
        list.held.Listen(this, row => show(row));
        host.opened.Listen(this, welcome);
        host.opened.Listen(this, showDraft);
        host.opened.Listen(this, () => After(0, view.messageField.openForWriting));
        host.left.Listen(this, clearData);
        // Marking a mention adds seven characters to the line. The empty mention has eight, so the
        // field takes 292, and a marked line comes to 299 at most and is not cut by RoomChatRow.
        view.messageField.MaxLength = RoomChatRow.longestLine - RoomChatRow.mention("").Length;
        view.messageField.Submitted += (_, _) => Log.Guard(onSendButtonPressed);
        view.messageField.onTyped(showSendKey);
        view.messageField.onTyped(keepDraft);
        view.sendKey.onTap(onSendButtonPressed);
        view.replyKey.onTap(onReplayToMessage);
        view.copyKey.onTap(onCopyMessage);
        view.dropKey.onTap(() => show(row: null));
    }

    static void showSendKey()
    {
        view.sendKey.IsVisible = typed != "";
        view.storeKey.IsVisible = typed == "";
    }

    static void showDraft()
    {
        view.messageField.Text = drafts.GetValueOrDefault(room!._id);
        view.messageField.CaretIndex = typed.Length;
    }

    /// <summary>Who leaves the room finds it there again.</summary>
    static void keepDraft()
    {
        // With no room nothing is stored, so emptying the field then leaves the drafts as they
        // were.
        if (room is { } club)
            drafts[club._id] = typed;
    }

    static void append(Payload text, Person sender)
    {
        if (text["message"].OnlyText is not { Length: > 0 } message)
            return;

        // Replies to gifts belong to the club line, so a text here that claims to be one is shown
        // as a plain line.
        if (text["isReplay"].Flag != true || text["isGiftReplay"].Flag == true)
        {
            list.AppendOneMsg(new(RoomChatRowType.text, sender, message));
            return;
        }

        string author = text["senderName"].ShownName ?? "";
        string quote = text["oldMessageReplay"].Line ?? "";
        // The quoted row is looked up by author and text, and the newest match wins: of two equal
        // lines numbered 4 and 9, the reply points to 9. Without a match the index is null.
        list.AppendOneMsg(new(RoomChatRowType.reply, sender, message)
        {
            senderOld = author,
            messageOld = quote,
            messageIndex = list.find(row => row.sender.name == author && row.mSrtMsg == quote),
        });
    }

    /// <summary>False if it could not be sent. Then nothing is added, and the text stays in the field.</summary>
    bool send(string text, RoomChatRow? quoted)
    {
        string author = quoted?.sender.name ?? "";
        // The quoted row's number doesn't travel, as each player's list counts its own visit. The
        // receiver looks the row up again in append.
        var message = quoted is null
            ? new sendMessage(isReplay: false, isGiftReplay: false, text, "", "", "", me.name, "", 0)
            : new sendMessage(isReplay: true, isGiftReplay: false, text, quoted.mSrtMsg, "", ownId, author, author, 0);
        if (voice.channel is not { } channel || !channel.SendText(Json.write(message, Roomrecords.Default.sendMessage)))
        {
            voice.tellNotReady("Connecting to a chat server Please Wait.", "speech");
            return false;
        }

        var row = new RoomChatRow(quoted is null ? RoomChatRowType.text : RoomChatRowType.reply, me, text)
        {
            senderOld = author,
            messageOld = message.oldMessageReplay,
            messageIndex = quoted?.number,
        };
        list.AppendOneMsg(row);
        // The row is already shown while the channel is asked whether it has the texts. If not,
        // the row is marked as doubtful rather than removed.
        Run(async () =>
        {
            if (!await channel.HasTexts(this))
                list.doubt(row);
        });
        return true;
    }

    void onMessageRecieved(Payload text, string senderId)
    {
        // The player's own line was added by send, and would otherwise stand there twice.
        if (senderId == ownId)
            return;
        if (visitorWith(senderId) is { } sender)
            append(text, sender);
        else
            Run(() => appendOnceNamed(text, senderId));
    }

    async Task appendOnceNamed(Payload text, string senderId)
    {
        // The room is remembered across the wait, so a text from a room the player has left is
        // dropped and not added to the next one. A sender still unknown after a quarter of a
        // second gets a row with an empty name.
        string? visited = room?._id;
        await Until(() => visitorWith(senderId) is not null, atMost: secondsToBeNamed);
        if (room?._id == visited)
            append(text, visitorWith(senderId) ?? new(senderId, "", null));
    }

    void welcome()
    {
        string text = Words.of("Welcome to Zozi nuzo.Please Respect each other and chat in a decent manner.");
        list.AppendOneMsg(new(RoomChatRowType.welcome, new("abcd", "Zozi Nuzo", null), text));
        announce();
    }

    void onAnnouncementUpdated(Payload news)
    {
        if (room is null || news["description"].Line is not { } text)
            return;

        // An empty text is stored too and so clears the announcement, but announce adds no row for
        // it.
        room.description = text;
        announce();
        host.changed.Raise();
    }

    void onSendButtonPressed()
    {
        view.messageField.WriteOn();
        var quoted = isReplaying ? heldRow : null;
        if (string.IsNullOrWhiteSpace(typed))
        {
            tell(quoted is { gift: null } ? "Please enter replay" : "Please enter a message.");
            return;
        }

        string text = withMention(typed);
        if (quoted is { gift: not null })
            Clubgiftsuimanager.sendGiftReplay(text, quoted);
        else if (!send(text, quoted))
            return;
        // Reached only when the line has gone out. After a failed send the field, the tag and the
        // quoted row all remain for another try.
        clearData();
        taggedName = null;
    }

    string withMention(string text) => taggedName is { } name && text.StartsWith($"@{name}", StringComparison.Ordinal)
        ? RoomChatRow.mention(name) + text[$"@{name}".Length..]
        : text;

    void onReplayToMessage()
    {
        // Showing the same row again turns its options into a reply: the reply and copy keys go,
        // and the quote stays in view.
        show(heldRow, replies: true);
        view.gifticononReplay.Play();
        view.messageField.Focus();
    }

    void onCopyMessage()
    {
        TextCopy.CopyToClipboard(RoomChatRow.plain(heldRow?.mSrtMsg ?? ""));
        tell("Message Copied!");
        show(row: null);
    }

    /// <summary>
    /// The one place where heldRow and isReplaying change, which keeps them in step with the panel.
    /// A null row ends both the hold and the reply.
    /// </summary>
    void show(RoomChatRow? row, bool replies = false)
    {
        heldRow = row;
        isReplaying = replies;
        view.heldPanel.IsVisible = row is not null;
        if (row is null)
            return;

        var gift = row.gift;
        view.senderNameText.Text = row.sender.name;
        view.messageWhomReplayingText.Text = TypedText.StartOf(RoomChatRow.plain(row.mSrtMsg), longestQuote, ".....");
        view.messageWhomReplayingText.IsVisible = gift is null;
        view.gifticononReplay.IsVisible = gift is not null;
        view.gifticononReplay.Film = gift is null ? null : GiftManager.instance.GetGiftController(gift.giftId);
        view.replyKey.IsVisible = !replies;
        view.copyKey.IsVisible = !replies && gift is null;
    }

    void clearData()
    {
        view.messageField.Text = "";
        show(row: null);
    }
}
