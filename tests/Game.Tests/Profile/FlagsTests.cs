/*
 * Probes country indices from -3 to 156, on purpose past both ends of the valid range, expecting
 * 151 different flags.
 */
namespace Game.Tests;

public class FlagsTests
{
    [AvaloniaFact]
    public void Every_country_has_its_flag()
    {
        using var game = Testgame.Launched();
        Assert.Equal(151, Enumerable.Range(-3, 160).Select(Flags.getCountryFlag).OfType<object>().Distinct().Count());
        Assert.Equal(["", "Saudi Arabia", "Chad", "Global", ""], new[] { -1, 3, 110, 150, 151 }.Select(Flags.GetCountryNameByIndex));
    }
}
