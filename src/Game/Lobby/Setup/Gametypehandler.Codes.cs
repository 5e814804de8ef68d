/*
 * Takes a typed code to the lobby. The two join keys dress the panel in their own words and open
 * it; onCodeEntered then chooses the kind of join by choice.isPrivate. A request that was sent
 * keeps the OK key busy until showCodeError, a new opening or the timer frees it.
 */
namespace Game;

// Joining a team or a private board by its code. One panel serves both.
public sealed partial class Gametypehandler
{
    /// <summary>A join by code is not repeated; without an answer the key works again after this long.</summary>
    const double answerSeconds = 2;

    readonly PanelAnimManager<CodeentryView> codePanel;
    Routine? awaitingAnswer;

    CodeentryView codeView => codePanel.view;

    /// <summary>Says below the field why the code did not work. False if the player has closed the panel meanwhile.</summary>
    public bool showCodeError(string message)
    {
        if (!codePanel.isOpen)
            return false;
        // The refusal is an answer, so the key is freed at once instead of after the two seconds.
        eableGameJoinButtons();
        codeView.codeField.Error = Words.of(message);
        codeView.codeField.Focus();
        return true;
    }

    CodeentryView buildCodePanel()
    {
        var made = new CodeentryView();
        made.okButton.onTap(onCodeEntered);
        return made;
    }

    void onjoinTeam()
    {
        connection.CallFireBase("Join_team_button");
        codeView.dress("handshake", "Join a team", "Type the code that your partner gave you.", "Team code");
        openEnterCode();
    }

    void onJoinPrivateTeamJoin()
    {
        connection.CallFireBase("Join_code_private_mode");
        codeView.dress("key", "Join a game", "Type the code that your friend gave you.", "Game code");
        openEnterCode();
    }

    void openEnterCode()
    {
        // An earlier attempt may have left the key busy, and its timer running.
        eableGameJoinButtons();
        codePanel.openForTyping();
    }

    void closeEnterCode() => codePanel.close();

    void onCodeEntered()
    {
        // The busy key is what keeps a second tap from sending the same code again.
        if (!codePanel.isOpen || codeView.okButton.IsBusy || codePanel.handsOverLink())
            return;
        awaitingAnswer?.Stop();
        // False means that the code was refused here and nothing was sent: the message stays below
        // the field and the key stays free.
        bool isSent = choice.isPrivate ? onPrivateGameEnterCode() : onjoinTeamCodeEnter();
        if (!isSent)
            return;
        codeView.codeField.Error = null;
        codeView.okButton.IsBusy = true;
        awaitingAnswer = After(answerSeconds, () => codeView.okButton.IsBusy = false);
    }

    bool onjoinTeamCodeEnter()
    {
        if (codeView.typed == "")
            return refuseCode("Enter Team code");
        lobby.jointeamWithCode(codeView.code);
        connection.CallFireBase("team_joind_after_entering_code");
        return true;
    }

    bool onPrivateGameEnterCode()
    {
        // A missing number has two causes, told apart by the typed text: an empty field asks for a
        // code, while something like "12a" is told that only digits count.
        if (codeView.number is not { } code)
            return refuseCode(codeView.typed == "" ? "Enter Game code" : "A game code has only digits");
        lobby.joinPrivateBoard(code, isTyped: true);
        connection.CallFireBase("private_game_joind_after_entering_code");
        return true;
    }

    /// <summary>
    /// Returns false in every case, so that a caller can show the message and report "not sent" in
    /// one statement.
    /// </summary>
    bool refuseCode(string message)
    {
        showCodeError(message);
        return false;
    }

    void eableGameJoinButtons()
    {
        // Left running, the old timer could end the busy state of the next request too early.
        awaitingAnswer?.Stop();
        codeView.okButton.IsBusy = false;
    }
}
