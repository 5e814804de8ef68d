namespace Server;

/// <summary>
/// Here new connections wait before anything of them is read, since the first request on one is as much work as many later ones.
/// So many a second go on. Between addresses, whoever has had fewest let in goes first; and of one address the newest, since whoever has
/// waited long has given up, or is there to keep the others waiting.
/// </summary>
public sealed class Anteroom(TimeProvider time)
{
    /// <summary>Two thousand a second.</summary>
    const int OfMoment = 20;

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(10);

    /// <summary>Also the lock that guards all.</summary>
    readonly FairQueue _turns = new();

    readonly Dictionary<string, Stack<TaskCompletionSource<bool>>> _waiting = [];
    int _left = OfMoment;

    /// <summary>False for somebody who has hung up meanwhile: they take nobody's turn.</summary>
    public async Task<bool> WaitForTurnAsync(string address, CancellationToken hangingUp)
    {
        var turn = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (_turns)
        {
            _waiting.TryAdd(address, new());
            _waiting[address].Push(turn);
            _turns.Add(_turns.Welcome(address), () => LetNewestIn(address));
            if (_left == OfMoment)
                _ = CountMomentsAsync();
            LetIn();
        }

        await using var leaving = hangingUp.Register(() => turn.TrySetResult(false));
        return await turn.Task;
    }

    /// <summary>Until nobody has come for a moment.</summary>
    async Task CountMomentsAsync()
    {
        for (bool isQuiet = false; !isQuiet;)
        {
            await Task.Delay(Moment, time);
            lock (_turns)
            {
                _left = OfMoment;
                LetIn();
                isQuiet = _left == OfMoment;
            }
        }
    }

    void LetIn()
    {
        while (_left > 0 && !_turns.IsEmpty)
        {
            var (letIn, newcomer) = _turns.Take();
            letIn();
            _turns.Count(newcomer!, Moment / OfMoment);
        }
    }

    void LetNewestIn(string address)
    {
        var waiting = _waiting[address];
        _left -= waiting.Pop().TrySetResult(true) ? 1 : 0;
        if (waiting.Count == 0)
            _waiting.Remove(address);
    }
}
