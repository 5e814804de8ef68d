/*
 * Builds the tappable card of one cash package from its data and its place in the list, and passes
 * a tap on to the caller.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>One package of cash, plain or golden.</summary>
public sealed partial class CashpackageView : UserControl
{
    const int largestHeap = 3;
    const int narrowestHeap = 150;
    const int widestHeap = 200;
    const int growth = 10;

    public CashpackageView() => InitializeComponent();

    /// <summary>The heap grows with the package's place in the list.</summary>
    public static CashpackageView of(int place, WithdrawlPackages package, Action onTap)
    {
        bool isGolden = package.special == 1;
        string cost = Words.of("{0} NP", Withdrawmanager.getNPInKM(package.nuzoPoints));
        var view = new CashpackageView();
        view.cash.Text = package.cash;
        view.cost.Text = cost;
        // Places count from 0, and two neighbours share a picture: 0 and 1 show cash-1, 2 and 3
        // show cash-2, and from 4 on it stays cash-3.
        view.picture.Source = Art.Picture($"cash-{Math.Min(largestHeap, 1 + place / 2)}");
        // Place 2 gives 150 + 2 * 10 = 170; from place 5 on the width stays at 200.
        view.picture.Width = Math.Min(widestHeap, narrowestHeap + place * growth);
        view.key.Tone = isGolden ? Tone.Gold : Tone.Card;
        view.ground.Tone = isGolden ? Tone.Gold : Tone.Blue;
        view.glints.IsVisible = isGolden;
        view.key.sayName("{0} for {1}", package.cash, cost);
        view.key.onTap(onTap);
        return view;
    }
}
