/*
 * Offers two keys on the set-up panel that each pay one free prop for a watched ad. Each opening
 * of the panel shows or hides the row, and when it is shown refreshes it and starts the lighting
 * loop afresh. A tap goes through watch, which holds the shared events and the ad step, while the
 * callback sets the flag in state that showHeld reads to mark a key as taken.
 */
using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>The keys for a free undo and a free six on the set-up panel, while no offer comes after Start.</summary>
public sealed class Freeprops(Gametypehandler setup) : Component
{
    const double secondsBeforeLight = .5;
    const double secondsLit = .5;
    const double secondsAfterLight = .3;

    UniformGrid? row;
    AdkeyView freeUndoButton = null!;
    AdkeyView freeSixButton = null!;
    Routine? boosters;

    protected override void Created() => setup.opened += setGameTypeAchors;

    void setGameTypeAchors(GametypeView view)
    {
        // Stopped ahead of the check below, so that no old loop survives a reopening, with or
        // without the row.
        boosters?.Stop();
        view.offers.IsVisible = !Adshandler.instance.remote.hasStartOffer;
        if (!view.offers.IsVisible)
            return;

        // Built once and put into each view that opens, which keeps one tap handler to a key.
        row ??= buildRow();
        view.offers.Child = row;
        showHeld();
        boosters = Run(playBoosters);
    }

    UniformGrid buildRow()
    {
        freeUndoButton = new AdkeyView("Free undo", Rewardkind.table[Rewarditem.freeUndo].picture, "", Tone.Blue);
        freeSixButton = new AdkeyView("Free six", Rewardkind.table[Rewarditem.freeSix].picture, "", Tone.Blue);
        freeUndoButton.amount.say("Free undo");
        freeSixButton.amount.say("Free six");
        freeUndoButton.key.onTap(() => Run(getFreeUndo));
        freeSixButton.key.onTap(() => Run(getFreeSix));
        return new() { Rows = 1, ColumnSpacing = 14, Children = { freeUndoButton, freeSixButton } };
    }

    void showHeld()
    {
        freeUndoButton.showTaken(state.userHaveFreeUndo);
        freeSixButton.showTaken(state.userHaveFreeSix);
    }

    async Task getFreeUndo()
    {
        var outcome = await watch(AdName.FreeUndo, "free_undo_button_clicked", freeUndoButton, earn);
        if (outcome == Adoutcome.paid)
            Genericbanner.banner.hideNotificationBanner("1 Free Undo acquired", picture: "undo");
        else if (outcome == Adoutcome.failed)
            connection.CallFireBase("free_undo_loading_failed");

        static void earn()
        {
            state.userHaveFreeUndo = true;
            connection.CallFireBase("free_undo_acquired");
        }
    }

    async Task getFreeSix()
    {
        var outcome = await watch(AdName.FreeSix, "free_six_button_clicked", freeSixButton, () => state.userHaveFreeSix = true);
        if (outcome == Adoutcome.paid)
            Genericbanner.banner.hideNotificationBanner("Free Six Acquired!", picture: "die-hero");
        else
            connection.CallFireBase(outcome == Adoutcome.failed ? "free_six_loading_failed" : "free_six_skiped");
    }

    async Task<Adoutcome> watch(AdName purpose, string tapEvent, AdkeyView key, Action earn)
    {
        connection.CallFireBase(tapEvent);
        connection.CallFireBase("rewarded_ad_clicked_before_start");
        var outcome = await Adstep.outcomeOf(this, purpose, earn, key.key, row!);
        // The key is marked from state, not from the outcome, so a skipped or failed ad does not
        // mark it.
        showHeld();
        return outcome;
    }

    async Task playBoosters()
    {
        await Seconds(secondsBeforeLight);
        // A turn takes .5 + .5 + .3, so 1.3 seconds, and the first light comes a full second after
        // opening. The loop ends at the first turn that finds the panel closed.
        for (bool isUndo = true; setup.isOpen; isUndo = !isUndo)
        {
            showHeld();
            await Seconds(secondsBeforeLight);
            var key = isUndo ? freeUndoButton : freeSixButton;
            bool isLit = key.key.IsEffectivelyEnabled && !GameLoop.IsUnattended;
            // A key that cannot be used costs the same half second, so the beat stays even.
            await (isLit ? key.light(this, secondsLit) : Seconds(secondsLit));
            await Seconds(secondsAfterLight);
        }
    }
}
