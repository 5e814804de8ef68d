/*
 * Decides by one table how each kind of reward looks, how its amount reads and what crediting it
 * changes. Rewarditem finds its row by name and takes pictures and text from it, and
 * Ownpurse.credit runs the row's action, which adds to a balance, prolongs a countdown, records a
 * possession or sets a flag. A name without a row therefore has no picture and credits nothing.
 * Apart from that, nameCurrencies uses three of the rows to label currency pictures for screen
 * readers.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>One kind of reward: how it looks, how its amount reads, and where it goes. A new kind is a new row.</summary>
/// <param name="picture">The small one, beside a number.</param>
/// <param name="tone">A colour on which its picture stands out.</param>
public sealed record Rewardkind(string picture, Tone tone, Action<Rewarditem> credit)
{
    const int hour = 3600;

    /// <summary>
    /// The order of the rows matters, since Rewarditem.summed and byKind list their items by these
    /// keys.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Rewardkind> table = new Dictionary<string, Rewardkind>
    {
        [Rewarditem.coins] = new("coin", Tone.Rose, item => purse.add(item.name, item.quantity))
        {
            name = "Coins",
            heapOf = item => sized(item, "stacks", middle: 500, large: 2000),
        },
        [Rewarditem.diamonds] = new("gem", Tone.Violet, item => purse.add(item.name, item.quantity))
        {
            name = "Gems",
            heapOf = item => sized(item, "gems", middle: 10, large: 50),
        },
        [Rewarditem.nuzoPoints] = new("token", Tone.Blue, item => purse.add(item.name, item.quantity))
        {
            name = "NuzoPoints",
            heapOf = item => item.quantity < 50 ? "token" : "points-1",
        },
        [Rewarditem.xpBoosters] = new("bolt", Tone.Teal, item => prolong(ref state.xpBoosterTimeRemaning, item))
        {
            name = "XP booster",
            heapOf = item => sized(item, "boosters", middle: hour, large: 6 * hour),
            textOf = item => Durations.text(item.quantity, displaySeconds: item.quantity < 60),
        },
        [Rewarditem.videoCredits] = new("video", Tone.Green, item => prolong(ref state.totalvidoCreditsTime, item))
        {
            name = "Video credits",
            heapOf = item => sized(item, "credits", middle: hour, large: 6 * hour),
            textOf = item => Durations.text(item.quantity, displaySeconds: item.quantity < 60),
        },
        [Rewarditem.dice] = new("die-hero", Tone.Blue, item => own(state.playerPurchasedDices, item))
        {
            heapOf = item => DieArt.Of(state.getdiceNameById(item.diceId)).AtRest,
            textOf = item => state.diceOf(item.diceId) is { } dice ? Words.of(dice.name) : Words.of("Dice"),
        },
        [Rewarditem.boardSkins] = new("hero", Tone.Green, item => own(state.boardsSkins, item)) { textOf = _ => Words.of("Board") },
        [Rewarditem.xps] = new("star", Tone.Blue, item => purse.add(item.name, item.quantity)) { name = "XP" },
        [Rewarditem.legendPoints] = new("medal", Tone.Violet, item => state.users.legendPoints += item.quantity) { name = "Legend Points" },
        [Rewarditem.freeUndo] = new("undo", Tone.Teal, _ => state.userHaveFreeUndo = true) { textOf = _ => Words.of("Free undo") },
        [Rewarditem.freeSix] = new("die-hero", Tone.Rose, _ => state.userHaveFreeSix = true) { textOf = _ => Words.of("Free six") },
        [Rewarditem.noAds] = new("blocked", Tone.Blue, _ => state.firstInAppPurchaseStatus = true) { textOf = _ => Words.of("No Ads") },
    };

    /// <summary>What a screen reader says for the picture. None where the amount's text names the thing itself.</summary>
    public string? name { get; private init; }

    /// <summary>The large picture. The more it is, the larger the heap.</summary>
    public Func<Rewarditem, string> heapOf { get; private init; } = _ => picture;

    /// <summary>
    /// Serves the rows that set no text of their own, whose quantity is a plain count. Times,
    /// possessions and one-off gifts replace it.
    /// </summary>
    public Func<Rewarditem, string> textOf { get; private init; } = item => Matchmaking.getBetAmuntInKM(item.quantity);

    /// <summary>From now on the picture of a currency says what the amount beside it counts.</summary>
    public static void nameCurrencies()
    {
        // Keyed by the picture object, so a lookup succeeds only if Art.Picture returns an equal
        // object for the same name each time. The three pictures must differ, or ToDictionary
        // throws.
        var currencies = new[] { Rewarditem.coins, Rewarditem.diamonds, Rewarditem.nuzoPoints }
            .Select(kind => table[kind]).ToDictionary(kind => Art.Picture(kind.picture), kind => kind.name!);
        // A class handler hears the source changes of all images in the program, and each call of
        // this method would add another.
        Image.SourceProperty.Changed.AddClassHandler<Image>((picture, change) =>
        {
            if (picture.TemplatedParent is not (Amount or Chip or Purse or Stepper))
                return;
            // This must come before the naming below: when a coin gives way to a gem, the old name
            // would otherwise count as already set and stay.
            if (change.OldValue is IImage old && currencies.ContainsKey(old))
                picture.ClearValue(AutomationProperties.NameProperty);
            // A name that is set already wins over the currency's.
            if (change.NewValue is IImage shown && currencies.TryGetValue(shown, out string? name) && AutomationProperties.GetName(picture) is null)
                picture.sayName(name);
        });
    }

    /// <summary>
    /// Each limit belongs to the larger heap. With 500 and 2000 for coins, 499 gives "stacks-1",
    /// 500 gives "stacks-2" and 2000 gives "stacks-3".
    /// </summary>
    static string sized(Rewarditem item, string heap, int middle, int large) =>
        $"{heap}-{(item.quantity < middle ? 1 : item.quantity < large ? 2 : 3)}";

    /// <summary>
    /// Adds to what is left instead of starting over: with 600 seconds left, an item of 3600 makes
    /// 4200.
    /// </summary>
    static void prolong(ref Countdown time, Rewarditem item) => time = Countdown.Of(time.SecondsLeft + item.quantity);

    static void own(List<string> possessions, Rewarditem item)
    {
        // An item without an id adds nothing, and an id that is in the list already isn't added
        // twice.
        if (item.diceId is { } id && !possessions.Contains(id))
            possessions.Add(id);
    }
}
