using Avalonia;
using Avalonia.Controls;
using Scenes;

// Without words: the list in a window. "draw home board": the scenes whose names begin so, as pictures in both languages.
// "draw 1920x900 home": as they look in a window of that size.
if (args is not ["draw", .. var beginnings])
{
    App.builder().UsePlatformDetect().Start((app, _) => app.Run(new Picker()), args);
    return;
}

Size? window = beginnings is [var first, ..] && first.Split('x') is [var width, var height]
    && int.TryParse(width, out int across) && int.TryParse(height, out int down) ? new(across, down) : null;
if (window is not null)
    beginnings = beginnings[1..];

Drawing.Headless().SetupWithoutStarting();
foreach (string scene in Gallery.Names.Where(name => beginnings is [] || beginnings.Any(name.StartsWith)))
{
    foreach (var language in Enum.GetValues<Language>())
        Console.WriteLine(Drawing.Draw(scene, language, window));
}
