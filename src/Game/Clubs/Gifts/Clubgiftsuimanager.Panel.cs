/*
 * Runs the panel in which a gift, its receiver and a count are put together. The choice lives in a
 * few fields, and the controls are drawn from them: each step changes a field and then calls
 * redraw, mostly through turnTo, which also picks the page and moves the keyboard focus.
 * openGiftsPanel resets the choice and must put the panel in its place before anything is drawn.
 * closeGiftsPanel takes it out again and gives the room its keys back.
 */
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

// The panel in which gift, receiver and count are chosen. It takes the place of the room's lowest keys.
public sealed partial class Clubgiftsuimanager
{
    const int classicTab = 0;
    const int toAllTab = 1;
    const double faceWidth = 44;

    /// <summary>
    /// Each becomes a key on the page of counts. Other numbers are typed there.
    /// </summary>
    static readonly int[] presetCounts = [1, 3, 7, 12, 50, 99];

    /// <summary>
    /// Built at the first use and kept, so that reopening shows the same controls with a fresh
    /// choice.
    /// </summary>
    GiftpanelView? built;

    /// <summary>The gifts, the receivers or the counts.</summary>
    Control? page;

    /// <summary>The tab that is marked. The catalogue knows no kinds, so both show all gifts.</summary>
    int kind;

    string itemId = "";
    int itemCount = 1;
    bool sendingToAll;

    /// <summary>
    /// The order that was last read out, so that a redraw without a change stays silent.
    /// </summary>
    string toldOrder = "";

    /// <summary>An id: the list of visitors changes while the panel is open.</summary>
    string? userSelectedForGift;

    /// <summary>
    /// Read from the place itself, so there is no flag that could disagree with what is shown.
    /// </summary>
    public bool isOpen => view.giftPlace.Child is not null;

    GiftpanelView panel => built ??= build();

    /// <summary>
    /// withValue("How many", "3") gives the label, a colon and 3. Without a value the label stands
    /// alone.
    /// </summary>
    static string withValue(string key, string? value) => string.IsNullOrEmpty(value) ? Words.of(key) : $"{Words.of(key)}: {value}";

    public void openGiftsPanel()
    {
        connection.CallFireBase("giftpanelopned");
        itemId = "";
        toldOrder = "";
        itemCount = 1;
        sendingToAll = false;
        // The first of the others is chosen in advance; in an empty room it stays null.
        userSelectedForGift = others.FirstOrDefault()?.id;
        kind = classicTab;
        // Must come before turnTo, since redraw does nothing while the panel is not in its place.
        view.giftPlace.Child = panel;
        catalogue.want();
        turnTo(panel.giftPage);
        // Without tiles there is nothing on the gift page to lead the focus to, so the whole panel
        // is used.
        FocusRing.Lead(Client.window, catalogue.entries.Count > 0 ? panel.giftPage : panel);
        view.bar.IsVisible = false;
    }

    public void onUserSelectForGift(string userId)
    {
        userSelectedForGift = userId;
        // Picking one person also ends sending to all.
        sendingToAll = false;
        turnTo(panel.giftPage);
    }

    /// <summary>From a list to the gifts, and from those to the room.</summary>
    public void goBack()
    {
        if (page == panel.giftPage)
            closeGiftsPanel();
        else
            turnTo(panel.giftPage);
    }

    public void closeGiftsPanel()
    {
        // Both values are read before the panel is taken out: afterwards it has lost the focus and
        // isOpen is false.
        bool isLeftByKeyboard = panel.IsKeyboardFocusWithin && FocusRing.IsShownIn(Client.window);
        bool isBackInRoom = isOpen && room is not null;
        view.giftPlace.Child = null;
        view.bar.IsVisible = true;
        // Keyboard users land on the key that opens the panel, others in the message field. If the
        // panel was not open or the room is gone, the field is left alone.
        if (isLeftByKeyboard)
            view.giftKey.Focus(Avalonia.Input.NavigationMethod.Tab);
        else if (isBackInRoom)
            view.messageField.WriteOn();
        insufficientBalancePanel.close();
    }

