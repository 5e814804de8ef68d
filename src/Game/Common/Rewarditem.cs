namespace Game;

/// <summary>One item of a reward list. Boosters and credits are counted in seconds.</summary>
public sealed record Rewarditem(string name, int quantity, string? diceId = null)
{
    public const string coins = "coins";
    public const string diamonds = "diamonds";

    public static Rewarditem? read(Payload item) =>
        item["name"].Text is { } kind ? new(kind, item["quantity"].Int ?? 0, item["diceId"].Text) : null;

    public static List<Rewarditem> listOf(Payload list) => list.ListOf(read) ?? [];

    /// <summary>The item's picture with its quantity; null for a kind that the game doesn't know.</summary>
    public Amount? asAmount(double fontSize)
    {
        (string? picture, bool isTime) = name switch
        {
            coins => ("coin", false),
            diamonds => ("gem", false),
            "xpBoosters" => ("bolt", true),
            "videoCredits" => ("video", true),
            _ => (null, false),
        };
        if (picture is null)
            return null;
        var amount = new Amount { Picture = Art.Picture(picture), FontSize = fontSize };
        amount.say(Widget.TextProperty, () => isTime ? Durations.text(quantity) : Matchmaking.getBetAmuntInKM(quantity));
        return amount;
    }
}
