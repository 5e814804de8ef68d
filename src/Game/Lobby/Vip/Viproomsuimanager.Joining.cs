using Avalonia.Controls;

namespace Game;

// Taking a seat at another member's board: from its row, by its code, or at random.
public sealed partial class Viproomsuimanager
{
    const double joinByCodeSeconds = 1;
    const double joinRandomSeconds = 2;

    readonly PanelAnimManager<CodeentryView> joinSeatPanel;
    Countdown disableButton, disableSeatButton;

    static CodeentryView buildCodePanel(string picture, string header, Action entered)
    {
        var made = new CodeentryView();
        made.dress(picture, header, "Each room shows its ID beside its mode.", "Enter Board ID");
        made.tray.Ribbon = Tone.Gold;
        made.codeField.say(TextBox.PlaceholderTextProperty, () => Words.of("Enter Board ID"));
        made.okButton.onTap(entered);
        return made;
    }

    /// <summary>The number in the field. Without one, the player has been told what is missing.</summary>
    static int? codeIn(PanelAnimManager<CodeentryView> panel)
    {
        if (panel.handsOverLink())
            return null;
        int? code = panel.view.number;
        if (string.IsNullOrWhiteSpace(panel.view.typed))
            say("Please Enter Board Id");
        else if (code is null)
            panel.view.codeField.Error = Words.of("A game code has only digits");
        return code;
    }

    /// <summary>Whether the player may ask for a seat now. If not, they have been told why, or led to the shop.</summary>
    bool mayAskForSeat(string? nonMemberEvent = null)
    {
        if (rooms.hostsOrJoins)
        {
            say(state.users.hasMembership ? "Already Joined this board!" : "Already in Game!");
            return false;
        }

        if (state.users.hasMembership)
            return true;
        if (nonMemberEvent is not null)
            connection.CallFireBase(nonMemberEvent);
        say("VIP rooms are for members", "crown");
        redirectUsertoinapp(Shopsection.vip);
        return false;
    }

    void redirectUsertoinapp(Shopsection section)
    {
        hideVipRoomsPanel();
        if (!isOpen)
            Shopdoor.open(section, comeBack: showVipRoomsPanel);
    }

    /// <summary>Whether the purse is deep enough is for the server to say.</summary>
    void onEmptySeatClick(int code)
    {
        if (!mayAskForSeat() || adapter.isProcessingRequest)
            return;
        adapter.blockRequests();
        joinBoard(code);
    }

    static void joinBoard(int code) => Lobby.lobby.joinPrivateBoard(code, isVip: true);

    CodeentryView buildJoinPanel() => buildCodePanel("castle", "Join a room", onJoinSeat);

    void onJoinSeatClick()
    {
        connection.CallFireBase("Join_seat_button");
        if (mayAskForSeat("Vip_button_home"))
            joinSeatPanel.openForTyping();
    }

    /// <summary>The panel stays until the seat is confirmed, so that a mistyped code can be mended.</summary>
    void onJoinSeat()
    {
        if (disableButton.IsRunning || rooms.hostsOrJoins || codeIn(joinSeatPanel) is not { } code)
            return;
        disableButton = Countdown.Of(joinByCodeSeconds);
        joinBoard(code);
    }

    void onJoiningSeatClose() => joinSeatPanel.close();

    void joinRandomSeat()
    {
        connection.CallFireBase("Seat_button");
        if (!mayAskForSeat())
            return;
        if (state.users.coins < state.betsAmountVip.FirstOrDefault())
        {
            say("Not enough Coins!", "coin");
            redirectUsertoinapp(Shopsection.coins);
            return;
        }

        disableSeatButton = Countdown.Of(joinRandomSeconds);
        Lobby.lobby.joinRandomVipBoard();
    }

    void followJoinKeys()
    {
        view.seatButton.IsEnabled = !disableSeatButton.IsRunning;
        view.seatButton.IsBusy = room.isAsking && rooms.isJoiningVipPrivateBoard;
        if (joinSeatPanel.isOpen)
            joinSeatPanel.view.okButton.IsBusy = room.isAsking || disableButton.IsRunning;
    }
}
