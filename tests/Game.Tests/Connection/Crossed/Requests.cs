using System.Collections;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using Server;

namespace Game.Tests;

/// <summary>What the client can ask of a line, found out from the program itself.</summary>
static class Requests
{
    /// <summary>
    /// Every text in the client that names an event which the server hears on that line. An event whose answer is its acknowledgement is
    /// left out: that one has a number of its own, and can't be taken for another's.
    /// </summary>
    public static IEnumerable<string> To(EventLine line)
    {
        var subjects = (IDictionary)FieldOf(line, "_subjects");
        var texts = TextsOf(typeof(Lobby).Assembly).ToHashSet();
        return subjects.Keys.Cast<string>()
            .Where(name => texts.Contains(name) && ((ICollection)PropertyOf(subjects[name]!, "Handlers")!).Count > 0)
            .Order();
    }

    static IEnumerable<string> TextsOf(Assembly program)
    {
        using var file = new PEReader(File.OpenRead(program.Location));
        var metadata = file.GetMetadataReader();
        for (var text = MetadataTokens.UserStringHandle(1); !text.IsNil; text = metadata.GetNextHandle(text))
            yield return metadata.GetUserString(text);
    }

    static object FieldOf(object owner, string name) =>
        owner.GetType().GetField(name, BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(owner)!;

    static object? PropertyOf(object owner, string name) => owner.GetType().GetProperty(name)!.GetValue(owner);
}
