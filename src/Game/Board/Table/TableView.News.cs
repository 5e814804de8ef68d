using Avalonia.Controls;
using Rules;

namespace Game;

// What a screen reader says of the game by itself, and the line that it finds when asked whose turn it is.
public sealed partial class TableView
{
    /// <summary>Of what was rolled, only the newest is worth hearing.</summary>
    readonly object course = new();

    /// <summary>What the own step has come to, and what is to be done now. It is said as one: no half of it gets old.</summary>
    readonly List<string> ownNews = [];

    bool isOwnTurn;
    bool hasRolled;

    public void tellCapture(int killerId, int victimId)
    {
        int killer = Seats.SeatOf(killerId), victim = Seats.SeatOf(victimId);
        tell(victim == ownSeat ? Words.of("{0} captured your pawn {1}", seat(killer).name, Seats.PawnOf(victimId) + 1)
            : killer == ownSeat ? Words.of("You captured a pawn of {0}", seat(victim).name)
            : Words.of("{0} captured a pawn of {1}", seat(killer).name, seat(victim).name));
    }

    /// <summary>A pawn has come home.</summary>
    public void tellHome(int index) => tell(seat(index).describe());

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

    static void tell(string text, object? subject = null) => Device.Announcer.Say(text, subject, Weight.News);

    /// <summary>What the player may do from now on. It is said with the pawn that gets the keyboard, or else in the next frame.</summary>
    internal void tellDue(Turn turn)
    {
        if (turn.Due == Due.Roll && hasRolled)
            ownNews.Add(Words.of("Roll again"));
        else if (turn.Due == Due.Move && (turn.Hand.Count > 1 || !turn.JustRolled))
            ownNews.Add(Words.of("Moves left: {0}", string.Join(", ", turn.Hand.ToArray())));
    }

    void tellOwnTurn()
    {
        if (seatOnTurn == ownSeat && !isOwnTurn)
        {
            hasRolled = false;
            Device.Announcer.Say(Words.of("Your turn"), weight: Weight.Call);
        }
        else if (ownNews.Count > 0)
        {
            tell(string.Join(". ", ownNews), course);
        }

        ownNews.Clear();
        isOwnTurn = seatOnTurn == ownSeat;
    }

    void tellRoll(SeatPanel panel)
    {
        if (panel == seat(ownSeat))
        {
            news.say("Your turn: you rolled {0}", panel.die.value);
            ownNews.Add(Words.of("You rolled {0}", panel.die.value));
            hasRolled = true;
        }
        else if (panel.name != "")
        {
            news.say("Turn of {0}: rolled {1}", panel.name, panel.die.value);
            tell(Words.of("{0} rolled {1}", panel.name, panel.die.value), course);
        }
    }
}
