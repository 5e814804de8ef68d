/*
 * Keeps the wallet, level, capture bar, chest key and portrait of the home page in step with the
 * player's own record. Update polls the state through updateDataOnNavBar, so nobody has to
 * announce a change. Numbers and face are compared separately with what was last shown, and only
 * the group that differs is written to the view.
 */
namespace Game;

/// <summary>The own wallet, level, face and chest on the home page. It follows the own record by itself.</summary>
public sealed class Navigationbar(HomeView view) : Component
{
    public const int capturesPerChest = 20;

    (long coins, long diamonds, int level, int captures, int chests, Language language)? shownNumbers;
    (string? id, string? picture, bool isVip)? shownFace;

    void setCoins(long coins) => view.totalCoins.Text = Matchmaking.getBetAmuntInKM(coins);

    void setDiamonds(long diamonds) => view.totalDiamonds.Text = Matchmaking.getBetAmuntInKM(diamonds);

    void updateDataOnNavBar()
    {
        // Before the lobby is loaded the view and both remembered tuples stay untouched.
        if (!connection.isLobbyLoaded)
            return;
        showNumbers(state.users);
        var face = (state.users.serverspecificId, state.myAvatar, state.users.hasMembership);
        // shownFace starts as null, so the first pass always draws the portrait.
        if (face != shownFace)
            view.profilepic.showPlayer(face.serverspecificId, face.myAvatar, face.hasMembership);
        shownFace = face;
    }

    protected override void Created()
    {
        Ownpurse.showAt(this, Rewarditem.coins, view.totalCoins);
        Ownpurse.showAt(this, Rewarditem.diamonds, view.totalDiamonds);
        Ownpurse.showAt(this, Rewarditem.nuzoPoints, view.pointsKey);
        Ownpurse.showAt(this, Rewarditem.xpBoosters, view.boosterBtn);
        Ownpurse.showAt(this, Rewarditem.videoCredits, view.videoCreditBtn);
    }

    protected override void Update(float seconds) => updateDataOnNavBar();

    void showNumbers(Users own)
    {
        long coins = purse.shown(Rewarditem.coins);
        long diamonds = purse.shown(Rewarditem.diamonds);
        // Captures since the last full twenty: 47 gives 7, and 40 gives 0, so the bar starts again
        // from empty.
        int captures = own.pawnKilled % capturesPerChest;
        // The language is compared too, since the spoken names and the bar's words are translated
        // and must be rewritten when it changes.
        var numbers = (coins, diamonds, own.number, captures, own.chests, Words.language);
        if (numbers == shownNumbers)
            return;
        shownNumbers = numbers;
        setCoins(coins);
        setDiamonds(diamonds);
        view.userLevelNumber.Text = $"{own.number}";
        view.profileKey.sayName("My profile, level {0}", own.number);
        view.rewardboxBar.sayName("{0} /20 kills", captures);
        view.rewardboxBar.Value = captures;
        Shows.SetWords(view.rewardboxBar, Words.of("{0} /20 kills", captures));
        view.openChestKey.Badge = Badge.TextOf(own.chests);
        // Without a chest the key is disabled and the box stands still.
        view.openChestKey.IsEnabled = own.chests > 0;
        Idle.SetMotion(view.rewardBox, own.chests > 0 ? IdleMotion.Rattle : IdleMotion.None);
    }
}
