using Avalonia.Controls;
using Rules;

namespace Game;

// What a screen reader says of the game by itself, and the line that it finds when asked whose turn it is.
public sealed partial class TableView
{
    /// <summary>Of others' rolls only the newest is worth hearing.</summary>
    readonly object rolls = new();

    bool isOwnTurn;

    public void tellCapture(int killerId, int victimId)
    {
        int killer = Seats.SeatOf(killerId), victim = Seats.SeatOf(victimId);
        Device.Announcer.Say(victim == ownSeat ? Words.of("{0} captured your pawn {1}", seat(killer).name, Seats.PawnOf(victimId) + 1)
            : killer == ownSeat ? Words.of("You captured a pawn of {0}", seat(victim).name)
            : Words.of("{0} captured a pawn of {1}", seat(killer).name, seat(victim).name));
    }

    /// <summary>A pawn has come home.</summary>
    public void tellHome(int index) => Device.Announcer.Say(seat(index).describe());

    /// <summary>The first turn is known before the own seat and the names are.</summary>
    internal void tellTurn()
    {
        if (seatOnTurn is not { } index)
            news.say(TextBlock.TextProperty, () => "");
        else if (index == ownSeat)
            news.say("Your turn");
        else
            news.say("Turn of {0}", seat(index).name);
    }

    void callOwnTurn()
    {
        if (seatOnTurn == ownSeat && !isOwnTurn)
            Device.Announcer.SayAtOnce(Words.of("Your turn"));
        isOwnTurn = seatOnTurn == ownSeat;
    }

    void tellRoll(SeatPanel panel)
    {
        if (panel == seat(ownSeat))
        {
            news.say("Your turn: you rolled {0}", panel.die.value);
            Device.Announcer.SayAtOnce(Words.of("You rolled {0}", panel.die.value));
        }
        else if (panel.name != "")
        {
            news.say("Turn of {0}: rolled {1}", panel.name, panel.die.value);
            Device.Announcer.Say(Words.of("{0} rolled {1}", panel.name, panel.die.value), rolls);
        }
    }
}
