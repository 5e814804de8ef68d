/*
 * Feeds rules and profiles from the server into the Withdrawmanager, whichever scene is active,
 * and hooks the leaving of the programme into the store's purchases. When the server confirms the
 * leaving, the membership, the balances and the mail progress are brought up to date. Once per
 * start it also decides whether to invite a player who has never joined.
 */
namespace Game;

/// <summary>What concerns the programme in every scene: the snapshots, the invitation, and the answers to joining and leaving.</summary>
sealed class Programmenews : Component
{
    const double secondsBetweenInvitations = 24 * 60 * 60;

    static Withdrawmanager programme => Withdrawmanager.instance;

    static string invitationKey => connection.getuserId() + "cashwithdrawpermotion";

    protected override void Created()
    {
        Signals.rules.Listen(this, rules => programme.takeRules(rules));
        Signals.ownProfile.Listen(this, profile => programme.takeProfile(profile));
        Signals.identityForgotten.Listen(this, Withdrawmanager.renew);
        StoreManager.storeManager.askBefore = Leavingpurchase.askIfNeeded;
        StoreManager.storeManager.accepted.Listen(this, Leavingpurchase.leaveNuzoCashProgram);
        tracker.handlers.Listen(this,
        [
            ("joinNuzoProgramErr", _ => connection.CallFireBase("joinNuzoProgramErr")),
            ("nuzoProgramLeft", onNuzoProgramLeft),
        ]);
        Run(checkCashWithDrawPromotion);
    }

    static void onNuzoProgramLeft(Payload answer)
    {
        connection.CallFireBase("nuzoProgramleft");
        // In other scenes only the event is logged, and the local state stays as it is.
        if (Scenemanager.active is not (Scene.lobby or Scene.board or Scene.cash))
            return;

        programme.isLoyal = false;
        programme.isEmailVerified = false;
        programme.takeFrozen(answer);
        purse.takeFromServer(answer);
        Emailverification.forgetCode();
        // Read before the flag is cleared below, as the popup is meant only for a leaving that
        // came with a purchase.
        if (programme.isLoyalAndPurchasing && Scenemanager.active != Scene.cash)
            state.addPanelToQueue(Popup.gemsandcoinsaddbackack);
        programme.isLoyalAndPurchasing = false;
    }

    async Task checkCashWithDrawPromotion()
    {
        // Ends once takeRules has seen a promotionPanel entry; before that, withdrawOffers isn't
        // known.
        await Until(() => !programme.waitForPromotionPanel);
        bool isStranger = programme is { withdrawOffers: true, isWithdrawEnabled: true, nuzoProgramJoined: false, isLoyal: false };
        bool isInvited = isStranger && !state.firstInAppPurchaseStatus && state.users.gamePlayed > 0;
        // The stored moment is consulted only for players who qualify, and lets the popup through
        // at most once in 24 hours per user.
        if (isInvited && Storedmoment.isDueAgain(invitationKey, secondsBetweenInvitations))
            state.queuePopup(Popup.cashwithdraw);
    }
}
