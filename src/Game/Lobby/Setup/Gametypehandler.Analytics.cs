namespace Game;

public sealed partial class Gametypehandler
{
    static void track(params ReadOnlySpan<string> events)
    {
        foreach (string name in events)
            Socketconnection.connection.CallFireBase(name);
    }

    void trackStart()
    {
        trackMode();
        if (!settings.userHaveFreeSix && !settings.userHaveFreeUndo && matchmaking.bet > 0)
            track($"started_bet_{matchmaking.bet}");
        if (!choice.isPrivate && !choice.isTeam)
            track("Total_Games_Started");
    }

    void trackMode()
    {
        var (maxPlayer, modeType, isTeam, isPrivate) = choice;
        trackIf(maxPlayer == 2, "classic_one_vs_one_videocall", "blitz_one_vs_one_videocall", "quick_one_vs_one_videocall");
        trackIf(maxPlayer == fullTable && !isTeam, "classic_four_players", "bltiz_four_players", "quick_four_players");
        trackIf(isPrivate, "classic_private", "blitz_Private", "quick_Private");
        trackIf(isTeam && !isPrivate, "classic_Team", "blitz_team", "quick_team");
        trackIf(isTeam && isPrivate, "classic_team_private", "blitz_team_private", "quick_team_private");

        void trackIf(bool holds, string classic, string arrow, string quick)
        {
            if (holds)
                track(modeType == Gametype.arrow ? arrow : modeType == Gametype.quick ? quick : classic);
        }
    }
}
