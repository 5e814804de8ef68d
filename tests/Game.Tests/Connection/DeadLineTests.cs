/*
 * Plays deeds of the player over a line that has silently failed, and checks that each takes
 * effect once the line is back. A Deed names its event, prepares the scene, does the thing and
 * tells from the server's side or another player's whether it has arrived. The first test loses
 * everything, the second just the acknowledgements, and the third checks that an old request is
 * not repeated after a long silence.
 */
using Server;

namespace Game.Tests;

/// <summary>A cable is pulled, and for some seconds neither end knows. What the player sees done meanwhile arrives, or is told.</summary>
public sealed class DeadLineTests
{
    /// <summary>
    /// Seconds for the client to notice the cut, connect again and send what is still open.
    /// </summary>
    const double UntilAllIsSettled = 15;

    /// <summary>
    /// The keys are the names of the test cases. Three of them are repeated as InlineData below, so
    /// a new name has to be changed there too.
    /// </summary>
    static readonly Dictionary<string, Deed> Deeds = new()
    {
        ["a selected dice"] = new(
            "selectDice",
            game => With(game, "Dice", "Wood, locked", "Purchase", "Buy"),
            game => game.TapEach("Select"),
            (game, _) => game.Account.Dice != Catalogue.PlainDice),
        ["the entry to the season's event"] = new(
            "joinRamadanRank",
            game => With(game, "Rankings"),
            game => game.TapEach("Season"),
            (game, _) => game.Earn(xp: 50).World.Server.Feature<SeasonEvent>().Monthly.BestPeople(Period.Month(game.World.Server.Now), 1).Count == 1),
        ["a new name"] = new(
            "updateProfile",
            game =>
            {
                game.OpenOwnProfile();
                return With(game, "Change name");
            },
            game =>
            {
                game.Type("Your name", "Sam");
                game.TapEach("Save");
                game.Press(Avalonia.Input.PhysicalKey.Escape);
            },
            (game, _) => game.Account.Name == "Sam"),
        ["a neighbour who is asked to be a buddy"] = new(
            "requestGameBuddy",
            game =>
            {
                // The neighbour is returned because HasArrived counts what that player has been
                // sent.
                var layla = game.SitDownWithPerson();
                game.TapSeat(2);
                return layla;
            },
            game => game.TapEach("Add game buddy"),
            (game, layla) => layla!.All("gameBuddyRequested").Count == 1),
        ["a buddy who is invited"] = new(
            "challengeFriend",
            game =>
            {
                var omar = game.Buddy("Omar");
                game.Host().TapEach("Invite");
                return omar;
            },
            game => game.TapEach("Invite Omar"),
            (_, omar) => omar!.All("invitationSent").Count == 1),
        ["a guest who is sent away"] = new(
            "ejectVipBoardMember",
            game => game.OpenVipRooms().HostVipRoom("4 Players").OtherJoinsVipRoom(game.SeatedAt!),
            game => game.TapEach("Remove"),
            (_, guest) => guest!.All("vipMemberEjected").Count == 1),
    };

    /// <summary>
    /// Each deed runs against both kinds of server: six deeds make twelve cases.
    /// </summary>
    public static TheoryData<string, bool> Cases => [.. Deeds.Keys.SelectMany(name => new[] { (name, false), (name, true) })];

    [AvaloniaTheory]
    [MemberData(nameof(Cases))]
    public void What_is_done_on_a_dead_line_has_arrived_once_that_is_back(string name, bool isPlain)
    {
        var deed = Deeds[name];
        using var game = new Testgame { HasPlainServer = isPlain }.InSeason("goals").GoHome();
        var other = deed.Prepare(game);
        // Comes after Prepare, which needs a working line to set the scene.
        game.World.Wire.IsBlackHole = true;
        deed.Do(game);
        game.Pass(2);

        // Mended before it is cut, so that the line which replaces the old one can carry messages.
        game.World.Wire.Mend();
        game.World.Wire.Cut();
        game.Pass(UntilAllIsSettled);

        Assert.True(deed.HasArrived(game, other));
    }

    [AvaloniaTheory]
    [InlineData("a neighbour who is asked to be a buddy")]
    [InlineData("a buddy who is invited")]
    [InlineData("a guest who is sent away")]
    public void Where_only_the_acknowledgement_is_lost_the_others_hear_of_it_once(string name)
    {
        var deed = Deeds[name];
        using var game = Testgame.AtHome();
        var other = deed.Prepare(game);
        game.World.Wire.SwallowAcks();
        deed.Do(game);
        game.World.Wire.Cut();
        game.Pass(UntilAllIsSettled);

        // The client has sent it twice, since it heard of no success. HasArrived still asks for
        // exactly one message to the other player, so the server must recognise the repeat.
        Assert.Equal(2, game.World.Wire.Received(deed.Event).Count);
        Assert.True(deed.HasArrived(game, other));
    }

    [AvaloniaFact]
    public void What_a_server_never_acknowledges_is_not_done_again_long_afterwards()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.SwallowAcks();
        State.send("selectDice");
        // A minute without an acknowledgement is long enough for the client to let go of the
        // request; the new line after the cut must not bring it again.
        game.Pass(60);
        game.World.Wire.Cut();
        game.Pass(5);

        Assert.Single(game.World.Wire.Received("selectDice"));
    }

    /// <summary>
    /// Taps the keys in order. The null says that the deed concerns no other player.
    /// </summary>
    static ScriptedPlayer? With(Testgame game, params string[] keys)
    {
        game.TapEach(keys);
        return null;
    }

    /// <param name="Prepare">Brings the other whom the deed is about, if it is about anybody.</param>
    sealed record Deed(string Event, Func<Testgame, ScriptedPlayer?> Prepare, Action<Testgame> Do, Func<Testgame, ScriptedPlayer?, bool> HasArrived);
}
