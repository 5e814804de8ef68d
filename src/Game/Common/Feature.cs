namespace Game;

/// <summary>What a feature brings to life, and for how long. <see cref="Client"/> lists the features.</summary>
public interface IFeature
{
    /// <summary>Once. What is made here outlives both restarts in place.</summary>
    void startForRun()
    {
    }

    /// <summary>What is made here outlives the restart for a maintenance, and is made anew after a logout.</summary>
    void startForSignIn()
    {
    }

    /// <summary>What is made here is made anew by both restarts, together with <c>state</c> and <c>connection</c>.</summary>
    void startForConnection()
    {
    }

    /// <summary>The scene's own components stand. What is added here ends with the scene.</summary>
    void joinScene(Scene scene)
    {
    }
}
