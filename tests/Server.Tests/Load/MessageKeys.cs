using System.Reflection;
using System.Reflection.Emit;

namespace Server.Tests;

/// <summary>The keys that the server reads from messages, found in its code. So a new one is known to the tests by itself.</summary>
static class MessageKeys
{
    const int LengthWithToken = 5;

    /// <summary>The last byte of each token that names a text.</summary>
    const byte TextToken = 0x70;

    public static readonly string[] All = [.. typeof(GameServer).Assembly.GetTypes().SelectMany(KeysIn).Distinct().Order()];

    static IEnumerable<string> KeysIn(Type type) => type
        .GetMembers(BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
        .OfType<MethodBase>()
        .SelectMany(method => KeysIn(method.Module, method.GetMethodBody()?.GetILAsByteArray() ?? []));

    /// <summary>A key is a text that is loaded right before one of the reading members of <see cref="Payload"/> is called.</summary>
    static IEnumerable<string> KeysIn(Module module, byte[] code)
    {
        for (int at = 0; at + 2 * LengthWithToken <= code.Length; at++)
        {
            bool isText = code[at] == OpCodes.Ldstr.Value && code[at + LengthWithToken - 1] == TextToken;
            if (isText && code[at + LengthWithToken] == OpCodes.Call.Value
                && IsReading(module, BitConverter.ToInt32(code, at + LengthWithToken + 1)))
            {
                yield return module.ResolveString(BitConverter.ToInt32(code, at + 1));
            }
        }
    }

    static bool IsReading(Module module, int token)
    {
        try
        {
            return module.ResolveMember(token)?.DeclaringType == typeof(Payload);
        }
        catch (ArgumentException)
        {
            return false; // It only looked like a call.
        }
    }
}
