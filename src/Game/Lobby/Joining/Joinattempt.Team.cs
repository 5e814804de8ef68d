namespace Game;

// A public team: its code, its partner, its opponents, and the way out of it.
public sealed partial class Joinattempt
{
    const int removeAttempts = 3;
    const double removePause = 3;

    /// <summary>Code, mode and bet of the team that was opened last. After a restart the server names only the code.</summary>
    const string lastTeamPreference = "lastteam";

    /// <summary>False for a team that was opened on another computer, until its partner comes.</summary>
    public bool knowsTeamTerms { get; private set; }

    public IReadOnlyList<Boardplayer> teamMembers { get; private set; } = [];

    public IReadOnlyList<Boardplayer> opponentTeamMembers { get; private set; } = [];

    /// <summary>Once the opponents are found, the game is as good as started.</summary>
    public bool mayRemoveTeam => stage is Joinstage.teamCode or Joinstage.teamComplete && opponentTeamMembers.Count == 0;

    /// <summary>Runs until a resident takes the partner's seat. None if the server has announced no such thing.</summary>
    public Countdown? residentStepsIn { get; private set; }

    public bool isPartnersSeatKept { get; private set; }

    /// <summary>The code has been copied or shared, so a partner is expected.</summary>
    public void keepPartnersSeat()
    {
        if (residentStepsIn is null)
            return;
        residentStepsIn = null;
        isPartnersSeatKept = true;
        state.sendAnew("keepTeamSeat");
    }

    public void removeTeam()
    {
        stage = Joinstage.removingTeam;
        watching?.Stop();
        watching = Run(async () =>
        {
            for (int attempt = 0; attempt < removeAttempts; attempt++)
            {
                state.leaveRequest = state.sendAnew("removeTeam");
                await Seconds(removePause);
            }

            Lobby.lobby.onTeamRemoved();
        });
    }

    public void onTeamCreated(Payload answer)
    {
        Device.Preferences.SetText(lastTeamPreference, $"{answer.NeedInt("code")} {terms.modeType} {terms.betAmount}");
        waitForTeamMember(answer);
    }

    /// <summary>The own team is open and has no partner yet.</summary>
    public void waitForTeamMember(Payload answer)
    {
        if (teamMembers.Count + opponentTeamMembers.Count > 0 || stage == Joinstage.removingTeam)
            return;
        state.board.teamCode = answer.NeedInt("code");
        var known = termsOf(state.board.teamCode);
        knowsTeamTerms = known is not null || state.board.boardPlayers.Count > 0;
        takeTeam(answer, known ?? terms, Joinstage.teamCode);
        residentStepsIn = answer["residentIn"].Number is { } seconds ? Countdown.Of(seconds) : null;
        if (isPartnersSeatKept)
            keepPartnersSeat();
    }

    public void onTeamJoined(Payload answer)
    {
        if (teamMembers.Count == 0)
            connection.CallFireBase("Total_Games_Started");
        teamMembers = Boardplayer.readAll(answer["teamMembers"]);
        completeTeam(answer);
    }

    public void onOpponentTeamFound(Payload answer)
    {
        opponentTeamMembers = Boardplayer.readAll(answer["opponentTeamMembers"]);
        completeTeam(answer);
    }

    /// <summary>The start has overtaken the request.</summary>
    public void endRemovalOfTeam()
    {
        if (stage != Joinstage.removingTeam)
            return;
        state.deleteInstanceIfAlreadyExist("removeTeam");
        Genericbanner.banner.hideNotificationBanner(Leaveboard.tooLateToLeave);
    }

    Gameterms? termsOf(int code) =>
        Device.Preferences.GetText(lastTeamPreference).Split(' ') is [var lastCode, var modeType, var bet]
        && lastCode == $"{code}"
        && int.TryParse(bet, out int betAmount)
            ? terms with { modeType = modeType, betAmount = betAmount }
            : null;

    void completeTeam(Payload answer)
    {
        if (stage != Joinstage.removingTeam)
            takeTeam(answer, terms, Joinstage.teamComplete);
    }

    void takeTeam(Payload answer, Gameterms known, Joinstage next) => takeSeat(next, known with
    {
        modeType = answer["modeType"].Text ?? known.modeType,
        betAmount = answer["betAmount"].Int ?? known.betAmount,
        players = Rules.Seats.Count,
        isPrivate = false,
        isTeam = true,
    });
}
