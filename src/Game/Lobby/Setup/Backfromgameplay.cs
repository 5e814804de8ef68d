namespace Game;

/// <summary>After a game: plays the same again if the player asked for that, or else lays the last choice ready.</summary>
public sealed class Backfromgameplay : Component
{
    protected override void Started() => determinBackFromGameply();

    /// <summary>Others can't be made to sit down again, so a replay only lays the same room ready to be hosted.</summary>
    static void openVipSection(Nextgame next)
    {
        Viproomsuimanager.instance?.showVipRoomsPanel();
        if (next.isReplay)
            Viproomsuimanager.instance?.hostAgain(next.last);
    }

    static void determinBackFromGameply()
    {
        var next = state.nextGame;
        state.nextGame = null;
        if (Gametypehandler.handler is not { } panel || next is null)
            return;
        if (next.last.isVip)
            openVipSection(next);
        else
            reopen(panel, next);
    }

    static void reopen(Gametypehandler panel, Nextgame next)
    {
        var (last, isReplay) = next;
        bool isPublic = !last.isPrivate && !last.isTeam;
        int players = isPublic ? last.players : Rules.Seats.Count;
        if (players is not (2 or Rules.Seats.Count))
            return;

        if (isReplay && isPublic)
            connection.CallFireBase(players == 2 ? "two_players" : "four_players");
        if (!last.isPrivate)
            connection.CallFireBase("total_game_types");
        else if (last.isTeam)
            connection.CallFireBase("PrivateTeam_checkd");
        panel.open(players, isReplay || isPublic ? last.modeType : Gametype.classic, last.isTeam, last.isPrivate);

        // Friends play again by a new code, which one of them makes and the others type: their panel waits for that decision.
        if (isReplay && panel.placeBet(last.betAmount) && isPublic)
            panel.startGame();
    }
}
