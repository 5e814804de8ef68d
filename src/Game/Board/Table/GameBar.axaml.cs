using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>The keys under the table.</summary>
public sealed partial class GameBar : UserControl
{
    const double ringSteps = 50;

    const double tailAtEdge = .78;
    const double tailBesideAuto = .55;

    int? shownPrice;
    bool? hintedCanTap;
    string? hintedCall;

    public GameBar()
    {
        InitializeComponent();
        autoSwitch.onTap(() => autoTapped?.Invoke());
    }

    public event Action? autoTapped;

    /// <summary>The part of the time to undo that is left.</summary>
    public double undoTimeLeft
    {
        get => undoRing.Value;
        set => undoRing.Value = Math.Ceiling(value * ringSteps) / ringSteps;
    }

    /// <param name="price">In gems; 0 for a free one.</param>
    public void showUndo(int price)
    {
        undoKey.IsVisible = true;
        restingUndo.IsVisible = false;
        undoGem.IsVisible = price > 0;
        if (price == shownPrice)
            return;
        shownPrice = price;
        if (price > 0)
        {
            undoPrice.say(TextBlock.TextProperty, () => $"{price}");
            undoKey.sayName("Undo for {0} gems", price);
        }
        else
        {
            undoPrice.say("Free");
            undoKey.sayName("Undo for free");
        }
    }

    public void hideUndo()
    {
        undoKey.IsVisible = false;
        restingUndo.IsVisible = true;
    }

    public void showAuto(bool isOn, bool canTap)
    {
        autoSwitch.IsChecked = isOn;
        autoSwitch.IsEnabled = canTap;
    }

    /// <summary>A sentence over the call key; without one the hint is gone.</summary>
    /// <param name="isNews">It covers the other hints of this strip instead of waiting for them.</param>
    public void explainCall(string? english, bool isNews)
    {
        callHint.IsVisible = english is not null && (isNews || !(keyHint.IsVisible || autoHint.IsVisible));
        callHint.TailAt = autoPlace.IsVisible ? tailBesideAuto : tailAtEdge;
        if (english == hintedCall || english is null)
            return;
        hintedCall = english;
        callHintText.say(english);
    }

    /// <summary>Tells a player whose time ran out why the dice roll by themselves, and how to get them back.</summary>
    public void explainAuto(bool isOwnTurn)
    {
        autoHint.IsVisible = autoPlace.IsVisible && (autoSwitch.IsEnabled || isOwnTurn);
        if (hintedCanTap == autoSwitch.IsEnabled)
            return;
        hintedCanTap = autoSwitch.IsEnabled;
        string hint = autoSwitch.IsEnabled ? "Switch off to play yourself" : "This turn is played for you";
        string spoken = autoSwitch.IsEnabled ? "Press Space to play yourself" : hint;
        autoHintText.say(hint);
        autoHintText.say(AutomationProperties.NameProperty, () => $"{Words.of("Auto play")}: {Words.of(spoken)}");
    }
}

/// <summary>A switch that only asks: the game decides what it shows.</summary>
public sealed class Autoswitch : ToggleButton
{
    protected override Type StyleKeyOverride => typeof(ToggleButton);

    internal void press() => OnClick();

    protected override void Toggle() { }
}
