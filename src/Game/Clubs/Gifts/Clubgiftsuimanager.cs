/*
 * Sends gifts from the player to one or all of the others in the room, and turns the server's gift
 * and reply events into chat rows. A gift runs from onSendGiftClick to send, which checks the
 * balance, queues the request, lowers the balance at once and adds the row. lastGift keeps the
 * request with the balance before it, until onWalletTold has compared that with a new profile. Too
 * low a balance leads to the shortage panel and on to the shop instead.
 */
namespace Game;

/// <summary>Gifts and the replies to them, sent and received. No answer is awaited: the next profile corrects the balance.</summary>
public sealed partial class Clubgiftsuimanager : Roompart<Clubgiftsuimanager>
{
    readonly PanelAnimManager<Question> insufficientBalancePanel;
    /// <summary>
    /// Set by showShortage before the panel opens and read by ConfirmGoToShop after the tap: true
    /// leads to coins, false to gems.
    /// </summary>
    bool lowCoins;

    /// <summary>None once a profile has come after it.</summary>
    Sentgift? lastGift;

    public Clubgiftsuimanager() =>
        insufficientBalancePanel = new(this, Level.Question, buildShortage) { onDismiss = onCloseInsuffientBalance };

    static RoomChatListView list => RoomChatListView.instance;

    static Clubcatalogue<Film> catalogue => GiftManager.instance.gifts;

    /// <summary>
    /// Worked out anew at each read, and empty without a room. Equal persons are merged, so that
    /// nobody is counted and paid for twice.
    /// </summary>
    static List<Person> others =>
        [.. (room?.visiters ?? []).Where(visitor => visitor.userId != ownId).Select(visitor => visitorWith(visitor.userId)!).Distinct()];

    public static void sendGiftReplay(string text, RoomChatRow answered)
    {
        var gift = answered.gift!;
        var row = appendReply(me, text, gift, answered.number);
        var reply = new Giftreplay(room!._id, gift.giftId, text, ownId, me.name, gift.recieverName, gift.messageOwner, gift.qunatity);
        line.fireEvent(new Clubrequest("sendGiftReply", Json.write(reply, Roomrecords.Default.Giftreplay))
        {
            isSentOnce = true,
            onEnd = ended =>
            {
                // The request names no answers, so it ends with the name of a later event that
                // settles it. A lost line or 10 s without one ends it with null and no message, so
                // the row is marked instead.
                if (ended.answer is null)
                    list.doubt(row);
            },
        });

        // The answer to this shows that the reply has arrived, too.
        Userclubprofile.askForWallet();
    }

    /// <summary>Who would get the gift now.</summary>
    List<Person> receivers => others.FindAll(visitor => sendingToAll || visitor.id == userSelectedForGift);

    /// <summary>
    /// Null as long as the film isn't loaded, so such a gift can't be sent even if it is selected.
    /// </summary>
    ServerThemesData? chosenGift => catalogue.entryOf(itemId) is { content: not null, giftData: var item } ? item : null;

    protected override void Created()
    {
        line.listen(this,
        [
            ("giftReceived", onGiftReceived),
            ("giftReplySent", onGiftReplySent),
            ("tokenAuthenticated", _ => lastGift?.wasCutOff = lastGift.hasLeft),
        ]);
        view.giftKey.onTap(openGiftsPanel);
        catalogue.changed += redraw;
        host.changed.Listen(this, redraw);
        host.uncovered.Listen(this, closeGiftsPanel);
        host.left.Listen(this, closeGiftsPanel);
        Userclubprofile.walletTold.Listen(this, onWalletTold);
    }

    /// <summary>A gift that still waits for its turn on the line never leaves it.</summary>
    protected override void Destroyed()
    {
        if (lastGift is { hasLeft: false })
            tellUndelivered();
    }

    static void tellUndelivered() => tell("Your gift could not be delivered. Nothing was charged.", "gift");

    /// <summary>A server that also tells the sender doesn't double the row.</summary>
    static void onGiftReceived(Payload gift)
    {
        if (room is null || Clubvisitors.read(gift["sender"]) is not { } giver || giver.userId == ownId)
            return;
        if (gift["itemId"].Text is not { } id || GiftManager.instance.GetGiftController(id) is null)
            return;

        // Used for a single receiver: two or more entries in receivers give everybody instead, and
        // an empty list of names gives an empty name.
        string lastName = gift["receiversName"].Items is [.., var last] ? last["name"].ShownName ?? "" : "";
        string receiver = gift["receivers"].Items.Count > 1 ? Roomgift.everybody : lastName;
        var sender = visitorWith(giver.userId) ?? new(giver.userId, giver.name, giver.image);
        list.AppendOneMsg(new(RoomChatRowType.gift, sender) { gift = new(id, gift["itemCount"].Int ?? 1, giver.name, receiver) });
    }

