namespace Game;

// A public team: its code, its partner, its opponents, and the way out of it.
public sealed partial class Lobby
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
    public bool mayRemoveTeam => stage is Joinstage.teamCode or Joinstage.teamComplete && opponentTeamMembers.Count == 0 && !isBoardOpening;

    /// <summary>Runs until a resident takes the partner's seat. None if the server has announced no such thing.</summary>
    public Countdown? residentStepsIn { get; private set; }

    public bool isPartnersSeatKept { get; private set; }

    /// <summary>The player has asked for a team, or has just signed in and is said to be in some game.</summary>
    bool expectsTeam => hasAsked || isSeated ? isTeamUp : !state.usercanStartOrAcceptGameChallanges;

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
        if (isBoardOpening || stage is not (Joinstage.teamCode or Joinstage.teamComplete))
            return;
        stage = Joinstage.removingTeam;
        watching?.Stop();
        watching = Run(async () =>
        {
            for (int attempt = 0; attempt < removeAttempts && stage == Joinstage.removingTeam; attempt++)
            {
                state.sendAnew("removeTeam");
                await Seconds(removePause);
            }

            if (stage == Joinstage.removingTeam)
                onTeamRemoved();
        });
    }

    /// <summary>The own team is open and has no partner yet.</summary>
    public void waitForTeamMember(Payload answer)
    {
        if (teamMembers.Count + opponentTeamMembers.Count > 0 || stage == Joinstage.removingTeam || isBoardOpening)
            return;
        state.teamCode = answer.NeedInt("code");
        knowsTeamTerms = recallTeam(state.teamCode) || state.boardPlayers.Count > 0;
        takeTeam(answer, Joinstage.teamCode);
        residentStepsIn = answer["residentIn"].Number is { } seconds ? Countdown.Of(seconds) : null;
        if (isPartnersSeatKept)
            keepPartnersSeat();
    }

    bool recallTeam(int code)
    {
        if (Device.Preferences.GetText(lastTeamPreference).Split(' ') is not [var lastCode, var modeType, var bet]
            || lastCode != $"{code}"
            || !int.TryParse(bet, out int betAmount))
        {
            return false;
        }

        asked.modeType = modeType;
        asked.betAmount = betAmount;
        return true;
    }

    void onTeamCreated(Payload answer)
    {
        if (!hasAsked || !isTeamUp)
            return;
        Device.Preferences.SetText(lastTeamPreference, $"{answer.NeedInt("code")} {asked.modeType} {asked.betAmount}");
        waitForTeamMember(answer);
    }

    void onTeamJoined(Payload answer)
    {
        if (!expectsTeam)
            return;
        if (teamMembers.Count == 0)
            connection.CallFireBase("Total_Games_Started");
        teamMembers = Boardplayer.readAll(answer["teamMembers"]);
        if (stage != Joinstage.removingTeam)
            takeTeam(answer, Joinstage.teamComplete);
    }

    void onOpponentTeamFound(Payload answer)
    {
        if (!expectsTeam)
            return;
        opponentTeamMembers = Boardplayer.readAll(answer["opponentTeamMembers"]);
        if (stage != Joinstage.removingTeam)
            takeTeam(answer, Joinstage.teamComplete);
    }

    void takeTeam(Payload answer, Joinstage next)
    {
        asked = (isPrivate: false, isTeam: true, answer["modeType"].Text ?? asked.modeType, answer["betAmount"].Int ?? asked.betAmount);
        takeSeat(next);
        state.modeType = asked.modeType;
        state.currentBestAmount = asked.betAmount;
        state.maxPlayer = Rules.Seats.Count;
    }

    /// <summary>The start has overtaken the request.</summary>
    void endRemovalOfTeam()
    {
        if (stage != Joinstage.removingTeam)
            return;
        state.deleteInstanceIfAlreadyExist("removeTeam");
        Genericbanner.banner.hideNotificationBanner(tooLateToLeave);
    }

    void onTeamRemoved()
    {
        if (stage is not (Joinstage.teamCode or Joinstage.teamComplete or Joinstage.removingTeam))
            return;
        if (stage != Joinstage.removingTeam)
            Genericbanner.banner.hideNotificationBanner("The team was cancelled");
        state.deleteInstanceIfAlreadyExist("removeTeam");
        abandon();
        state.forgetExtras();
        state.usercanStartOrAcceptGameChallanges = true;
        Signals.naturalPause.Raise(("usual", "team_to_lobby"));
    }
}
