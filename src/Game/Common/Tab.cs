namespace Game;

/// <summary>The tabs of the lobby, in the order of the bar.</summary>
public enum Tab
{
    home,
    dice,
    rewards,
    shop,
    social,
}
