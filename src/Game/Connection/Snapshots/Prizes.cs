namespace Game;

/// <summary>What each place wins at one kind of table, in percent of the pot.</summary>
public sealed class Prizes
{
    public int first, second, third, fee;

    public void fill(Payload row)
    {
        first = row["first"].Int ?? first;
        second = row["second"].Int ?? second;
        third = row["third"].Int ?? third;
        fee = row["fee"].Int ?? fee;
    }
}
