/*
 * Shows the countries as rows that a search narrows, and hands the confirmed one to the caller's
 * callback. onFlagClick stores the starting country and the callback, clears the search and opens
 * the panel; taps and typing then both end in confirmSelection. The answer itself is not stored:
 * chosen is worked out from the tapped country and the search whenever it is asked.
 */
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.VisualTree;

namespace Game;

/// <summary>The flag picker, for a player or a club. It begins at their country, and can be confirmed once another is chosen.</summary>
public sealed class Flagsui : Component
{
    public static Flagsui picker { get; private set; } = null!;

    readonly PanelAnimManager<FlagsView> countryFlagPanel;
    Action<int>? confirmed;
    int currentFlag;
    int flagIdtoChange;

    Flagsui() => countryFlagPanel = new(this, Level.Question, build) { onDismiss = closeFlagPnael };

    FlagsView view => countryFlagPanel.view;

    /// <summary>
    /// Matches the translated name or the one Flags gives, ignoring case. An empty search is
    /// contained in every name, so it brings back the whole list.
    /// </summary>
    List<int> found
    {
        get
        {
            string wanted = view.search.Text?.Trim() ?? "";
            bool fits(string name) => name.Contains(wanted, StringComparison.OrdinalIgnoreCase);
            return [.. Enumerable.Range(0, Flags.count).Where(id => fits(nameOf(id)) || fits(Flags.GetCountryNameByIndex(id)))];
        }
    }

    /// <summary>The country that was tapped or, where a search has hidden that, the first that it has found.</summary>
    int chosen => found.Contains(flagIdtoChange) ? flagIdtoChange : found.FirstOrDefault(currentFlag);

    internal static void create() => picker = GameLoop.Add(new Flagsui());

    public void onFlagClick(int countryId, Action<int> onConfirmed)
    {
        // currentFlag has to be set and the search emptied before confirmSelection, which compares
        // the chosen country with currentFlag.
        currentFlag = countryId;
        confirmed = onConfirmed;
        view.search.Text = "";
        confirmSelection(countryId);
        countryFlagPanel.open();
        showCountries();
        view.search.takeKeyboard();
    }

    public void closeFlagPnael() => countryFlagPanel.close();

    static string nameOf(int country) => Words.of(Flags.GetCountryNameByIndex(country));

    FlagsView build()
    {
        var made = new FlagsView();
        made.confirmKey.onTap(onConfirmChangingFlag);
        made.search.onTyped(showFound);
        return made;
    }

    void showCountries() => view.rows.Show(found, rowOf);

    void showFound()
    {
        showCountries();
        // Passes on the tapped country unchanged, so it is chosen again as soon as the search lets
        // it through.
        confirmSelection(flagIdtoChange);
        view.rows.ScrollTo(found.IndexOf(chosen));
    }

    Key rowOf(int country)
    {
        var content = new StackPanel { VerticalAlignment = VerticalAlignment.Center, Spacing = 2 };
        content.Children.Add(new Image { Height = 52, Source = Flags.getCountryFlag(country) });
        content.Children.Add(new Lettering { FontSize = 16, Text = nameOf(country) });
        var key = new Key { Classes = { "card" }, Height = 98, Tag = country, Content = content };
        key.sayName("{0}", nameOf(country));
        key.onTap(() => confirmSelection(country));
        mark(key);
        return key;
    }

    void mark(Key row) => row.Tone = row.Tag as int? == chosen ? Tone.Violet : Tone.Card;

    void confirmSelection(int flagNumber)
    {
        flagIdtoChange = flagNumber;
        // If 5 is current and still selected, a search that finds only 8 and 9 chooses 8 and
        // enables the key. One that finds nothing falls back to 5 and disables it.
        view.confirmKey.IsEnabled = chosen != currentFlag;
        // Reaches only rows already in the visual tree; rowOf marks the others when it makes them.
        foreach (var row in view.rows.GetVisualDescendants().OfType<Key>())
            mark(row);
    }

    void onConfirmChangingFlag()
    {
        closeFlagPnael();
        confirmed?.Invoke(chosen);
        if (Scenemanager.active == Scene.clubs)
            connection.CallFireBase("clubflagupdated");
    }
}
