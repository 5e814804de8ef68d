namespace Game;

// The rules snapshot. A key that is missing or unusable keeps its old value and costs no other key its turn.
public sealed partial class Reward
{
    void onRulesSent(Payload rules)
    {
        connection.resetRulesMechansim();
        settings.userhaveGameRules = true;
        takeGameRules(rules);
        ShopManager.shopManager.takeAddresses(rules["s3Urls"]);
        settings.takeRewardRules(rules);
        settings.takeStoreRules(rules);
        settings.takeRankRules(rules);
        if (rules["isABTestingEnabled"].Flag == true)
            ask("sendABTestingReward");
        if (settings.ramadanthemeEnable || settings.eidthemeEnable)
            settings.addPanelToQueue(settings.ramadanthemeEnable ? "ramadanpanel" : "eidpanel");
        settings.startPanelExecutionAsync();
    }

    static void takeGameRules(Payload rules)
    {
        settings.SqLiteVersion = rules["sqliteVersion"].OnlyText ?? settings.SqLiteVersion;
        settings.avatarsURLs = rules["avatars"].Texts ?? [];
        settings.bestAmountList = rules["betAmounts"].Ints?.ToList() ?? settings.bestAmountList;
        settings.betsAmountVip = rules["vipBoardBetAmounts"].Ints?.ToList() ?? settings.betsAmountVip;
        settings.twoplayersprize.fill(rules["prizes"]["twoPlayer"]);
        settings.threeplayersprize.fill(rules["prizes"]["threePlayer"]);
        settings.fourplayersprize.fill(rules["prizes"]["fourPlayer"]);
        settings.teamprize.fill(rules["prizes"]["team"]);
        if (rules["acknowledgementTime"].Number is > 0 and var seconds)
            settings.ackTimeFromServer = (float)seconds;
    }
}
