namespace Game;

/// <summary>
/// A loyal player who buys coins or gems leaves the programme: only after a yes, and only once the server has that very purchase.
/// The yes is kept on the disk, as the purchase is.
/// </summary>
public sealed class Leavingpurchase : Component
{
    readonly PanelAnimManager<Question> cannotPurchaseGemsAndCoins;
    Action? onYes;

    public Leavingpurchase() => cannotPurchaseGemsAndCoins = new(this, Level.Question, build) { onDismiss = closeCannotPurchasePanel };

    static Leavingpurchase? instance { get; set; }

    static string yesKey => connection.getuserId() + "leavesprogrammewith";

    /// <summary>Starts the purchase at once, or after the question.</summary>
    public static void askIfNeeded(StoreProducts bundle, Action buy)
    {
        bool isLoyal = Withdrawmanager.instance.isLoyal;
        if (!isLoyal)
            forgetYes();
        if (isLoyal && bundle.items.Any(item => item.name is Rewarditem.coins or Rewarditem.diamonds))
            instance?.ask(bundle, buy);
        else
            buy();
    }

    /// <summary>A yes counts until the player leaves. Within that, each purchase of the same goods is asked about anew.</summary>
    public static void forgetYes() => Device.Preferences.Delete(yesKey);

    internal static void leaveNuzoCashProgram(StoreProducts bought)
    {
        if (Device.Preferences.GetText(yesKey) != bought.bundleID)
            return;

        Withdrawmanager.instance.isLoyalAndPurchasing = true;
        state.claim("leaveNuzoProgram", isCounted: false);
        forgetYes();
    }

    protected override void Created() => instance = this;

    protected override void Destroyed() => instance = null;

    void ask(StoreProducts bundle, Action buy)
    {
        onYes = () =>
        {
            Device.Preferences.SetText(yesKey, bundle.bundleID);
            buy();
        };
        cannotPurchaseGemsAndCoins.open();
    }

    void accept()
    {
        var yes = onYes;
        closeCannotPurchasePanel();
        yes?.Invoke();
    }

    void closeCannotPurchasePanel()
    {
        onYes = null;
        cannotPurchaseGemsAndCoins.close();
    }

    Question build()
    {
        var question = new Question { Picture = Art.Picture("token"), YesTone = Tone.Rose };
        question.sayTitle("Leave the programme?");
        question.say("Members of NuzoCash can't buy coins or gems. With this purchase you leave it. Your points are kept.");
        question.sayNo("Stay", closeCannotPurchasePanel);
        question.sayYes("Leave and buy", accept);
        return question;
    }
}