    static void onGiftReplySent(Payload reply)
    {
        // sendGiftReplay has already added the own row, so an echo of it is dropped.
        string senderId = reply.NeedText("senderId");
        if (room is null || senderId == ownId)
            return;

        var gift = new Roomgift(
            reply.NeedText("giftId"), reply.NeedInt("giftQuantity"), reply.NeedName("messageOwner"), reply.NeedName("recieverName"));
        var sender = visitorWith(senderId) ?? new(senderId, reply.NeedName("senderName"), null);
        appendReply(sender, reply.NeedText("giftreply"), gift, list.find(row => row.kind == RoomChatRowType.gift && row.gift == gift));
    }

    static RoomChatRow appendReply(Person sender, string text, Roomgift gift, int? answered)
    {
        var row = new RoomChatRow(RoomChatRowType.giftReply, sender, text)
        {
            gift = gift,
            senderOld = gift.messageOwner,
            messageIndex = answered,
        };
        list.AppendOneMsg(row);
        return row;
    }

    static void goToShop(bool forCoins)
    {
        connection.CallFireBase(forCoins ? "purchase_coins_club" : "purchase_gems_club");
        // Read before the clubs close, because comeBack runs later and needs the room to return
        // to.
        string? left = room?._id;
        Shopdoor.open(forCoins ? Shopsection.coins : Shopsection.gems, comeBack: () => Clubsfeature.openClubs("clubbtn_lobby", left));
        Clubnavigationbar.closeClubs();
    }

    /// <summary>Only the balance tells whether a gift arrived before the line was lost.</summary>
    void onWalletTold()
    {
        // With 500 before and a gift of 120 the purse shows 380. A profile that says 500 after the
        // cut means that nothing was taken, 380 that the gift arrived.
        if (lastGift is { wasCutOff: true } gift && purse.balance(gift.currency) == gift.balanceBefore)
            tellUndelivered();
        // A gift still queued is kept, since this profile can't say anything about it yet.
        if (lastGift is { hasLeft: true })
            lastGift = null;
        redraw();
    }

    void onSendGiftClick()
    {
        if (receivers.Count == 0)
            tell("No user selected.", "gift");
        else if (chosenGift is not { } item)
            tell("Please select gift.", "gift");
        else
            send(item);
    }

    /// <summary>Each receiver's gifts are paid for.</summary>
    long costOf(ServerThemesData item) => (long)item.priceOfOne * itemCount * receivers.Count;

    void send(ServerThemesData item)
    {
        long cost = costOf(item);
        string currency = item.isPaidInCoins ? Rewarditem.coins : Rewarditem.diamonds;
        // A balance equal to the cost is enough: 300 pays for 300, while 299 opens the shortage
        // panel and sends nothing.
        if (purse.balance(currency) < cost)
        {
            showShortage(item.isPaidInCoins);
            return;
        }

        // Held in one list, since receivers is computed at each read. onSendGiftClick has made
        // sure that it isn't empty, which people[0] relies on.
        var people = receivers;
        var order = new Sendgiftclub(item._id, item.price.name, itemCount, room!._id, people.ConvertAll(one => one.id), item.priceOfOne);
        var request = line.fireEvent("sendGift", Json.write(order, Roomrecords.Default.Sendgiftclub));
        // The balance must be read before pay lowers it, or onWalletTold would compare with the
        // wrong amount.
        lastGift = new(request, currency, purse.balance(currency));
        purse.pay(currency, cost);
        string receiver = people.Count > 1 ? Roomgift.everybody : people[0].name;
        var row = new RoomChatRow(RoomChatRowType.gift, me) { gift = new(item._id, itemCount, me.name, receiver) };
        list.AppendOneMsg(row);
        closeGiftsPanel();
        Device.Announcer.Say(row.spoken, panel);
        Sounds.sounds.playStarSound();
        connection.CallFireBase("gift_sent");
    }

    void showShortage(bool lacksCoins)
    {
        lowCoins = lacksCoins;
        connection.CallFireBase(lowCoins ? "no_coins_gift" : "no_gems_gift");
        var question = insufficientBalancePanel.view;
        question.Picture = Art.Picture(lowCoins ? "stacks-2" : "gems-2");
        question.say(lowCoins ? "Insufficient Coins.Recharge to continue" : "Insufficient Diamonds.Recharge to continue");
        insufficientBalancePanel.open();
    }

    void ConfirmGoToShop() => goToShop(lowCoins);

    void onCloseInsuffientBalance() => insufficientBalancePanel.close();

    Question buildShortage()
    {
        var question = new Question();
        question.sayNo("Not now", onCloseInsuffientBalance);
        question.sayYes("Go to the shop", ConfirmGoToShop);
        return question;
    }

    sealed record Sentgift(Clubrequest request, string currency, long balanceBefore)
    {
        /// <summary>
        /// The request has no answers and isn't sent once, so it closes as it leaves. It stays open
        /// while it waits for the greeting or the 1.3 s gap.
        /// </summary>
        public bool hasLeft => !request.isOpen;

        /// <summary>
        /// Set at each greeting of the server: true if the gift had left by then, as it may have
        /// been lost with the line before. One still queued leaves on the new line.
        /// </summary>
        public bool wasCutOff { get; set; }
    }
}
