/*
 * Shows a country's flag and name as one key that runs the given action. The small form is the
 * default, and enlarged changes the same key to the large one.
 */
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>A flag with its name, which lists the clubs of the country.</summary>
public sealed partial class CountryKey : UserControl
{
    const double largeFlag = 72;
    const double largeName = 112;
    const double largeLetters = 16;
    const double twoLines = 28;

    public CountryKey(int countryId, string label, Action onTap)
    {
        InitializeComponent();
        flag.Source = Flags.getCountryFlag(countryId);
        country.say(label);
        key.sayName(label);
        key.onTap(onTap);
    }

    /// <summary>
    /// Returns this key and not a copy, so that it can follow the constructor in one expression.
    /// </summary>
    public CountryKey enlarged()
    {
        flag.Width = largeFlag;
        flag.Height = largeFlag;
        country.MaxWidth = largeName;
        country.FontSize = largeLetters;
        // A fixed height keeps long names that wrap from making their keys taller than the rest.
        country.Height = twoLines;
        country.TextWrapping = TextWrapping.Wrap;
        return this;
    }
}
