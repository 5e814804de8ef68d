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
    }

    bool recallTeam(int code)
    {
        if (Device.Preferences.GetText(lastTeamPreference).Split(' ') is not [var lastCode, var modeType, var bet]
            || lastCode != $"{code}"
            || !int.TryParse(bet, out int betAmount))
        {
            return false;
        }

        (asked.modeType, asked.betAmount) = (modeType, betAmount);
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
        if (teamMembers.Count == 0)
            connection.CallFireBase("Total_Games_Started");
        teamMembers = Boardplayer.readAll(answer["teamMembers"]);
        if (stage != Joinstage.removingTeam)
            takeTeam(answer, Joinstage.teamComplete);
    }

    void onOpponentTeamFound(Payload answer)
    {
        opponentTeamMembers = Boardplayer.readAll(answer["opponentTeamMembers"]);
        if (stage != Joinstage.removingTeam)
            takeTeam(answer, Joinstage.teamComplete);
    }

    void takeTeam(Payload answer, Joinstage next)
    {
        asked = (isPrivate: false, isTeam: true, answer["modeType"].Text ?? asked.modeType, answer["betAmount"].Int ?? asked.betAmount);
        takeSeat(next);
        (state.modeType, state.currentBestAmount, state.maxPlayer) = (asked.modeType, asked.betAmount, Rules.Seats.Count);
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
        state.userHaveFreeUndo = state.userHaveFreeSix = false;
        state.usercanStartOrAcceptGameChallanges = true;
    }
}
