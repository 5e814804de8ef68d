using Avalonia.Controls;

namespace Game.Tests;

/// <summary>Notices a page that opens by itself after the player has turned away: the answer to a request that was given up has opened it.</summary>
sealed class PageWatch(Life life)
{
    /// <summary>They come with a game, whatever the player does.</summary>
    static readonly Type[] MayCome =
        [typeof(VersusView), typeof(JoincoverView), typeof(TeamcodeView), typeof(ResultView), typeof(GameendofferView), typeof(PropsofferView)];

    readonly HashSet<Type> _known = [];
    bool _hasTurnedAway, _wasOnBoard;

    public string? Opened { get; private set; }

    static IEnumerable<Type> Pages => Client.window.layers.Children.OfType<Layers.Sheet>()
        .Where(sheet => sheet.Level is Level.Room or Level.Tray or Level.Question)
        .Select(sheet => sheet.View is ContentControl { Content: UserControl inner } ? inner.GetType() : sheet.View.GetType());

    /// <param name="turnsAway">The player wants nothing more of what was open.</param>
    public void NoteDeed(bool turnsAway)
    {
        _hasTurnedAway = turnsAway;
        _known.Clear();
        _known.UnionWith(MayCome);
    }

    public void Watch()
    {
        // Whose game is over finds the next one laid ready.
        if (_wasOnBoard && Scenemanager.inLobby)
            _known.Add(typeof(GametypeView));
        _wasOnBoard = Scenemanager.onBoard;
        if (!_hasTurnedAway || Opened is not null)
            return;
        bool isPopup = State.anyQueuePanelActive || Adstep.isOnScreen;
        foreach (var page in Pages.Where(page => !_known.Contains(page)).ToList())
        {
            _known.Add(page);
            if (!isPopup && life.SecondsSinceDeed > 1)
                Opened = $"{page.Name} has opened by itself.";
        }
    }
}
