namespace Game;

// The rules snapshot. A key that is missing or unusable keeps its old value and costs no other key its turn.
public sealed partial class Reward
{
    void onRulesSent(Payload rules)
    {
        connection.resetRulesMechansim();
        state.userhaveGameRules = true;
        takeGameRules(rules);
        Signals.rules.Raise(rules);
        state.startPanelExecutionAsync();
    }

    static void takeGameRules(Payload rules)
    {
        state.SqLiteVersion = rules["sqliteVersion"].OnlyText ?? state.SqLiteVersion;
        state.avatarsURLs = rules["avatars"].Texts ?? [];
        state.bestAmountList = betsIn(rules["betAmounts"]) ?? state.bestAmountList;
        state.betsAmountVip = betsIn(rules["vipBoardBetAmounts"]) ?? state.betsAmountVip;
        state.twoplayersprize = rules["prizes"]["twoPlayer"]["first"].Int ?? state.twoplayersprize;
        state.threeplayersprize = rules["prizes"]["threePlayer"]["first"].Int ?? state.threeplayersprize;
        state.fourplayersprize = rules["prizes"]["fourPlayer"]["first"].Int ?? state.fourplayersprize;
        state.teamprize = rules["prizes"]["team"]["first"].Int ?? state.teamprize;
        if (rules["acknowledgementTime"].Number is > 0 and var seconds)
            state.ackTimeFromServer = (float)seconds;
        state.takeClaimRules(rules);
    }

    /// <summary>What can't be a bet costs only itself. Null if nothing is left.</summary>
    static List<int>? betsIn(Payload list) =>
        list.Items.Select(entry => entry.Int ?? -1).Where(bet => bet >= 0).ToList() is [_, ..] bets ? bets : null;
}
