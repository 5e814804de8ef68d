namespace Game;

public static class Levelxp
{
    /// <summary>The total of experience points with which a level is finished.</summary>
    public static long getNextLevelXp(int currentLevel) => currentLevel < 0 ? 0 : 5L * (currentLevel + 1) * (currentLevel + 2);
}
