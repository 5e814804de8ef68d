/*
 * Decides from the players' board skins how the table and the wall look. showSeats calls
 * changeBoardTheme after its pass over the seats, and the seat panels take their event ring from
 * hasEventSkin, so both follow one test.
 */
namespace Game;

/// <summary>While the season's event is on, one player with its board skin dresses the table for all.</summary>
public static class Theme
{
    const string eventSkin = "World Cup";

    public static bool hasEventSkin(Boardplayer player) =>
        state.season.enableFreedomRanks && getWorldCupThemeId(player.boardSkin, eventSkin);

    public static void changeBoardTheme(TableView table, Wall wall)
    {
        bool isDressed = anyOneHaveWorldCupSkin();
        // The skin still on the table tells a change from a repeat, so the event is reported once
        // per switch and not at each refresh.
        if (isDressed && table.skin != BoardSkin.WorldCup)
            connection.CallFireBase("WCP_theme_displayed");
        table.skin = isDressed ? BoardSkin.WorldCup : BoardSkin.Classic;
        wall.House = isDressed ? House.Social : House.Play;
    }

    static bool anyOneHaveWorldCupSkin() => state.board.boardPlayers.Any(hasEventSkin);

    static bool getWorldCupThemeId(string? id, string name) => state.boardSkinsFromServer.Any(skin => skin.id == id && skin.name == name);
}
