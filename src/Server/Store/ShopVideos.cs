using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Wire;

namespace Server;

/// <summary>
/// Free coins and gems for a video in the shop. A client keeps its own windows and begins the next one when the last is both used
/// up and over. Here each begins at the earliest moment at which it could have begun there, so no video on offer goes unpaid.
/// </summary>
public sealed partial class ShopVideos
{
    /// <summary>A client takes it for the window's end.</summary>
    static readonly TimeSpan LastMinute = TimeSpan.FromMinutes(1);

    static readonly TimeSpan Length = Tables.ShopVideoWindow - 2 * LastMinute;

    readonly GameServer _server;
    readonly AccountRows<Windows> _windows;

    public ShopVideos(GameServer server)
    {
        _server = server;
        _windows = new(server, "shopVideos", VideoRecords.Default.Windows);
        server.Rules.Writing += WriteRules;
        server.Profiles.WritingOwn += (session, profile, _) => profile["shopVideos"] = Count(WindowsOf(session.Account));
        server.Main.OnClaim("collectVideoRewardInShop", Collect);
    }

    void WriteRules(Session reader, JsonObject rules)
    {
        rules["videoRewardInShopCoinsCount"] = Tables.ShopVideoCoins.Quantity;
        rules["videoRewardInShopCoinsVideoCount"] = Tables.ShopVideosInWindow;
        rules["videoRewardInShopDiamondsCount"] = Tables.ShopVideoGems.Quantity;
        rules["videoRewardInShopDiamondsVideoCount"] = Tables.ShopVideosInWindow;
        rules["videoRewardInShopRefreshRate"] = (int)Tables.ShopVideoWindow.TotalSeconds;
        WindowsOf(reader.Account);
    }

    /// <summary>The first windows begin when they are first asked for.</summary>
    Windows WindowsOf(Account account)
    {
        var windows = _windows.Of(account);
        if (windows.Coins.End == default)
        {
            windows.Coins.End = _server.Now + Length;
            windows.Gems.End = _server.Now + Length;
            _windows.Put(account, windows);
        }

        return windows;
    }

    /// <summary>A second device of the player knows nothing of the videos that were watched on the first.</summary>
    JsonObject Count(Windows windows) => new()
    {
        [Reward.CoinsName] = windows.Coins.Count(_server.Now),
        [Reward.DiamondsName] = windows.Gems.Count(_server.Now),
    };

    void Collect(Session session, Payload report)
    {
        var account = session.Account;
        var windows = WindowsOf(account);
        var (window, reward) = report["name"].Text switch
        {
            Reward.CoinsName => (windows.Coins, Tables.ShopVideoCoins),
            Reward.DiamondsName => (windows.Gems, Tables.ShopVideoGems),
            _ => default,
        };
        if (window is not null && window.TryCount(_server.Now))
            _server.Wallets.Book(account, Reasons.ShopVideo, give: [reward], alsoWrite: () => _windows.Put(account, windows));
    }

    sealed class Windows
    {
        public Window Coins { get; set; } = new();

        public Window Gems { get; set; } = new();
    }

    sealed class Window
    {
        public int Watched { get; set; }

        public DateTimeOffset LastWatched { get; set; }

        public DateTimeOffset End { get; set; }

        public JsonObject Count(DateTimeOffset now)
        {
            bool isOver = Watched >= Tables.ShopVideosInWindow && now >= End;
            var end = (isOver ? now + Length : End) + LastMinute;
            return new() { ["watched"] = isOver ? 0 : Watched, ["secondsLeft"] = (int)Math.Max(0, Math.Ceiling((end - now).TotalSeconds)) };
        }

        public bool TryCount(DateTimeOffset now)
        {
            if (Watched >= Tables.ShopVideosInWindow)
            {
                if (now < End)
                    return false;
                End = (End > LastWatched ? End : LastWatched) + Length;
                Watched = 0;
            }

            Watched++;
            LastWatched = now;
            return true;
        }
    }

    [JsonSerializable(typeof(Windows))]
    sealed partial class VideoRecords : JsonSerializerContext;
}
