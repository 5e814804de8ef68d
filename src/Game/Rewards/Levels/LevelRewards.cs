/*
 * Puts the road of level rewards behind a door on the main page. Opening the door shows the panel
 * first and then fills its list anew from state, so each visit reflects the current level. While
 * the panel is open, other popups are held.
 */
namespace Game;

/// <summary>The road of levels: what each one pays, and how far the player has come.</summary>
public sealed class LevelRewards : Component
{
    /// <summary>The road opens with this many stations in view beyond the own.</summary>
    const int stationsAhead = 2;

    readonly PanelAnimManager<LevelroadView> levelRewardpnl;

    public LevelRewards() => levelRewardpnl = new(this, Level.Room, () => new LevelroadView()) { onDismiss = () => LevelRewardBtnPressed(false) };

    public void LevelRewardBtnPressed(bool isActive)
    {
        levelRewardpnl.show(isActive);
        if (isActive)
            GetRewardInfo();
    }

    protected override void Created()
    {
        Popups.holdWhile(this, () => levelRewardpnl.isOpen);
        Main.main_!.offerDoor(new("Level rewards", "level-emblem", Tone.Teal, () => LevelRewardBtnPressed(true))
        {
            detail = () => Words.of("Level {0}", state.users.number),
        });
    }

    void GetRewardInfo()
    {
        int currentlevel = state.users.number;
        var rewardsInfos = state.freeRewards.levlReawardsListFromServer;
        var levels = levelRewardpnl.view.levels;
        levels.Clear();
        levels.Show(rewardsInfos.Index(), stop => LevelstationView.of(stop.Item, currentlevel, isFar: stop.Index % 2 == 0));
        if (rewardsInfos.Count == 0)
            return;

        // The new stations need a layout pass before the list can scroll to one of them.
        Client.window.layers.UpdateLayout();
        // With levels 1 to 10 and own level 4, index 3 + 2 scrolls to level 6. With no level
        // reached, -1 + 2 gives index 1; the minimum keeps within the list.
        levels.ScrollTo(Math.Min(rewardsInfos.FindLastIndex(stop => stop.LevelNo <= currentlevel) + stationsAhead, rewardsInfos.Count - 1));
    }
}
