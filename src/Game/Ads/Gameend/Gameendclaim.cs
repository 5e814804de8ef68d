namespace Game;

/// <summary>What all ads on a result share: each is one collect, and a second ad doubles the first.</summary>
static class Gameendclaim
{
    public static void claimRewardAndFireEvent(IReadOnlyList<Rewarditem> items, bool asList = false)
    {
        string body = asList
            ? Json.write([.. items.Select(item => new Rewardsforuser(item.name, item.quantity))], Adrecords.Default.RewardsforuserArray)
            : Json.write(new(items[0].name, items[0].quantity, sendProfile: false), Adrecords.Default.GameCompleteRewardInfo);
        state.claim("collectVideoRewardAfterGameEnd", body);
    }

    /// <summary>The card for what a first ad has paid already.</summary>
    /// <param name="doubling">Null where no second ad is offered.</param>
    public static Rewardcard cardFor(
        IReadOnlyList<Rewarditem> items, AdName? doubling, string? doubleEvent = null, bool asList = false, Action? onTaken = null) =>
        new(Words.of("Your rewards"), items[0].kind!.heapOf(items[0]), items)
        {
            isPaidAlready = true,
            staysUntilLanded = true,
            doubling = doubling,
            doubleEvent = doubleEvent,
            collectText = "Claim",
            prizeOf = Chancegame.prizeOf,
            onTaken = onTaken,
            claim = isDoubled =>
            {
                if (isDoubled)
                    claimRewardAndFireEvent(items, asList);
            },
        };
}
