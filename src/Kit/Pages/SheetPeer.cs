using Avalonia;
using Avalonia.Automation;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>
/// A dialog as a screen reader presents it: its title, or its question, comes first. The rest of what it says follows, with an
/// advertisement behind it; the purses at its edge are left out. Of a page with a head only the title is said, since there is much to go
/// through. What Enter does comes last: the player can't see which key is the green one.
/// Who goes through its keys has heard that, and comes back to the title alone.
/// </summary>
sealed class SheetPeer(Layers.Sheet sheet) : NoneAutomationPeer(sheet)
{
    const int LettersAtOnce = 200;

    const int LeftOut = 2;

    /// <summary>The key is called so in each language.</summary>
    const string Enter = "Enter";

    public void Refresh() => InvalidateChildren();

    internal static string? EnterSentence(Layers.Sheet sheet) =>
        sheet.DefaultKey is { } key ? $"{Enter}: {ControlAutomationPeer.CreatePeerForElement(key).GetName()}" : null;

    protected override IReadOnlyList<AutomationPeer>? GetChildrenCore() => sheet.IsCovered ? null : base.GetChildrenCore();

    /// <summary>Readers speak no word for this type. For what else may hold keys they would say "panel".</summary>
    protected override AutomationControlType GetAutomationControlTypeCore() =>
        sheet.Level == Level.Page ? base.GetAutomationControlTypeCore() : AutomationControlType.Custom;

    protected override string? GetNameCore()
    {
        if (!sheet.Holds || sheet.IsCovered)
            return base.GetNameCore();
        string? title = AutomationProperties.GetName(sheet.View) is { Length: > 0 } given ? given : Sentences().FirstOrDefault();
        return sheet.IsExplored ? title : Explanation.Joined(title, Rest());
    }

    string? Rest()
    {
        bool isPage = !string.IsNullOrEmpty(AutomationProperties.GetName(sheet.View)) || sheet.GetVisualDescendants().Any(part => part is Head);
        string? given = Explanation.Of(sheet.View);
        if (given?.Contains(Enter) == true)
            return given;
        int letters = 0;
        string? said = isPage ? given
            : Explanation.Joined([.. Sentences().Skip(1).TakeWhile(sentence => (letters += sentence.Length) < LettersAtOnce)]);
        return Explanation.Joined(said, EnterSentence(sheet));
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
