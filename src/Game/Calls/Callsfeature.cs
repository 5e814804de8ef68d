/*
 * Adds the component that starts calls when the board is joined, or the reminder when the lobby
 * is; other scenes add nothing.
 */
namespace Game;

/// <summary>Seeing and hearing each other at a board.</summary>
public sealed class Callsfeature : IFeature
{
    public void joinScene(Scene scene)
    {
        if (scene == Scene.board)
        {
            GameLoop.Add(new Boardcalls(Uicontroller.uicontroller!, Zozigamecontroller.luocontroller!));
        }
        else if (scene == Scene.lobby)
        {
            GameLoop.Add(new Callreminder());
        }
    }
}
