using System.Reflection;

namespace Scenes;

/// <summary>Marks a static method that brings a <see cref="Testgame"/>, not yet launched, into a state worth looking at.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SceneAttribute(string name) : Attribute
{
    /// <summary>Also the name of its picture: "board-bubble".</summary>
    public string Name => name;
}

/// <summary>Every screen in its telling states.</summary>
public static class Gallery
{
    static readonly SortedDictionary<string, Action<Testgame>> Scenes = new(
        (from type in typeof(Gallery).Assembly.GetTypes()
         from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
         let scene = method.GetCustomAttribute<SceneAttribute>()
         where scene is not null
         select KeyValuePair.Create(scene.Name, method.CreateDelegate<Action<Testgame>>())).ToDictionary(),
        StringComparer.Ordinal);

    public static IEnumerable<string> Names => Scenes.Keys;

    /// <summary>The game as the scene leaves it. The caller ends it.</summary>
    public static Testgame Open(string name, Language language)
    {
        var game = new Testgame();
        Testgame.FirstLanguage = language;
        try
        {
            Scenes[name](game);
            return game;
        }
        catch
        {
            game.TakeFaults().ToList().ForEach(Console.Error.WriteLine);
            game.Dispose();
            throw;
        }
        finally
        {
            Testgame.FirstLanguage = Language.english;
        }
    }
}
