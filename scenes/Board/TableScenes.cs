/*
 * Draws the table by itself, with no game behind it. AtTable launches the app, lays a TableView
 * over the window, fills four seats and places the pawns; the scenes then set dice, turn, locks
 * and bars by hand and start animations. Nothing corrects a state that no real game would reach,
 * so the values have to fit together. The closing Pass catches the animations halfway.
 */
using Avalonia.Controls;
using Rules;

namespace Scenes;

public static class TableScenes
{
    /// <summary>
    /// The order is that of the seats: Layla sits at 0 and Karim at 3.
    /// </summary>
    static readonly (string Name, string Head)[] Players =
        [("Layla", "head-woman"), ("Omar", "head-beard"), ("Salma", "head-scarf"), ("Karim", "head-man-dark")];

    [Scene("table-choice")]
    static void Choice(Testgame game)
    {
        // Sixteen squares, four for each seat in turn, so a pawn's number is its seat times 4 plus
        // its place: 76, 78, 7 and 4 are pawns 0 to 3 of seat 0.
        var table = game.AtTable(Mode.Arrow, ownSeat: 0, 76, 78, 7, 4, 80, 81, 82, 29, 84, 34, 34, 69, 88, 89, 90, 46);
        foreach (var (seat, value) in new[] { 4, 3, 5, 2 }.Index())
            table.seat(seat).die.show(value);
        (table.seatOnTurn, table.seat(0).timeLeft, table.seat(0).isVip) = (0, .7, true);
        table.seat(0).showValues([6, 4]);
        table.offer([0, 1, 2, 3]);
        table.openBubble(2, [6, 4]);
        table.bar.showUndo(2);
        (table.bar.undoTimeLeft, table.bar.callKey.IsVisible) = (.62, true);
        game.Pass(.9);
    }

    [Scene("table-quick-teams")]
    static void QuickTeams(Testgame game)
    {
        var table = game.AtTable(Mode.Quick, ownSeat: 1, 8, 8, 21, 21, 8, 8, 21, 47, 8, 8, 21, 47, 8, 47, 30, 91);
        foreach (var (seat, skin) in new[] { "ramadan", "ruby", "eid", "gold" }.Index())
        {
            (table.seat(seat).team, table.seat(seat).die.skin) = (Seats.Team(seat) == 0 ? "A" : "B", skin);
            table.showLock(seat, true);
        }

        (table.seatOnTurn, table.seat(1).timeLeft, table.seat(2).isBot) = (1, .2, true);
        (table.seat(1).die.canRoll, table.seat(1).die.hint) = (true, true);
        table.seat(0).die.show(3);
        table.seat(1).showValues([6, 6, 3, 6, 1]);
        game.Pass(.5);
        // The locks have been shut for half a second, so this one is seen opening. Pawn 14,
        // captured next, is the third of seat 3 and stands on 30; its star flies to seat 1.
        table.unlock(1);
        table.capture(14);
        table.flyStar(14, 1);
        game.Pass(.25);
    }

    [Scene("table-finish")]
    static void Finish(Testgame game)
    {
        var table = game.AtTable(Mode.Classic, ownSeat: 2, 57, 57, 57, 57, 80, 81, 82, 83, 69, 69, 66, 40, 75, 75, 75, 73);
        (table.skin, table.seat(3).hasEventRing) = (BoardSkin.WorldCup, true);
        (table.seat(0).place, table.seat(1).hasLeft, table.seat(2).isBot, table.seatOnTurn) = (1, true, true, 3);
        table.bar.showAuto(isOn: true, canTap: true);
        table.seat(3).die.skin = "ruby";
        table.seat(3).die.roll();
        // The die tumbles for half a second before it is given its value, as it would while a roll
        // is awaited.
        game.Pass(.5);
        table.seat(3).die.show(6);
        table.seat(3).die.sixEffect();
        // Pawn 11 is the last of seat 2 and was put on 40, so the path begins on the square where
        // it stands.
        table.walk(11, [40, 41, 42, 43]);
        game.Pass(.25);
    }

    [Scene("table-free-seats")]
    static void FreeSeats(Testgame game)
    {
        var table = game.AtTable(Mode.Classic, ownSeat: 3);
        foreach (int seat in (int[])[0, 1])
        {
            (table.seat(seat).isEmpty, table.seat(seat).name) = (true, Words.of("Invite"));
            // AtTable has shown the pawns of all four seats, so those of the free ones are hidden
            // again.
            table.showPawns(seat, false);
        }

        (table.seat(2).name, table.seat(3).die.restsOnSix) = ("Mohammed Ali", true);
        game.Pass(.5);
    }

    /// <summary>A table with four players that no game drives.</summary>
    public static TableView AtTable(this Testgame game, Mode mode, int ownSeat, params int[] squares)
    {
        game.Launch();
        var table = new TableView { mode = mode };
        game.Window.layers.Show(new Panel { Children = { new Wall { Lamp = .48 }, table } }, Level.Alert);
        RotationManager.setOverAllRotation(table, ownSeat);
        foreach (var (seat, (name, head)) in Players.Index())
        {
            var panel = table.seat(seat);
            (panel.isShown, panel.name, panel.face.Picture, panel.face.PlayerId) = (true, name, Art.Picture(head), name);
            table.showPawns(seat, true);
        }

        // FreeSeats passes no squares, so the list can be empty here.
        table.putAll(squares);
        return table;
    }
}
