namespace Game;

/// <summary>One kind of single product: a tab of the shop.</summary>
/// <param name="itemImgs">By the products' picture ids, from little to much.</param>
public sealed record Storecategory(Shopsection section, string itemName, string[] itemImgs)
{
    public const string membershipPicture = "vip-crown";

    public static readonly IReadOnlyList<Storecategory> all =
    [
        new(Shopsection.gems, Rewarditem.diamonds, ["gem", "gems-1", "gems-2", "gems-3", "grand-chest", "grand-vault"]),
        new(Shopsection.coins, Rewarditem.coins, ["stacks-1", "stacks-2", "stacks-3", "pot", "chest-open", "vault"]),
        new(Shopsection.boosters, Rewarditem.xpBoosters, ["boosters-1", "boosters-2", "boosters-3"]),
        new(Shopsection.video, Rewarditem.videoCredits, ["credits-1", "credits-2", "credits-3"]),
    ];

    public static Storecategory? of(string itemName) => all.FirstOrDefault(category => category.itemName == itemName);

    public string pictureOf(int imgID) => itemImgs[Math.Clamp(imgID, 0, itemImgs.Length - 1)];
}
