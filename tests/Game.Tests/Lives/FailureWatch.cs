namespace Game.Tests;

/// <summary>Remembers what the player was told to have failed, and asks the server's books whether it has.</summary>
sealed class FailureWatch(Life life)
{
    /// <summary>It was booked, and the player was told so long after that.</summary>
    static readonly TimeSpan Near = TimeSpan.FromSeconds(20);

    /// <summary>Of requests that share their words only the one that was open then can be meant.</summary>
    static readonly (string Words, string Reason, string Request)[] Kinds =
    [
        ("Cannot Open Chest", Server.Reasons.Chest, ""),
        ("The server has not answered. Please try again.", Server.Reasons.Withdrawal, ""),
        ("The server has not answered. Please try again.", Server.Reasons.Picture, ""),
        ("Purchase Failed!", Server.Reasons.Purchase, ""),
        ("The club server did not answer. Please try again.", Server.Reasons.ClubItem, "purchaseClubItem"),
        ("The club server did not answer. Please try again.", Server.Reasons.ClubJoin, "joinClub"),
    ];

    readonly HashSet<(string Words, DateTimeOffset At, string Open, DateTimeOffset Since)> _told = [];
    string _open = "";

    /// <summary>When the latest purchase was begun: no earlier one is meant.</summary>
    DateTimeOffset _since;
    bool _isBuying;
    string? _banner;

    public string? Untrue => life.Account is not { } account ? null : (
        from row in life.Game.World.Server.Ledger.RowsOf(account)
        from kind in Kinds
        where kind.Reason == row.Reason && _told.Any(told => told.Words == kind.Words && told.Open.Contains(kind.Request)
            && told.At >= row.At && told.At - row.At < Near && (kind.Reason != Server.Reasons.Purchase || row.At >= told.Since))
        select $"\"{kind.Words}\", but it was booked: {row.Change}").FirstOrDefault();

    public void Watch()
    {
        var now = life.Game.World.Server.Calendar.Now;
        if (Shopdoor.isProcessingPurchase && !_isBuying)
            _since = now;
        _isBuying = Shopdoor.isProcessingPurchase;
        string? banner = Client.window.layers.Children.OfType<Layers.Sheet>().Select(sheet => sheet.View).OfType<Toast>().LastOrDefault()?.Text;
        if (banner is not null && banner != _banner)
        {
            life.Note($"reads \"{banner}\"");
            _told.Add((banner, now, _open, _since));
        }

        _banner = banner;
        _open = string.Join(' ', Clubsconnection.instance?.openRequests.Select(request => request.eventName) ?? []);
    }
}
