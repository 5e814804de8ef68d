using Avalonia.Controls;

namespace Game;

// Joining a team or a private board by its code. One panel serves both.
public sealed partial class Gametypehandler
{
    /// <summary>A join by code is not repeated; without an answer the key works again after this long.</summary>
    const double answerSeconds = 2;

    /// <summary>After this much longer the player is told that nothing came.</summary>
    const double silenceSeconds = 6;

    readonly PanelAnimManager<CodeentryView> codePanel;
    Routine? awaitingAnswer;

    CodeentryView codeView => codePanel.view;

    /// <summary>Says below the field why the code did not work. False if the player has closed the panel meanwhile.</summary>
    public bool showCodeError(string message)
    {
        if (!codePanel.isOpen)
            return false;
        eableGameJoinButtons();
        codeView.codeField.Error = Words.of(message);
        codeView.codeField.Focus();
        return true;
    }

    /// <summary>An Arabic keyboard types digits of its own.</summary>
    public static string withPlainDigits(string text) =>
        string.Concat(text.Select(sign => char.IsDigit(sign) ? (char)('0' + (int)char.GetNumericValue(sign)) : sign));

    CodeentryView buildCodePanel()
    {
        var made = new CodeentryView();
        made.okButton.onTap(onCodeEntered);
        return made;
    }

    void onjoinTeam()
    {
        connection.CallFireBase("Join_team_button");
        openEnterCode("handshake", () => Words.of("Join a team"), () => Words.of("Type the code that your partner gave you."));
        codeView.codeField.sayName("Team code");
    }

    void onJoinPrivateTeamJoin()
    {
        connection.CallFireBase("Join_code_private_mode");
        openEnterCode("key", () => Words.of("Join a game"), () => Words.of("Type the code that your friend gave you."));
        codeView.codeField.sayName("Game code");
    }

    void openEnterCode(string picture, Func<string> header, Func<string> hint)
    {
        codeView.picture.Source = Art.Picture(picture);
        codeView.tray.say(Tray.HeaderProperty, header);
        codeView.hint.say(TextBlock.TextProperty, hint);
        (codeView.codeField.Text, codeView.codeField.Error) = ("", null);
        eableGameJoinButtons();
        codePanel.openForTyping(codeView.codeField);
    }

    void closeEnterCode() => codePanel.close();

    void onCodeEntered()
    {
        if (!codePanel.isOpen || codeView.okButton.IsBusy)
            return;
        awaitingAnswer?.Stop();
        handOverChoice();
        string text = codeView.codeField.Text ?? "";
        bool isSent = choice.isPrivate ? onPrivateGameEnterCode(text) : onjoinTeamCodeEnter(text);
        if (!isSent)
            return;
        (codeView.codeField.Error, codeView.okButton.IsBusy) = (null, true);
        awaitingAnswer = Run(awaitAnswer);
    }

    async Task awaitAnswer()
    {
        await Seconds(answerSeconds);
        codeView.okButton.IsBusy = false;
        await Seconds(silenceSeconds);
        showCodeError("No answer came. Please try again.");
    }

    bool onjoinTeamCodeEnter(string text)
    {
        if (text == "")
            return refuseCode("Enter Team code");
        lobby.jointeamWithCode(withPlainDigits(text));
        connection.CallFireBase("team_joind_after_entering_code");
        return true;
    }

    bool onPrivateGameEnterCode(string text)
    {
        if (!int.TryParse(withPlainDigits(text), out int code) || code < 0)
            return refuseCode(text == "" ? "Enter Game code" : "A game code has only digits");
        lobby.joinPrivateBoard(code);
        connection.CallFireBase("private_game_joind_after_entering_code");
        return true;
    }

    bool refuseCode(string message)
    {
        showCodeError(message);
        return false;
    }

    void eableGameJoinButtons()
    {
        awaitingAnswer?.Stop();
        codeView.okButton.IsBusy = false;
    }
}
