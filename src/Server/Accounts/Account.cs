using System.Text.Json.Serialization;

namespace Server;

/// <summary>A player as the server keeps them. What runs out is kept as the moment of its end.</summary>
public sealed class Account
{
    const int CapturesForChest = 20;

    public required string Id { get; init; }

    public required string Username { get; init; }

    public required string Name { get; set; }

    /// <summary>A path on this server, or empty.</summary>
    public string Picture { get; set; } = "";

    public int CountryId { get; set; }

    /// <summary>0 not told, 1 male, 2 female.</summary>
    public int Gender { get; set; }

    public string Bio { get; set; } = "";

    public long Coins { get; set; }

    public int Diamonds { get; set; }

    public int Xp { get; set; }

    public int Chests { get; set; }

    public Stats Stats { get; set; } = new();

    public string Dice { get; set; } = Catalogue.PlainDice;

    public string BoardSkin { get; set; } = Catalogue.PlainBoard;

    public List<string> OwnedDice { get; set; } = [Catalogue.PlainDice];

    public List<string> OwnedBoardSkins { get; set; } = [Catalogue.PlainBoard];

    public DateTimeOffset MembershipEnd { get; set; }

    public DateTimeOffset VideoCreditEnd { get; set; }

    public DateTimeOffset XpBoosterEnd { get; set; }

    /// <summary>No mystery reward is paid before this.</summary>
    public DateTimeOffset NextMystery { get; set; }

    /// <summary>False until the first handshake: up to then the token's answer may never have arrived.</summary>
    public bool HasConnected { get; set; }

    [JsonIgnore]
    public bool IsResident { get; init; }

    [JsonIgnore]
    public int Level => Levels.At(Xp);

    public bool IsMember(DateTimeOffset now) => MembershipEnd > now;

    public bool HasVideoCredit(DateTimeOffset now) => VideoCreditEnd > now;

    public bool HasXpBooster(DateTimeOffset now) => XpBoosterEnd > now;

    public string PictureFor(Session viewer) => Picture == "" ? "" : viewer.Link(Picture);

    /// <summary>Adds the points as given and pays for every level that they reach.</summary>
    public void AddXp(int points, DateTimeOffset now)
    {
        int before = Level;
        Xp += points;
        foreach (var reward in Enumerable.Range(before + 1, Level - before).SelectMany(Levels.Rewards))
            Credit(reward, now);
    }

    public void AddCaptures(int count)
    {
        Chests += (Stats.PawnsKilled % CapturesForChest + count) / CapturesForChest;
        Stats.PawnsKilled += count;
    }

    public void Credit(Reward reward, DateTimeOffset now)
    {
        switch (reward.Name)
        {
            case Reward.CoinsName:
                Coins += reward.Quantity;
                break;
            case Reward.DiamondsName:
                Diamonds += reward.Quantity;
                break;
            case Reward.XpBoosterName:
                XpBoosterEnd = (HasXpBooster(now) ? XpBoosterEnd : now).AddSeconds(reward.Quantity);
                break;
            case Reward.VideoCreditName:
                VideoCreditEnd = (HasVideoCredit(now) ? VideoCreditEnd : now).AddSeconds(reward.Quantity);
                break;
            case Reward.DiceName when reward.DiceId is { } id:
                OwnedDice = [.. OwnedDice.Union([id])];
                break;
            default:
                throw new ArgumentException($"An account has no place for \"{reward.Name}\".", nameof(reward));
        }
    }
}
