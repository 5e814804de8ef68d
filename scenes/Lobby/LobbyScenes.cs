/*
 * Draws the lobby from choosing a game to finding opponents, including refusals and lost answers.
 * Setup scenes go home and tap through the page; the searching scenes share Start, which stops the
 * same course after a given time. Since Start goes home by itself, anything that must affect the
 * request, such as a dropped message, is arranged before it.
 */
using Avalonia.Input;

namespace Scenes;

static class LobbyScenes
{
    [Scene("lobby-setup")]
    static void SetUp(Testgame game) => game.GoHome().SetUp("2 Players", "Blitz").TapEach("Raise the bet");

    [Scene("lobby-setup-team")]
    static void SetUpTeam(Testgame game) => game.GoHome().SetUp("Team Up", "Quick").Pass(.5);

    [Scene("lobby-setup-private")]
    static void SetUpPrivate(Testgame game) => game.GoHome().SetUp("Private").TapEach("Play in teams of two");

    [Scene("lobby-setup-poor")]
    static void TooPoor(Testgame game)
    {
        game.GoHome();
        // Set between arriving home and opening the setup, so that the setup page is built with
        // only 120 coins.
        Wallet.coins = 120;
        game.SetUp("4 Players").Pass(.5);
    }

    [Scene("lobby-rules")]
    static void RulesOfQuick(Testgame game) => game.GoHome().SetUp("2 Players", "Quick").TapEach("Rules");

    [Scene("lobby-code")]
    static void WrongCode(Testgame game)
    {
        game.GoHome().SetUp("Team Up").Tap("Join a team with a code");
        game.Pass(.4);
        game.Type("Team code", "471108");
        game.Press(PhysicalKey.Enter);
        game.Pass(.5);
    }

    /// <summary>
    /// This scene, the searching one and the found one are the same run stopped at 1, 9 and 10.5
    /// seconds.
    /// </summary>
    [Scene("lobby-team-code")]
    static void TeamCode(Testgame game) => Start(game, "Team Up", 1);

    [Scene("lobby-team-cancel")]
    static void CancelTeam(Testgame game)
    {
        TeamCode(game);
        game.TapEach("Cancel the team");
    }

    [Scene("lobby-team-searching")]
    static void TeamSearching(Testgame game) => Start(game, "Team Up", 9);

    [Scene("lobby-team-found")]
    static void TeamFound(Testgame game) => Start(game, "Team Up", 10.5);

    [Scene("lobby-versus-searching")]
    static void Searching(Testgame game) => Start(game, "2 Players", .7);

    [Scene("lobby-versus-two")]
    static void TwoFound(Testgame game) => Start(game, "2 Players", 2.33);

    [Scene("lobby-versus-four")]
    static void FourFound(Testgame game) => Start(game, "4 Players", 1.85);

    [Scene("lobby-versus-three")]
    static void ThreeFound(Testgame game)
    {
        game.GoHome();
        // Asks the lobby directly for three players, without the setup page, on a copy of the
        // usual terms.
        Lobby.lobby.joinrandomBoard(Gameterms.usual with { players = 3 });
        game.Pass(2.4);
    }

    [Scene("lobby-ended")]
    static void AlreadyEnded(Testgame game)
    {
        Searching(game);
        game.World.Wire.Cut();
        // The wait ends when the message is seen; after 30 seconds without it, PassUntil throws.
        game.PassUntil(() => game.Sees("This game has already ended."));
        game.Pass(.5);
    }

    [Scene("lobby-unanswered")]
    static void Unanswered(Testgame game)
    {
        // The drop must be in place before Start sends the request. It covers nine sendings, so
        // repeats within the 13 seconds are lost too.
        game.World.Wire.Drop("createPrivateBoard", Way.ToServer, times: 9);
        Start(game, "Private", 13);
    }

    static void Start(Testgame game, string kind, double seconds)
    {
        game.GoHome().SetUp(kind, "Blitz").TapEach("Start");
        game.Find<Layers>();
        // Half a second of the given time counts as already spent. With .7 there remain .2 s, or
        // four frames; anything up to .5 runs no frame here.
        game.Pass(seconds - .5);
    }
}
