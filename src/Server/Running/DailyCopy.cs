namespace Server;

/// <summary>Renews the copy of the database at each start and each midnight. Players don't notice: it is made in small steps.</summary>
sealed class DailyCopy : IDisposable
{
    const double SecondsBetweenSteps = .02;

    readonly GameServer _server;
    Task _check = Task.CompletedTask;
    IDisposable? _nextStep;

    public DailyCopy(GameServer server)
    {
        _server = server;
        server.Calendar.WhenOver("copy", Period.Day, _ => Continue());
        Continue();
    }

    /// <summary>Nobody else may write where a copy is still being checked.</summary>
    public void Dispose() => _check.Wait();

    void Continue()
    {
        _nextStep?.Dispose();
        _nextStep = _server.After(SecondsBetweenSteps, () =>
        {
            if (!_check.IsCompleted || _server.Database.CopyFurther())
                Continue();
            else
                Check();
        });
    }

    /// <summary>So damage is found before the one good copy is overwritten.</summary>
    void Check() => _check = _server.Beside(_server.Database.KeepCopy, isSound =>
    {
        if (!isSound.Result)
            _server.Database.Mend();
    });
}
