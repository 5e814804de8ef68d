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
        state.bestAmountList = rules["betAmounts"].Ints?.ToList() ?? state.bestAmountList;
        state.betsAmountVip = rules["vipBoardBetAmounts"].Ints?.ToList() ?? state.betsAmountVip;
        state.twoplayersprize = rules["prizes"]["twoPlayer"]["first"].Int ?? state.twoplayersprize;
        state.threeplayersprize = rules["prizes"]["threePlayer"]["first"].Int ?? state.threeplayersprize;
        state.fourplayersprize = rules["prizes"]["fourPlayer"]["first"].Int ?? state.fourplayersprize;
        state.teamprize = rules["prizes"]["team"]["first"].Int ?? state.teamprize;
        if (rules["acknowledgementTime"].Number is > 0 and var seconds)
            state.ackTimeFromServer = (float)seconds;
        state.takeClaimRules(rules);
    }
}