    /// <summary>Who opens a list by keyboard goes on in it, and then at the key from which it was opened.</summary>
    void turnTo(Control next)
    {
        var left = page;
        // Asked before redraw hides the old page, which would take the focus from it.
        bool isLeftByKeyboard = left is { IsKeyboardFocusWithin: true } && FocusRing.IsShownIn(Client.window);
        page = next;
        redraw();
        // Without a visible focus ring the player can type a number at once. With one, the focus
        // goes to the page, so that the preset keys can be reached too.
        if (next == panel.countPage && !FocusRing.IsShownIn(Client.window))
            panel.ownCount.WriteOn();
        else if (next != panel.giftPage)
            FocusRing.Lead(Client.window, next);
        else if (isLeftByKeyboard && left != next)
            (left == panel.receivers ? panel.receiverKey : panel.countKey).Focus(Avalonia.Input.NavigationMethod.Tab);
    }

    /// <summary>
    /// A second tap on the same key closes its list again.
    /// </summary>
    void toggle(Control wanted) => turnTo(page == wanted ? panel.giftPage : wanted);

    void redraw()
    {
        // A change may arrive while the panel is closed. The fields keep it, and the next opening
        // draws anew.
        if (!isOpen)
            return;

        panel.coins.Text = Matchmaking.getBetAmuntInKM(purse.shown(Rewarditem.coins));
        panel.gems.Text = Matchmaking.getBetAmuntInKM(purse.shown(Rewarditem.diamonds));
        panel.giftPage.IsVisible = page == panel.giftPage;
        panel.receivers.IsVisible = page == panel.receivers;
        panel.countPage.IsVisible = page == panel.countPage;
        panel.kinds.SelectedIndex = kind;
        panel.oneOrAll.SelectedIndex = sendingToAll ? toAllTab : 0;
        // For all, the count is fixed at 1 by chooseOneOrAll, so the key is locked.
        panel.countKey.IsEnabled = !sendingToAll;
        panel.count.Text = $"{itemCount}";
        showGifts();
        showReceiver();
        showTotal();
        nameKeys();
        if (page == panel.receivers)
            panel.receivers.Show(others, buildReceiver);
    }

    void showGifts()
    {
        var tiles = panel.gifts.Children;
        var entries = catalogue.entries;
        // Tiles are made anew only when their number changes. Otherwise the same ones are filled
        // again, which leaves the focus and a running animation on them alone.
        if (tiles.Count != entries.Count)
        {
            tiles.Clear();
            tiles.AddRange(Enumerable.Range(0, entries.Count).Select(buildTile));
        }

        foreach (var (tile, gift) in tiles.OfType<RoomgiftTile>().Zip(entries))
            tile.show(gift, isChosen: gift.giftData._id == itemId);
        // An empty catalogue shows one of the two: waiting while an answer is due, and the note
        // that there are no gifts after that.
        panel.waiting.IsVisible = entries.Count == 0 && catalogue.isAwaited;
        panel.noGifts.IsVisible = entries.Count == 0 && !catalogue.isAwaited;
    }

    /// <summary>A receiver who has left is not replaced by another: the player chooses again.</summary>
    void showReceiver()
    {
        var receiver = visitorWith(userSelectedForGift ?? "");
        string nobody = Words.of(others.Count == 0 ? "No Member Online" : "Receiver");
        // With four others and sending to all it reads "All 4". Otherwise it is the receiver's
        // name, or a text that says whether there is anybody to choose.
        panel.receiver.Text = sendingToAll ? Words.of("All {0}", others.Count) : receiver?.name ?? nobody;
        panel.everybody.IsVisible = sendingToAll;
        panel.receiverFace.IsVisible = !sendingToAll;
        panel.receiverFace.showPlayer(receiver?.id, receiver?.picture, receiver is { isVip: true });
    }

    /// <summary>All that the key takes, as long as there is something to send.</summary>
    void showTotal()
    {
        panel.total.IsVisible = chosenGift is not null && receivers.Count > 0;
        // The old price may stay in the control, as it has just been hidden.
        if (chosenGift is not { } item)
            return;
        panel.total.Picture = Art.Picture(item.isPaidInCoins ? "coin" : "gem");
        panel.total.Text = Matchmaking.getBetAmuntInKM(costOf(item));
    }

    /// <summary>What a key stands for is said with its name, and the order anew with each choice.</summary>
    void nameKeys()
    {
        // Needs a gift and at least one receiver. If either is missing the order is empty and
        // nothing is read out.
        string order = chosenGift is { } item && receivers is [var first, ..] ? describe(item, first) : "";
        AutomationProperties.SetName(panel.receiverKey, withValue("Receiver", receivers.Count > 0 ? panel.receiver.Text : ""));
        AutomationProperties.SetName(panel.countKey, withValue("How many", panel.count.Text));
        AutomationProperties.SetName(panel.sendKey, withValue("Send", order));
        if (order != "" && order != toldOrder)
            Device.Announcer.Say(order, panel);
        // Stored when empty too, so that an order which was broken off and then made again is read
        // out once more.
        toldOrder = order;
    }

