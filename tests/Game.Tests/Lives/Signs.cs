using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>What the screen says about things that it waits for. On a sound line every answer has come after a calm.</summary>
static class Signs
{
    /// <summary>They wait for people.</summary>
    static readonly Type[] ForPeople = [typeof(TeamcodeView), typeof(VipwaitingView), typeof(WaitingroomView)];

    static readonly string[] Accusations = ["No Internet Connection", "The server has not answered", "Connecting Please Wait"];

    public static string? OfWaiting(Testgame game)
    {
        var sign = game.Window.GetVisualDescendants().OfType<Waiting>().FirstOrDefault(sign =>
            sign.IsEffectivelyVisible && !Idle.GetIsPaused(sign) && PageOf(sign) is var page && !ForPeople.Contains(page?.GetType()));
        return sign is null ? null : $"{PageOf(sign)?.GetType().Name} waits: {string.Join(" | ", game.Names().Take(12))}";
    }

    public static string? OfBlame(Testgame game) =>
        Connection is { isAuthenticated: true, trouble: { Length: > 0 } trouble } ? trouble : Array.Find(Accusations, game.Sees);

    static UserControl? PageOf(Control sign) => sign.FindAncestorOfType<UserControl>();
}
