namespace Game;

/// <summary>
/// Asks the server where the player sits. Lobby and board hear its word too, and follow it by themselves: a board state leads to the
/// board, or puts it right.
/// </summary>
public sealed class Whereabouts : Component
{
    const double longestWait = 2;

    static Whereabouts instance = null!;

    Sending question;
    bool? isSeated;

    internal static void create() => instance = GameLoop.AddForRun(new Whereabouts());

    /// <summary>False while the line is down. The next sign-in tells it then.</summary>
    public static bool ask()
    {
        bool isOut = connection.emit("sendBoardState", Json.empty);
        instance.isSeated = null;
        instance.question = connection.lastSending;
        return isOut;
    }

    /// <summary>True: at a board. False: at none. Null: no word came.</summary>
    public static async Task<bool?> askFor(Component asker)
    {
        ask();
        await asker.Until(() => instance.isSeated is not null, longestWait);
        return instance.isSeated;
    }

    protected override void Created() => connection.listen(this,
    [
        ("boardStateSent", _ => take(true)),
        ("waitingForTeamMember", _ => take(true)),
        ("teamJoined", _ => take(true)),
        ("notInGame", _ => take(false)),
    ]);

    void take(bool word)
    {
        if (connection.isOlderThan(question) != true)
            isSeated = word;
    }
}
