using System.Text;

namespace Scenes;

public sealed partial class Testgame
{
    /// <summary>The names of the analytics events so far, in their order.</summary>
    public IReadOnlyList<string> Tracked()
    {
        Frame();
        string log = Encoding.UTF8.GetString(Device.Files.Read(Analytics.fileName) ?? []);
        return [.. log.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('\t')[2])];
    }
}
