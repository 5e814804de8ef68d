namespace Game;

// From the seat into the board scene.
public sealed partial class Joinattempt
{
    const double boardOverdue = 6;

    /// <summary>The bet is paid by now: a store that can't be reached must not keep the player from the game.</summary>
    const double longestCatalogueWait = 8;

    Routine? opening, watching;

    /// <summary>The board scene has been asked for. It is asked for once in a game.</summary>
    public bool sceneLoadingStarted { get; private set; }

    public bool isOpening => sceneLoadingStarted || opening is { IsRunning: true };

    /// <summary>A private team's board opens with its first list of players.</summary>
    public bool privateteamBoardCreated { get; set; }

    public void openBoard(bool waitsForCatalogue) => openBoardAfter(() => Task.CompletedTask, waitsForCatalogue);

    /// <summary>Opens the board when the given wait is over, in place of any earlier one.</summary>
    public void openBoardAfter(Func<Task> wait, bool waitsForCatalogue = true)
    {
        if (sceneLoadingStarted)
            return;
        opening?.Stop();
        opening = Run(async () =>
        {
            await wait();
            await loadSceneCall(waitsForCatalogue);
        });
    }

    static void saveUTCforSceneLoad() =>
        Storedmoment.writeNow("utconsceneload");

    /// <summary>The one door into the board scene, from wherever the player is.</summary>
    async Task loadSceneCall(bool waitsForCatalogue)
    {
        sceneLoadingStarted = true;
        saveUTCforSceneLoad();
        // What has arrived together with the start may call the game off.
        await NextFrame();
        await Until(() => !waitsForCatalogue || !Shopdoor.awaitsCatalogue, longestCatalogueWait);
        Lobby.lobby.lastOpenedBoardId = state.board.boardId;
        Unheardgame.open();
        if (!Scenemanager.onBoard)
            Scenemanager.load(Scene.board);
    }

    /// <summary>No answer is sent twice, so when the board is overdue the player asks for its state and rejoins it.</summary>
    void watchForTheBoard()
    {
        watching?.Stop();
        watching = Run(async () =>
        {
            await Seconds(boardOverdue);
            while (!isOpening && !Scenemanager.onBoard)
            {
                Whereabouts.ask();
                await Seconds(boardOverdue);
            }
        });
    }
}
