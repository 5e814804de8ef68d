namespace Game;

/// <summary>After a game: plays the same again if the player asked for that, or else lays the last choice ready.</summary>
public sealed class Backfromgameplay : Component
{
    static Multiplayersettings settings => Multiplayersettings.instance;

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
        bool isReplay = settings.backFromGamePlay;
        bool reopens = settings.openGameTypePanelAfterGamePlay;
        bool wasVip = Viproomsmanager.instance.isGameStartFromVipSection;
        settings.backFromGamePlay = settings.openGameTypePanelAfterGamePlay = false;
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
        var (isPrivate, isTeam) = (settings.isPrivateInPreviousGameplay, settings.isTeamInPreviousGameplay);
        bool isPublic = !isPrivate && !isTeam;
        int players = isPublic ? settings.totalnumberofPlayersSelectedInPreviousGame : Rules.Seats.Count;
        if (players is not (2 or Rules.Seats.Count))
            return;

        if (isReplay && isPublic)
            Socketconnection.connection.CallFireBase(players == 2 ? "two_players" : "four_players");
        if (!isPrivate)
            Socketconnection.connection.CallFireBase("total_game_types");
        else if (isTeam)
            Socketconnection.connection.CallFireBase("PrivateTeam_checkd");
        panel.open(players, isReplay || isPublic ? settings.gameTypeSelectedInPreviousGamePlay : Gametype.classic, isTeam, isPrivate);

        // Friends play again by a new code, which one of them makes and the others type: their panel waits for that decision.
        if (isReplay && panel.placeBet(settings.betAmountInPreviousGameplay) && isPublic)
            panel.startGame();
    }
}
