namespace Server;

/// <summary>
/// Here new connections wait before anything of them is read, since the first request on one is as much work as many later ones.
/// So many a second go on: between addresses, whoever has had fewest let in goes first, and of one address the newest.
/// </summary>
public sealed class Anteroom(TimeProvider time)
{
    /// <summary>Two thousand a second.</summary>
    const int OfMoment = 20;

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(10);

    /// <summary>Also the lock that guards it.</summary>
    readonly FairQueue _waiting = new();

    int _left = OfMoment;

    /// <summary>False for somebody who has hung up meanwhile: they take nobody's turn.</summary>
    public async Task<bool> WaitForTurnAsync(string address, CancellationToken hangingUp)
    {
        var turn = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (_waiting)
        {
            _waiting.Add(_waiting.Welcome(address), () => _left -= turn.TrySetResult(true) ? 1 : 0);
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
            lock (_waiting)
            {
                _left = OfMoment;
                LetIn();
                isQuiet = _left == OfMoment;
            }
        }
    }

    void LetIn()
    {
        while (_left > 0 && !_waiting.IsEmpty)
        {
            var (letIn, newcomer) = _waiting.Take();
            letIn();
            _waiting.Count(newcomer!, Moment / OfMoment);
        }
    }
}
