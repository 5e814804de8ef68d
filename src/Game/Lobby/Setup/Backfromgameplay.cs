namespace Game;

/// <summary>After a game: plays the same again if the player asked for that, or else lays the last choice ready.</summary>
public sealed class Backfromgameplay : Component
{
    protected override void Started() => determinBackFromGameply();

    /// <summary>Others can't be made to sit down again, so a replay only lays the same room ready to be hosted.</summary>
    static void openVipSection(bool isReplay)
    {
        Viproomsuimanager.instance?.showVipRoomsPanel();
        if (isReplay)
            Viproomsuimanager.instance?.hostAgain();
    }

    static void determinBackFromGameply()
    {
        bool isReplay = state.backFromGamePlay;
        bool reopens = state.openGameTypePanelAfterGamePlay;
        bool wasVip = Viproomsmanager.instance.isGameStartFromVipSection;
        state.backFromGamePlay = false;
        state.openGameTypePanelAfterGamePlay = false;
        Viproomsmanager.instance.isGameStartFromVipSection = false;
        if (Gametypehandler.handler is not { } panel || (!isReplay && !reopens))
            return;
        if (wasVip)
            openVipSection(isReplay);
        else
            reopen(panel, isReplay);
    }

    static void reopen(Gametypehandler panel, bool isReplay)
    {
        bool isPrivate = state.isPrivateInPreviousGameplay;
        bool isTeam = state.isTeamInPreviousGameplay;
        bool isPublic = !isPrivate && !isTeam;
        int players = isPublic ? state.totalnumberofPlayersSelectedInPreviousGame : Rules.Seats.Count;
        if (players is not (2 or Rules.Seats.Count))
            return;

        if (isReplay && isPublic)
            connection.CallFireBase(players == 2 ? "two_players" : "four_players");
        if (!isPrivate)
            connection.CallFireBase("total_game_types");
        else if (isTeam)
            connection.CallFireBase("PrivateTeam_checkd");
        panel.open(players, isReplay || isPublic ? state.gameTypeSelectedInPreviousGamePlay : Gametype.classic, isTeam, isPrivate);

        // Friends play again by a new code, which one of them makes and the others type: their panel waits for that decision.
        if (isReplay && panel.placeBet(state.betAmountInPreviousGameplay) && isPublic)
            panel.startGame();
    }
}
