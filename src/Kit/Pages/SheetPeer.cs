using Avalonia;
using Avalonia.Automation;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>
/// A dialog as a screen reader presents it: its title, or its question, is its name. The rest of what it says follows, and an
/// advertisement comes last; the purses at its edge are left out. Of a page with a head only the title is said, since there is much to go
/// through.
/// </summary>
sealed class SheetPeer(Layers.Sheet sheet) : NoneAutomationPeer(sheet)
{
    const int LettersAtOnce = 200;

    const int LeftOut = 2;

    public void Refresh() => InvalidateChildren();

    protected override IReadOnlyList<AutomationPeer>? GetChildrenCore() => sheet.IsCovered ? null : base.GetChildrenCore();

    /// <summary>Readers speak no word for this type. For what else may hold keys they would say "panel".</summary>
    protected override AutomationControlType GetAutomationControlTypeCore() =>
        sheet.Level == Level.Page ? base.GetAutomationControlTypeCore() : AutomationControlType.Custom;

    protected override string? GetNameCore()
    {
        if (!sheet.Holds || sheet.IsCovered)
            return base.GetNameCore();
        return AutomationProperties.GetName(sheet.View) is { Length: > 0 } given ? given : Sentences().FirstOrDefault();
    }

    protected override string? GetHelpTextCore()
    {
        bool isPage = !string.IsNullOrEmpty(AutomationProperties.GetName(sheet.View)) || sheet.GetVisualDescendants().Any(part => part is Head);
        if (!sheet.Holds || isPage)
            return AutomationProperties.GetHelpText(sheet.View);
        int letters = 0;
        return string.Join(". ", Sentences().Skip(1).TakeWhile(sentence => (letters += sentence.Length) < LettersAtOnce));
    }

    static int PlaceOf(Visual part) => part.GetVisualAncestors().Select(PlaceWithin).FirstOrDefault(place => place != 0);

    /// <summary>Before or after the usual sentences.</summary>
    static int PlaceWithin(Visual above) => above switch
    {
        Ribbon or Head => -1,
        Control whole => AutomationProperties.GetLandmarkType(whole) switch
        {
            AutomationLandmarkType.Complementary => 1,
            AutomationLandmarkType.Banner => LeftOut,
            _ => 0,
        },
        _ => 0,
    };

    IEnumerable<string> Sentences()
    {
        sheet.UpdateLayout();
        return KeyAutomationPeer.PartsOf(sheet.View).Where(part => PlaceOf(part) != LeftOut).OrderBy(PlaceOf).Select(KeyAutomationPeer.WordsOf)
            .OfType<string>().Select(words => words.Trim().TrimEnd('.')).Where(words => words != "");
    }
}
