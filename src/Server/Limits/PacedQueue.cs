namespace Server;

/// <summary>
/// Of some things the server can do only so much each second. Whoever wants one waits here for a turn, which lasts so long that the next
/// can't come too early. They go in the order of a <see cref="FairQueue"/>.
/// </summary>
public sealed class PacedQueue(TimeProvider time)
{
    static readonly TimeSpan BetweenLooks = TimeSpan.FromMilliseconds(10);

    /// <summary>The turns that nobody has used for so long are still there: a page full of pictures comes in one go.</summary>
    static readonly TimeSpan Kept = TimeSpan.FromMilliseconds(20);

    /// <summary>Also the lock that guards it.</summary>
    readonly FairQueue _waiting = new();

    readonly long _start = time.GetTimestamp();

    /// <summary>When the last turn is over, from the start.</summary>
    TimeSpan _end = TimeSpan.MinValue;

    bool _isCounting;

    /// <param name="caller">Its <see cref="Addresses.Caller"/>.</param>
    /// <param name="account">Whatever tells the accounts at one address apart; null for a visitor without one.</param>
    public FairQueue.Visitor Welcome(string? caller, string? account = null)
    {
        lock (_waiting)
            return _waiting.Welcome(caller, account);
    }

    /// <summary>False for somebody who has hung up meanwhile: they take nobody's turn.</summary>
    public async Task<bool> WaitAsync(FairQueue.Visitor visitor, TimeSpan length, CancellationToken hangingUp)
    {
        var turn = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (_waiting)
        {
            _waiting.Add(visitor, () => _end += turn.TrySetResult(true) ? length : TimeSpan.Zero);
            LetIn();
            if (!_isCounting && !_waiting.IsEmpty)
                _ = CountMomentsAsync();
        }

        await using var leaving = hangingUp.Register(() => turn.TrySetResult(false));
        return await turn.Task;
    }

    /// <summary>Until nobody waits.</summary>
    async Task CountMomentsAsync()
    {
        _isCounting = true;
        while (_isCounting)
        {
            await Task.Delay(BetweenLooks, time);
            lock (_waiting)
            {
                LetIn();
                _isCounting = !_waiting.IsEmpty;
            }
        }
    }

    void LetIn()
    {
        var now = time.GetElapsedTime(_start);
        _end = _end > now - Kept ? _end : now - Kept;
        while (!_waiting.IsEmpty && _end <= now)
        {
            var before = _end;
            var (letIn, visitor) = _waiting.Take();
            letIn();
            _waiting.Count(visitor!, _end - before);
            _waiting.Release(visitor!);
        }
    }
}
