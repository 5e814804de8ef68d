/*
 * Shows the board's screen, the dialogs over it, the waiting room and the results. The scenes
 * reach a state in three ways: by playing through Testgame, by setting client state such as
 * State.board and Withdrawmanager directly, or by Hear, which delivers a server message with its
 * JSON. Results come from Finish or from Announce, which fixes the order of the seats. Some scenes
 * run another scene first and go on from where it stops, so a change to Season, Invite or TwoWon
 * reaches those as well.
 */
using Rules;

namespace Scenes;

static class ScreenScenes
{
    /// <summary>
    /// A piece of JSON and not a whole object: it opens with a comma because Announce gets it as
    /// more, to follow other fields.
    /// </summary>
    const string Points = ""","nuzoPoints":{"first":12,"second":6,"third":3},"gameTime":400""";

    [Scene("screen-board")]
    static void Board(Testgame game)
    {
        game.GoHome();
        State.circularMessageFromServer = "Double prizes all weekend long!";
        game.SitDown(Mode.Arrow, players: 4).Arrange(new Turn(0), [[5, 57, 20], [14], [8, 30], [41]]).Pass(4);
        game.Hear("xpsUpdated", """{"locationId":0,"reward":{"xps":3}}""").Hear("xpsUpdated", """{"locationId":2,"reward":{"xps":12}}""");
        game.Pass(.5);
    }

    [Scene("screen-info")]
    static void Info(Testgame game) => game.GoHome().SitDown(Mode.Quick, players: 4, isTeam: true, seat: 1).TapEach("Mode, bet and prize");

    [Scene("screen-season")]
    static void Season(Testgame game)
    {
        // The season is switched on at the server before the player goes home, so the client meets
        // it from the beginning.
        game.World.Server.Commands.SetSeason(true);
        game.GoHome().World.Server.Commands.GiveBoardSkin(game.Account, Server.Catalogue.EventBoard);
        game.SitDown().Roll(6);
        game.Hear("xpsUpdated", """{"locationId":2,"reward":{"xps":4}}""").Hear("ramadanRankStarsUpdated", """{"quantity":5}""");
        game.Pass(.5);
    }

    [Scene("screen-earned")]
    static void Earned(Testgame game)
    {
        Season(game);
        // Seats 0 and 2 are the ones taken when two play.
        foreach (int seat in (int[])[0, 2])
        {
            // Single throws unless exactly one Seatbanners is among the components, so the board
            // must be open by now.
            game.Act(() => GameLoop.Current.Components.OfType<Seatbanners>().Single().displayBannerForScores(seat, 1));
            // The JSON ends in two braces of its own. With three dollar signs they stay plain
            // text, and a value needs three braces around it.
            game.Hear("xpsUpdated", $$$"""{"locationId":{{{seat}}},"reward":{"xps":9}}""");
        }

        game.Pass(1);
    }

    [Scene("screen-leave")]
    static void Leave(Testgame game) => game.GoHome().SitDown().TapEach("Leave the game");

    [Scene("screen-leaving")]
    static void Leaving(Testgame game)
    {
        // The request to leave is lost on the wire, so no answer ends the leaving and the screen
        // stays in that state.
        game.GoHome().SitDown().World.Wire.Drop("leaveBoard");
        // The terms are replaced by a changed copy. This and the two values below must be set
        // before the dialog opens, as they describe what leaving costs.
        State.board.terms = State.board.terms with { isPrivate = true };
        Withdrawmanager.instance.isLoyal = true;
        Withdrawmanager.instance.losingNPPrivate = 3;
        game.TapEach("Leave the game");
        game.TapEach("Leave");
    }

    [Scene("screen-settings")]
    static void Settings(Testgame game) => game.GoHome().SitDown().TapEach("Settings");

    [Scene("screen-ended")]
    static void Ended(Testgame game) => game.GoHome().SitDown().Hear("notInGame").Pass(1.4);

    [Scene("screen-elsewhere")]
    static void Elsewhere(Testgame game) => game.GoHome().SitDown().Hear("multipleConnectionsDetected").Pass(.4);

    [Scene("waiting-alone")]
    static void Alone(Testgame game) => game.GoHome().Host("Blitz");

    [Scene("waiting-teams")]
    static void Teams(Testgame game)
    {
        game.GoHome().Host("Quick", inTeams: true).Admit("Abdulrahman");
        game.Admit("سلمى");
    }

    [Scene("waiting-teams-ready")]
    static void TeamsReady(Testgame game) => game.GoHome().Host(inTeams: true).Pass(13);

