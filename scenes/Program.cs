using Avalonia;
using Avalonia.Controls;
using Scenes;

// Without words: the list in a window. "draw home board": the scenes whose names begin so, as pictures in both languages.
if (args is not ["draw", .. var beginnings])
{
    App.builder().UsePlatformDetect().Start((app, _) => app.Run(new Picker()), args);
    return;
}

Drawing.Headless().SetupWithoutStarting();
foreach (string scene in Gallery.Names.Where(name => beginnings is [] || beginnings.Any(name.StartsWith)))
{
    foreach (var language in Enum.GetValues<Language>())
        Console.WriteLine(Drawing.Draw(scene, language));
}
