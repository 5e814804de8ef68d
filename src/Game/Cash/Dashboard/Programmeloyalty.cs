/*
 * Leads the player into and out of the programme from the dashboard's keys. Joining passes through
 * the terms and, if isPaying holds, an acknowledgement with the balances; leaving passes through
 * one question. The request goes out through ask, and the keys stay busy while isWaiting holds.
 * Update watches programme.isLoyal against wasLoyal and closes the questions when it flips, so a
 * change told by a profile ends them just as a direct answer does.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>Joining and leaving on the dashboard, each behind its question.</summary>
public sealed class Programmeloyalty : Cashpart
{
    const double tilesHeight = 150;
    const double tilesSpacing = 12;

    readonly PanelAnimManager<CashinfoView> termsandconditionpanel;
    readonly PanelAnimManager<Question> acknowlogmentForPayingUsers;
    readonly PanelAnimManager<Question> leaveProgramPanel;
    /// <summary>
    /// The membership that Update has last dealt with. It starts at the present value, so a member
    /// who opens the dashboard is not welcomed as if newly joined.
    /// </summary>
    bool wasLoyal = programme.isLoyal;

    public Programmeloyalty(Cashwithdrawdashboard dashboard) : base(dashboard)
    {
        termsandconditionpanel = new(this, Level.Tray, buildTerms) { onDismiss = hidetermsandconditionpanel };
        acknowlogmentForPayingUsers = new(this, Level.Question, buildAcknowledgement) { onDismiss = ondeclineAck };
        leaveProgramPanel = new(this, Level.Question, buildLeaveQuestion) { onDismiss = hideLeaveProgram };
    }

    static bool isPaying => state.firstInAppPurchaseStatus;

    protected override void Created()
    {
        dashboard.view.joinKey.onTap(onJoinLoyalityProgramme);
        dashboard.view.leaveProgramButton.onTap(showLeaveProgram);
        // Leaving does not touch isLoyal here. The refresh asks for the profile, the dashboard
        // takes the loyalty from it, and Update then closes the question.
        connection.listen(this,
        [
            ("nuzoProgramJoined", onNuzoProgramJoined),
            ("joinNuzoProgramErr", onJoinNuzoProgramErr),
            ("nuzoProgramLeft", _ => dashboard.refresh()),
        ]);
    }

    /// <summary>The questions end with the change that they asked about, whether its answer or a profile has told of it.</summary>
    protected override void Update(float seconds)
    {
        if (termsandconditionpanel.isOpen)
            termsandconditionpanel.view.acceptKey.IsBusy = isWaiting;
        if (acknowlogmentForPayingUsers.isOpen)
            acknowlogmentForPayingUsers.view.IsBusy = isWaiting;
        if (leaveProgramPanel.isOpen)
            leaveProgramPanel.view.IsBusy = isWaiting;
        if (wasLoyal == programme.isLoyal)
            return;

        // Stored first, so each change is handled in one frame only. Both directions end the
        // waiting and close the questions, but only a change to member is welcomed.
        wasLoyal = programme.isLoyal;
        endWaiting();
        closeQuestions();
        if (programme.isLoyal)
            welcome();
    }

    static void welcome()
    {
        // A yes to leaving that was kept from an earlier membership must not outlive it. Otherwise
        // buying the same bundle again could take the new member out without a fresh yes.
        Leavingpurchase.forgetYes();
        tell("Thank you for joining NuzoCash Withdrawal Programme");
        Sounds.sounds.playCoinsCollectionSound();
    }

    void closeQuestions()
    {
        hidetermsandconditionpanel();
        ondeclineAck();
        hideLeaveProgram();
    }

    void onJoinLoyalityProgramme()
    {
        connection.CallFireBase("free_join_dashboard");
        if (programme.isLoyal)
            return;
        // Points equal to the cost are enough: at a cost of 500, a player with 499 is turned away
        // and one with 500 sees the terms. A cost of 0 lets in a player without points.
        if (state.users.nuzoPoints < programme.totalCostToJoinWithdrawPrograme)
            tell("Not Enough Nuzo Points!");
        else
            termsandconditionpanel.open();
    }

    CashinfoView buildTerms()
    {
        var terms = new CashinfoView("Terms", "points-1");
        terms.add("cash-1", "Play money only", "No real money is paid out here. Never enter real bank details.");
        terms.add("lock", "Purchases are put aside", "They are frozen while you take part, and come back when you leave.");
        terms.add("shop", "Buying takes you out", "If you buy coins or gems, you leave the programme. You are asked first.");
        terms.add("door", "Play to the end", "Leaving a game costs points, and a very short game earns none.");
        terms.acceptKey.IsVisible = true;
        terms.acceptKey.onTap(onAcceptAggriment);
        return terms;
    }

    void hidetermsandconditionpanel() => termsandconditionpanel.close();

    void onAcceptAggriment()
    {
        // Here the terms are the only question. Their tray stays open with a busy key until Update
        // sees the membership change or a refusal closes it.
        if (!isPaying)
        {
            joinProgramInformServer();
            return;
        }

        // Worded at each acceptance rather than in buildAcknowledgement, because the four amounts
        // may have changed since the question was built.
        acknowlogmentForPayingUsers.view.say(
            "You will lose {0} coins and {1} gems and your new balance will be {2} coins  and {3} gems",
            Withdrawmanager.getNPInKM(programme.freezCoins),
            Withdrawmanager.getNPInKM(programme.freezDiamonds),
            Withdrawmanager.getNPInKM(programme.currentuserCoins),
            Withdrawmanager.getNPInKM(programme.currentuserDiamonds));
        acknowlogmentForPayingUsers.open();
        hidetermsandconditionpanel();
    }

    Question buildAcknowledgement()
    {
        var question = new Question { Classes = { "costly" }, Picture = Art.Picture("lock") };
        question.sayTitle("While you take part");
        question.sayNo("Cancel", ondeclineAck);
        question.sayYes("Accept", joinProgramInformServer);
        return question;
    }

    void ondeclineAck() => acknowlogmentForPayingUsers.close();

    void joinProgramInformServer()
    {
        // The cost leaves the purse as soon as ask returns true, before the server has answered.
        // Both answers then bring the server's own figures: a success through takeFromServer, a
        // refusal through takePointsFromServer.
        if (!programme.isLoyal && ask("joinNuzoProgram", ["nuzoProgramJoined", "joinNuzoProgramErr"]))
            purse.pay(Rewarditem.nuzoPoints, programme.totalCostToJoinWithdrawPrograme);
    }

    void onNuzoProgramJoined(Payload answer)
    {
        // Setting this is what makes Update close the questions and welcome the player, so neither
        // is done here.
        programme.isLoyal = true;
        programme.nuzoProgramJoined = true;
        programme.takeBalances(answer);
        purse.takeFromServer(answer);
        connection.CallFireBase("nuzo_withdraw_joined_successfully");
        dashboard.refresh();
    }

    void onJoinNuzoProgramErr(Payload answer)
    {
        // A refusal leaves isLoyal as it was, so Update sees no change and the questions have to
        // be closed here.
        closeQuestions();
        purse.takePointsFromServer(answer);
        tell("Cannot Join NuzoCash Withdrawal Program", "warning");
    }

    Question buildLeaveQuestion()
    {
        var question = Commonpanels.leaveQuestion(hideLeaveProgram, OnConfirmLeave);
        question.sayTitle("Leave the programme?");
        return question;
    }

    void showLeaveProgram()
    {
        var question = leaveProgramPanel.view;
        // Text and content are set at each opening, since isPaying and the balances can change in
        // between. The null content removes a row of tiles left from an earlier opening.
        question.say(isPaying
            ? "You earn no more points. What you had bought comes back, and you will have:"
            : "You earn no more points and can't withdraw. Your points are kept until you join again.");
        question.Content = isPaying ? balancesAfterLeaving() : null;
        leaveProgramPanel.open();
    }

    static Control balancesAfterLeaving()
    {
        var row = new UniformGrid { Rows = 1, Height = tilesHeight, ColumnSpacing = tilesSpacing };
        // Frozen goods come back on top of what the purse shows: 3000 frozen coins and 200 in the
        // purse are announced as 3200.
        row.showTiles(Cashstage.balances(
            programme.freezCoins + purse.shown(Rewarditem.coins), programme.freezDiamonds + purse.shown(Rewarditem.diamonds)));
        return row;
    }

    void hideLeaveProgram() => leaveProgramPanel.close();

    void OnConfirmLeave()
    {
        // The question is not closed here. It stays, busy, until the membership has changed.
        if (ask("leaveNuzoProgram", ["nuzoProgramLeft"]))
            connection.CallFireBase("leavingcashwithdraw");
    }
}
