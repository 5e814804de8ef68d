/*
 * Runs a gift from choosing a receiver to the throw. Opening the panel notes a seat in
 * giftingPersonLocationId, and a tap on a receiver key changes it; a tap on a gift key then pays
 * from the local purse, sends the request and starts the throw. takesGifts guards the opening, the
 * refresh and the sending, because a player may leave or a gift may start flying in between.
 * ownGifts closes the circle: the throw stored there makes takesGifts refuse that seat until it is
 * over.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Layout;
using Rules;

namespace Game;

// The gift panel, the payment and the throw.
public sealed partial class Uicontroller
{
    /// <summary>The two gifts for gems stand side by side.</summary>
    static readonly int[] giftOrder = [0, 2, 1, 3, 4, 5, 6, 7];

    /// <summary>By receiver: the own gift that is still flying or playing there. A seat takes one at a time.</summary>
    readonly Throwgifts?[] ownGifts = new Throwgifts?[Seats.Count];

    Tablepanel<GiftsView> sendGiftsPanel = null!;
    /// <summary>
    /// Stays at -1 until a receiver is first chosen. Closing the panel does not reset it, so that
    /// openGiftsForLastReceiver can prefer the same seat again.
    /// </summary>
    int giftingPersonLocationId = -1;
    (long coins, long diamonds)? walletOnGiftsPanel;

    /// <summary>
    /// Neither checks nor pays; sendGift has done both before it calls this, and keeps the result
    /// to know when the seat is free again.
    /// </summary>
    public Throwgifts instantiateAndsendGift(int sender, int receiver, int giftIndex) =>
        GameLoop.Add(new Throwgifts(Giftkind.all[giftIndex], board.table.seat(sender), board.table.seat(receiver), view.emojiparient));

    /// <summary>
    /// The seat test must come first: it rejects -1, which would be out of range for ownGifts. An
    /// empty entry passes as well as a finished gift.
    /// </summary>
    bool takesGifts(int seat) => isOtherPlayer(seat) && ownGifts[seat] is not { IsAlive: true };

    GiftsView buildGiftsPanel()
    {
        var panel = new GiftsView();
        panel.giftsButtonsOnPanel.Children.AddRange(giftOrder.Select(buildGiftButton));
        panel.coinsonGiftsPanel.Click += (_, _) => Log.Guard(() => userSelectPurchasefromGift(Shopsection.coins));
        panel.diamondsOnGiftsPanel.Click += (_, _) => Log.Guard(() => userSelectPurchasefromGift(Shopsection.gems));
        return panel;
    }

    Key buildGiftButton(int index)
    {
        // The index counts in Giftkind.all, not along the panel: the second key carries 2, and
        // that same 2 is priced, sent and thrown.
        var kind = Giftkind.all[index];
        var price = new Amount { Picture = Art.Picture(kind.currency), Text = $"{kind.price}", FontSize = 18 };
        price.HorizontalAlignment = HorizontalAlignment.Center;
        var picture = new Image { Source = kind.picture, Height = 66 };
        var face = new StackPanel { VerticalAlignment = VerticalAlignment.Center, Children = { picture, price } };
        var key = new Key { Classes = { "card" }, Height = 116, Tone = Tone.Card, Content = face };
        key.say(AutomationProperties.NameProperty, () => Rewarditem.priced(kind.name(), kind.price, isPaidInCoins: !kind.costsGems));
        key.onTap(() => sendGift(index));
        return key;
    }

    Key buildReceiverButton(Boardplayer player)
    {
        var face = new Face { Width = 40, Ring = Palette.ToneOf((Seat)player.locationId) };
        face.showPlayer(player.id, player.picture);
        var label = new Lettering { Classes = { "tab" }, MaxWidth = 82, Text = SeatPanel.shortened(player.name) };
        // The tag holds the seat as an int; showGiftsPanel casts it back to enable and colour the
        // key.
        var key = new Key { Height = 58, Padding = new Thickness(8, 0, 12, 0), IsGlossy = false, Tag = player.locationId };
        key.Content = new StackPanel { Classes = { "row" }, Spacing = 6, Children = { face, label } };
        key.sayName("To {0}", player.name);
        // Only notes the seat. The colours follow when followOpenPanel next refreshes the open
        // panel.
        key.onTap(() => giftingPersonLocationId = player.locationId);
        return key;
    }

    /// <summary>The key in the bar names nobody: it goes on with the last receiver, or else with a rival.</summary>
    void openGiftsForLastReceiver()
    {
        // False sorts before true, so the last receiver leads and a partner comes last. With seats
        // 1, 2 and 3 open and 2 the partner, the order is 1, 3, 2, but 2, 1, 3 if seat 2 had the
        // last gift.
        var receivers = state.board.locationIds.Where(takesGifts)
            .OrderBy(seat => seat != giftingPersonLocationId)
            .ThenBy(seat => state.board.isTeam && seat == Seats.Partner(ownSeat));
        if (receivers.ToList() is [var first, ..])
            openSendGiftsPanel(first);
        else
            Genericbanner.banner.hideNotificationBanner("One gift at a time: yours is still being enjoyed", picture: "gift");
    }

    void openSendGiftsPanel(int seat)
    {
        if (!takesGifts(seat))
            return;
        // Closes the gift panel too if it is already open for another seat, so what follows starts
        // afresh.
        closeCompanyPanels();
        giftingPersonLocationId = seat;
        sendGiftsPanel.open();
        var receivers = sendGiftsPanel.view.receivers.Children;
        receivers.Clear();
        // Players whose gift is still flying are listed too; showGiftsPanel then disables their
        // keys, and enables them again afterwards.
        receivers.AddRange(state.board.boardPlayers.Where(player => isOtherPlayer(player.locationId)).Select(buildReceiverButton));
        showGiftsPanel();
        FocusRing.Lead(Client.window, sendGiftsPanel.view);
        connection.CallFireBase("gifts_button_pressed");
    }

    void closeSendGiftsPanel() => sendGiftsPanel.close();

    /// <summary>A gift is never paid for a player who has left while the panel was open.</summary>
    void showGiftsPanel()
    {
        var panel = sendGiftsPanel.view;
        var wallet = (coins: purse.shown(Rewarditem.coins), diamonds: purse.shown(Rewarditem.diamonds));
        // The refresh repeats while the panel is open, so the texts are only set when an amount
        // differs. The null at the start makes the first call write them.
        if (walletOnGiftsPanel != wallet)
        {
            walletOnGiftsPanel = wallet;
            panel.coinsonGiftsPanel.Text = Matchmaking.getBetAmuntInKM(wallet.coins);
            panel.diamondsOnGiftsPanel.Text = Matchmaking.getBetAmuntInKM(wallet.diamonds);
        }

        foreach (var key in panel.receivers.Children.OfType<Key>())
        {
            int seat = (int)key.Tag!;
            key.IsEnabled = takesGifts(seat);
            key.Tone = seat == giftingPersonLocationId ? Tone.Violet : Tone.Card;
        }

        // Also true while an own gift is still alive at the chosen seat, not only when the player
        // has left.
        if (!takesGifts(giftingPersonLocationId))
            closeSendGiftsPanel();
    }

    void userSelectPurchasefromGift(Shopsection choice)
    {
        Shopdoor.offerMissing(choice, Popuppoint.top);
        closeSendGiftsPanel();
    }

    void sendGift(int giftIndex)
    {
        int receiver = giftingPersonLocationId;
        // Payment stands last because it changes the purse: a closing panel or an unavailable
        // receiver must end the method before anything is taken.
        if (!sendGiftsPanel.isOpen || !takesGifts(receiver) || !payForGift(giftIndex))
            return;
        // Shows the reduced wallet before closing, since followOpenPanel no longer refreshes a
        // closed panel.
        showGiftsPanel();
        closeSendGiftsPanel();
        string request = Json.write(new SendGifts(ownSeat, receiver, giftIndex), Boardrecords.Default.SendGifts);
        // The charge ties the payment to the request just sent, and confirmPayment gets the same
        // one.
        purse.charge = state.send("sendGift", request);
        news.confirmPayment(purse.charge, Giftkind.all[giftIndex]);
        ownGifts[receiver] = instantiateAndsendGift(ownSeat, receiver, giftIndex);
        connection.CallFireBase($"gift_number_{giftIndex}_sent", "send_gift");
    }

    /// <summary>Only this copy of the wallet is changed. The server charges its own, or refuses and says what it holds.</summary>
    bool payForGift(int giftIndex)
    {
        var kind = Giftkind.all[giftIndex];
        // An amount equal to the price is enough: 50 coins buy a gift for 50, 49 do not.
        if ((kind.costsGems ? state.users.diamonds : state.users.coins) < kind.price)
        {
            // A loyal player gets a notice instead of the shop. In both cases the matching wallet
            // key shakes and nothing is paid.
            if (Withdrawmanager.instance.isLoyal)
                cannotdisableAutoPanel(kind.costsGems ? "Not enough gems" : "Not enough coins");
            else
                Shopdoor.offerMissing(kind.costsGems ? Shopsection.gems : Shopsection.coins, Popuppoint.top);
            Run(() => (kind.costsGems ? sendGiftsPanel.view.diamondsOnGiftsPanel : sendGiftsPanel.view.coinsonGiftsPanel).Shake());
            return false;
        }

        if (kind.costsGems)
        {
            banners.displayBannerForHorses(ownSeat, kind.price);
            purse.pay(Rewarditem.diamonds, kind.price);
        }
        else
        {
            purse.pay(Rewarditem.coins, kind.price);
        }

        connection.CallFireBase($"{(kind.costsGems ? "gems" : "coins")}_{kind.price}_spent_on_gift_{giftIndex}");
        return true;
    }

    public sealed record SendGifts(int senderLocationId, int receiverLocationId, int giftIndex);
}
