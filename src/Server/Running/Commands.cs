namespace Server;

/// <summary>What the person who runs the server, or a test, can do to it. None of this can be reached over the network.</summary>
public sealed class Commands
{
    readonly GameServer _server;

    /// <summary>The message that players can't close. It meets whoever connects while it holds.</summary>
    string? _block;

    internal Commands(GameServer server)
    {
        _server = server;
        server.Main.SignedIn += session =>
        {
            if (_block is { } message)
                session.ShowError(message, canClose: false);
        };
    }

    /// <summary>What features have added to the console.</summary>
    internal List<FeatureCommand> OfFeatures { get; } = [];

    /// <param name="usage">As "help" shows it: "store open|closed".</param>
    /// <param name="obey">Gets the typed words. It returns what to print, or null if they are not its command.</param>
    public void Add(string usage, string purpose, Func<string[], string?> obey) => OfFeatures.Add(new(usage, purpose, obey));

    public void BeginMaintenance(string? message = null) => _server.Deployment.BeginMaintenance(message);

    public void EndMaintenance() => _server.Deployment.EndMaintenance();

    /// <summary>Connections stay open, but nothing that they ask is answered until the silence ends.</summary>
    public void BeginSilence() => _server.Main.IsSilent = true;

    public void EndSilence() => _server.Main.IsSilent = false;

    /// <summary>The account's tokens stop working: its client reconnects, is rejected and has to ask for a new one.</summary>
    public void Refuse(Account account)
    {
        _server.Tokens.RevokeAll(account);
        _server.DropSideLines(account);
        if (_server.Main.SessionOf(account.Id) is { } session)
            _server.Main.Close(session, mayReturn: true);
    }

    /// <summary>The account's client is treated as if another device had signed in.</summary>
    public void ConnectElsewhere(Account account)
    {
        if (_server.Main.SessionOf(account.Id) is not { } session)
            return;
        session.Send("multipleConnectionsDetected");
        _server.DropSideLines(account);
        _server.Main.Close(session, mayReturn: false);
    }

    public void ShowMessage(string message, bool canClose = true)
    {
        _block = canClose ? null : message;
        foreach (var session in _server.Main.Sessions)
            session.ShowError(message, canClose);
    }

    public void HideMessage()
    {
        _block = null;
        foreach (var session in _server.Main.Sessions)
            session.HideError();
    }

    /// <summary>On is the kind with miles. Clients learn of it with the rules, at their next start.</summary>
    public void SetSeason(bool isOn) => _server.Feature<SeasonEvent>().Choice = isOn ? SeasonKind.Miles.Name : SeasonEvent.Off;

    /// <summary>The account owns the skin from now on, and has chosen it.</summary>
    public void GiveBoardSkin(Account account, string id)
    {
        account.BoardSkin = id;
        _server.Wallets.SetTo(account, Reasons.Operator, Reward.BoardSkin(id));
    }

    /// <summary>The client learns of it with its next profile.</summary>
    public void SetMembership(Account account, TimeSpan fromNow) => Set(account, Reward.Membership(fromNow));

    /// <summary>As if it was won at a board, so it counts for rankings and season. The client is told at once.</summary>
    public void Win(Account account, Reward item)
    {
        _server.Wallets.Book(account, item.Name == Reward.CoinsName ? Reasons.Prize : Reasons.Play, give: [item]);
        _server.Profiles.SendOwn(account);
    }

    /// <summary>The account has exactly this much of the item's kind from now on.</summary>
    public void Set(Account account, Reward item) => _server.Wallets.SetTo(account, Reasons.Operator, item);
}

sealed record FeatureCommand(string Usage, string Purpose, Func<string[], string?> Obey);
