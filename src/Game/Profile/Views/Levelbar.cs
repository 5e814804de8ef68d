/*
 * Shows how far a player is between two levels; determinUserLevlonProfile sets star, title and bar
 * together from one Users.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>The level in its star, the way to the next one, and the level's title.</summary>
public sealed class Levelbar : DockPanel
{
    readonly LevelStar level = new() { Width = 42, HorizontalAlignment = HorizontalAlignment.Left };
    readonly ProgressBar xpBar = new() { Maximum = 1, MinWidth = 0, Margin = new Thickness(24, 0, 0, 0) };
    readonly Lettering levelspecificName = new() { Classes = { "tab" }, MaxWidth = 110, Foreground = Inks.Lamp };

    public Levelbar()
    {
        Height = 42;
        HorizontalSpacing = 8;
        SetDock(levelspecificName, Dock.Right);
        Children.Add(levelspecificName);
        // Added last, so that the DockPanel gives it the width the title leaves. Within it the
        // star comes after the bar and is drawn over it.
        Children.Add(new Panel { Children = { xpBar, level } });
    }

    public void determinUserLevlonProfile(Users users)
    {
        // With bounds of 400 and 600, 450 XP fill a quarter: 50 / 200. Bounds that don't rise give
        // 0 instead of a division by zero.
        long lower = Levelxp.getNextLevelXp(users.number - 1);
        long upper = Levelxp.getNextLevelXp(users.number);
        level.Text = $"{users.number}";
        levelspecificName.Text = Words.of(users.name);
        xpBar.Value = upper > lower ? (double)(users.xps - lower) / (upper - lower) : 0;
        Shows.SetWords(xpBar, $"{users.xps}/{upper}");
        xpBar.sayName("Level {0}, {1} XP", users.number, $"{users.xps}/{upper}");
    }
}
