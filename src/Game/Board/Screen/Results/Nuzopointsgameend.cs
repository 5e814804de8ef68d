namespace Game;

/// <summary>The cash programme's points in a result. Only loyal players see them, and only their own.</summary>
public static class Nuzopointsgameend
{
    const string hidden = "****";

    public static bool checkNPFeatureEnable() => Withdrawmanager.instance is { isWithdrawEnabled: true, isLoyal: true };

    public static void setTotalNpAtGameEnd(Gameresult result, Placing own)
    {
        // Of three players even the last gets points; anywhere else the last place and the losing team get none.
        bool isLast = own.place == result.placings.Count;
        if (result.isOfLosingTeam(own) || (isLast && result.placings.Count != 3))
            return;
        purse.add(Rewarditem.nuzoPoints, own.points);
        if (!isLast)
            connection.CallFireBase($"NP_qty_{own.points}_gameend");
    }

    public static string textOf(Placing placing, bool isOwn) => isOwn ? $"{placing.points}" : hidden;

    public static bool wasTooShort(Gameresult result) =>
        result.gameTime < Withdrawmanager.instance.totalPlayTimeRequiredForNp && (!state.board.isPrivate || state.users.hasMembership);
}
