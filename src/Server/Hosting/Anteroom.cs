namespace Server;

/// <summary>
/// Here newcomers wait before they cost the server much. So many go on in each moment: between addresses, and between the accounts at one
/// address, whoever has had fewest let in goes first, and then the newest.
/// </summary>
public sealed class Anteroom(int ofMoment, TimeProvider time)
{
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(10);

    /// <summary>Also the lock that guards it.</summary>
    readonly FairQueue _waiting = new();

    int _letIn;

    /// <summary>False for somebody who has hung up meanwhile: they take nobody's turn.</summary>
    public async Task<bool> WaitForTurnAsync(string? caller, string? account, CancellationToken hangingUp)
    {
        var turn = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (_waiting)
        {
            _waiting.Add(_waiting.Welcome(caller, account), () => _letIn += turn.TrySetResult(true) ? 1 : 0);
            if (_letIn == 0)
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
                _letIn = 0;
                LetIn();
                isQuiet = _letIn == 0;
            }
        }
    }

    void LetIn()
    {
        while (_letIn < ofMoment && !_waiting.IsEmpty)
        {
            var (letIn, newcomer) = _waiting.Take();
            letIn();
            _waiting.Count(newcomer!, Moment / ofMoment);
        }
    }
}