    [Scene("waiting-no-friends")]
    static void NoFriends(Testgame game)
    {
        Invite(game);
        game.TapEach("Friends");
    }

    [Scene("waiting-invite")]
    static void Invite(Testgame game)
    {
        game.GoHome().BefriendResidents(4).Host().Click(game.Find<WaitingroomView>().inviteButton);
        // The list of friends takes a while to arrive, so the scene waits for a resident's name
        // before it lets the last .6 seconds run.
        game.PassUntil(() => game.Sees("Layla"));
        game.Pass(.6);
    }

    /// <summary>
    /// The inviter's id is read from the server's first resident, the same kind of player that was
    /// just befriended, and so is not written out here.
    /// </summary>
    [Scene("waiting-invited")]
    static void Invited(Testgame game) => game.GoHome().BefriendResidents(1).Hear(
        "invitationSent", $$"""{"code":123456,"inviter":"{{game.World.Server.Residents.All[0].Id}}","modeType":"arrow","betAmount":1500}""")
        .Pass(.5);

    [Scene("result-two-won")]
    static void TwoWon(Testgame game) => LetConfettiFall(game.GoHome().SitDown().Finish());

    [Scene("result-rating")]
    static void Rating(Testgame game)
    {
        TwoWon(game);
        game.Pass(1.5);
        Genericbanner.banner.hideNotificationBanner("The code was copied.");
        game.Pass(.5);
    }

    /// <summary>
    /// Announce takes the seats from the first place to the last: [2, 0] puts the player's own seat
    /// 0 behind seat 2. The second list goes by place and adds up to 100.
    /// </summary>
    [Scene("result-two-lost")]
    static void TwoLost(Testgame game) => game.GoHome().SitDown().Announce([2, 0], [100, 0]).Pass(2.5);

    [Scene("result-team-lost")]
    static void TeamLost(Testgame game) => game.GoHome().SitDown(players: 4, isTeam: true).Announce([2, 1], [100, 0]).Pass(2.5);

    [Scene("result-three-lost")]
    static void ThreeLost(Testgame game) => game.GoHome().SitDown(players: 3).Announce([2, 1, 0], [60, 40]);

    [Scene("result-long-names")]
    static void LongNames(Testgame game)
    {
        // One long name in Latin letters and one in Arabic, so that both directions of writing are
        // tried in the same result.
        game.GoHome().Host().Admit("Abdulrahman Al-Mansouri");
        game.Admit("عبد الرحمن بن محمد الهاشمي");
        game.TapEach("Start");
        // Set after the start and before Announce, so that the result is built with both values
        // and with the points.
        Withdrawmanager.instance.isWithdrawEnabled = true;
        Withdrawmanager.instance.isLoyal = true;
        game.Announce([2, 1, 0], [60, 40], more: Points);
    }

    [Scene("result-four-points")]
    static void FourWithPoints(Testgame game)
    {
        game.GoHome().SitDown(players: 4);
        Withdrawmanager.instance.isWithdrawEnabled = true;
        Withdrawmanager.instance.isLoyal = true;
        // The stars are heard before the result, while the game is still on.
        game.Hear("xpsUpdated", """{"locationId":0,"reward":{"xps":7}}""").Announce([0, 1, 2, 3], [50, 35, 15], more: Points);
        LetConfettiFall(game);
    }

    [Scene("result-team")]
    static void Team(Testgame game) => LetConfettiFall(game.GoHome().SitDown(players: 4, isTeam: true).Finish());

    [Scene("result-team-partner-left")]
    static void PartnerLeft(Testgame game)
    {
        // Seat 2 is the partner of seat 0. The argument is worked out after the chain before it,
        // so the server's board exists when its player is looked up.
        game.GoHome().SitDown(players: 4, isTeam: true).ServerBoard.Leave(game.ServerBoard.PlayerAt(2)!);
        LetConfettiFall(game.Finish());
    }

    [Scene("result-early")]
    static void Early(Testgame game) => LetConfettiFall(game.GoHome().SitDown(players: 4).Finish());

    [Scene("result-shared")]
    static void Shared(Testgame game) =>
        game.GoHome().AsMember().SitDown(players: 4).Announce([1, 0, 2, 3], [50, 35, 15]).TapEach("Share");

    /// <summary>It falls only while somebody looks.</summary>
    static void LetConfettiFall(Testgame game)
    {
        game.Find<Confetti>();
        game.Pass(1.3);
    }
}