    string describe(ServerThemesData item, Person first)
    {
        // Made for its wording alone; nothing is sent here.
        var gift = new Roomgift(item._id, itemCount, me.name, sendingToAll ? Roomgift.everybody : first.name);
        return Rewarditem.priced(gift.described, costOf(item), item.isPaidInCoins);
    }

    void OnSelectGift(string giftId, RoomgiftTile tile)
    {
        // A gift without a controller is refused before anything changes, so the earlier choice
        // stands.
        if (GiftManager.instance.GetGiftController(giftId) is null)
        {
            tell("This gift could not be loaded.", "gift");
            return;
        }

        itemId = giftId;
        redraw();
        tile.stage.Play();
    }

    void chooseOneOrAll(int tab)
    {
        // In an empty room the choice falls back to one receiver, and the redraw in turnTo marks
        // that tab again.
        sendingToAll = tab == toAllTab && others.Count > 0;
        if (sendingToAll)
            itemCount = 1;
        turnTo(panel.giftPage);
    }

    /// <summary>
    /// Takes the number as it comes: the presets are positive, and a typed one has been checked by
    /// onUserEnterQuantityConfirm.
    /// </summary>
    void onSendQuantityGift(int total)
    {
        itemCount = total;
        turnTo(panel.giftPage);
    }

    void onUserEnterQuantityConfirm()
    {
        // "12" is taken as 12. Nothing, letters, 0, a negative number or one too large for an int
        // shakes the field, and the count stays.
        if (int.TryParse(CodeentryView.withPlainDigits(panel.ownCount.Text), out int total) && total > 0)
            onSendQuantityGift(total);
        else
            _ = panel.ownCount.Shake();
    }

    RoomgiftTile buildTile(int index)
    {
        var tile = new RoomgiftTile();
        // The gift is looked up at the tap and not when the tile is built, because a tile that is
        // filled again may stand for another gift by then.
        tile.key.onTap(() => OnSelectGift(catalogue.entries[index].giftData._id, tile));
        return tile;
    }

    Key buildReceiver(Person person)
    {
        var face = new Face { Width = faceWidth };
        face.showPlayer(person.id, person.picture, person.isVip);
        var name = new Lettering { Classes = { "name" }, Text = person.name, HorizontalAlignment = HorizontalAlignment.Left };
        var key = new Key
        {
            Tone = person.id == userSelectedForGift && !sendingToAll ? Tone.Violet : Tone.Night,
            Padding = new(8, 0),
            HorizontalContentAlignment = HorizontalAlignment.Stretch,
            Content = new DockPanel { HorizontalSpacing = 8, Children = { face, name } },
        };
        AutomationProperties.SetName(key, Words.of("to {0}", person.name));
        key.onTap(() => onUserSelectForGift(person.id));
        return key;
    }

    Key buildCount(int total)
    {
        var key = new Key { Classes = { "large" }, Content = $"x{total}" };
        key.onTap(() => onSendQuantityGift(total));
        return key;
    }

    /// <summary>
    /// Works on made and not on panel: built is set only when this returns, so reading panel here
    /// would start building again.
    /// </summary>
    GiftpanelView build()
    {
        var made = new GiftpanelView();
        made.counts.Children.AddRange(presetCounts.Select(buildCount));
        made.closeKey.onTap(closeGiftsPanel);
        made.starsKey.onTap(Weeklygiftstars.instance.openWeeklyGiftStarsPanel);
        made.coins.Click += (_, _) => Log.Guard(() => goToShop(forCoins: true));
        made.gems.Click += (_, _) => Log.Guard(() => goToShop(forCoins: false));
        made.receiverKey.onTap(() => toggle(made.receivers));
        made.countKey.onTap(() => toggle(made.countPage));
        // Just notes the tab. The same gifts stay, so nothing is redrawn.
        made.kinds.onChosen(tab => kind = tab, () => kind);
        made.oneOrAll.onChosen(chooseOneOrAll, () => sendingToAll ? toAllTab : 0);
        made.ownCountKey.onTap(onUserEnterQuantityConfirm);
        made.ownCount.Submitted += (_, _) => Log.Guard(onUserEnterQuantityConfirm);
        made.sendKey.onTap(onSendGiftClick);
        return made;
    }
}
