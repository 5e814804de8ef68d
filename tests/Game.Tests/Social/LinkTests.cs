/*
 * Follows invitation links from the moment they are opened, pasted or shared until they seat a
 * player, store a referral or are refused. A test usually makes the link from a board hosted in
 * the test world, hands it to the client and lets game time pass until a question or a page
 * appears. The wire between client and server is bent beforehand to delay, drop or replace
 * answers. Where LinksElsewhere is given a list, links to other servers are gathered there, so a
 * test can see what would have been followed.
 */
using Avalonia.Input;

namespace Game.Tests;

public sealed class LinkTests
{
    public enum Moment
    {
        BeforeTheLogin,
        WithoutAConnection,
        BeforeTheCatalogue,
        AtHome,
        Pasted,
    }

    /// <summary>
    /// Crosses the five moments with both board kinds, which makes ten cases; a new moment joins by
    /// itself but also needs its branch in Open.
    /// </summary>
    public static MatrixTheoryData<Moment, bool> Moments => new(Enum.GetValues<Moment>(), [false, true]);

    [AvaloniaTheory]
    [MemberData(nameof(Moments))]
    public void A_link_leads_to_its_board_however_early_it_comes_and_asks_before_the_bet(Moment moment, bool isTeam)
    {
        using var game = new Testgame().Launch();
        var host = game.World.Join();
        string link = game.LinkToBoardOf(host, isTeam: isTeam);
        var board = game.World.Server.Boards.Of(host.Account)!;
        board.CancelPlan();
        Open(game, link, moment);

        game.PassUntil(() => game.Sees(isTeam ? "Join this team?" : "Join this game?"), 12);
        Assert.True(game.Sees("Entry: 500"));
        // The question must stand before any seat is taken: the server still knows no such player
        // on the board, and only the tap on Join changes that.
        Assert.Null(board.PlayerOf(game.Account));
        game.Tap("Join");
        game.PassUntil(() => Lobby.lobby.isSeated, 1);
        Assert.NotNull(board.PlayerOf(game.Account));
        game.PassUntil(() => Scenemanager.onBoard);
        // A link that waited for the login, the connection or the catalogue may be handled again
        // when these arrive, so exactly one join request has to reach the server.
        Assert.Single(game.World.Wire.Received(isTeam ? "joinTeam" : "joinPrivateBoard"));
    }

    /// <summary>
    /// Each case breaks one rule of the form. Examples are a letter after the digits (game12a), a
    /// number beyond the 32-bit range (game99999999999), a digit that is Unicode but not ASCII
    /// (game٣), an encoded line break (%0A), encoded slashes that would climb out of the folder, a
    /// path that does not begin with deepLinks, and a scheme other than http or https, also when it
    /// is wrapped in the link parameter.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("http://x/deepLinks/game")]
    [InlineData("http://x/deepLinks/game12a")]
    [InlineData("http://x/deepLinks/game-1")]
    [InlineData("http://x/deepLinks/game99999999999")]
    [InlineData("http://x/deepLinks/game٣")]
    [InlineData("http://x/deepLinks/game1%0A")]
    [InlineData("http://x/more/deepLinks/team1")]
    [InlineData("http://x/deepLinks/id")]
    [InlineData("http://x/deepLinks/id..%2F..")]
    [InlineData("http://x/?link=file:%2F%2F%2FdeepLinks%2Fgame1")]
    [InlineData("http://x/l/0123456789abcdef")]
    [InlineData("http://x/l/..%2FbuildInfo.json")]
    [InlineData("file:///deepLinks/game1")]
    [InlineData("")]
    public void A_broken_link_is_refused_and_changes_nothing(string link)
    {
        using var game = Testgame.Launched().OpenLink(link);
        game.Pass(.6);

        Assert.True(game.Sees("This link can't be opened.") && game.CanTap("Play as guest"));
        Assert.Equal("", State.referralId);
    }

    [AvaloniaTheory]
    [InlineData("(See HTTP://x/deepLinks/idfriend).")]
    [InlineData("http://x/deepLinks/idfriend,")]
    public void What_stands_round_a_link_in_a_sentence_is_no_part_of_it(string text)
    {
        using var game = Testgame.Launched().OpenLink(text);
        game.Pass(.6);
        Assert.Equal("friend", State.referralId);
    }

    /// <summary>
    /// The code is put in for {0}, once in a plain path and once in a percent-encoded link
    /// parameter. Neither the id=7 query nor the strange host may matter.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("https://elsewhere.test/deepLinks/game{0}?id=7")]
    [InlineData("https://elsewhere.test/?si=&link=https:%2F%2Felsewhere.test%2FdeepLinks%2Fgame{0}")]
    public void Only_the_path_counts_and_a_free_board_needs_no_question(string form)
    {
        using var game = Testgame.AtHome();
        // The last six characters of the link are the board's code. With a bet of 0 there is
        // nothing to ask, so the client goes straight to the board.
        string code = game.LinkToBoardOf(game.World.Join(), bet: 0)[^6..];

        game.OpenLink(form.Replace("{0}", code)).PassUntil(() => Scenemanager.onBoard, 4);

        // Whatever host the link names, the client's own requests stay with the server it is
        // connected to.
        Assert.All(game.World.Wire.Links, link => Assert.Equal(game.World.Address.Authority, link.Address.Authority));
    }

    [AvaloniaTheory]
    [InlineData("http://127.0.0.1:5080/l/7", true)]
    [InlineData("http://192.0.2.7:4580/l/7", false)]
    public void The_host_reads_how_to_let_friends_in_if_their_computers_can_not_follow_the_link(string link, bool isWarned)
    {
        using var game = new Testgame { CommandForFriends = "./play --serve 0.0.0.0:4580" }.GoHome();
        game.World.Wire.Answer("/shortLinks", 200, $$"""{"shortLink":"{{link}}"}""");

        game.TapEach("Social", "Game buddies", "Invite and earn", "WhatsApp");

        Assert.True(game.Sees(link));
        Assert.Equal(isWarned, game.Sees("This link works only on this computer."));
    }

    [AvaloniaFact]
    public void The_game_may_live_in_a_folder_of_its_host()
    {
        using var game = new Testgame();
        // The file must be there before Launch, or the client would start without this website
        // address.
        File.WriteAllText(Path.Combine(game.Folder, "addresses.json"), """{"website":"https://host.test/zozi"}""");
        game.Launch();

        var link = new Gamelink(Linkkind.team, "4711");
        Assert.Equal("https://host.test/zozi/deepLinks/team4711", link.deepLink);
        // Both forms have to lead back to an equal link although the website's own path, /zozi,
        // stands before deepLinks. The comparison is by value, since read builds new links.
        Assert.Equal((link, link), (Gamelink.read(new(link.deepLink)), Gamelink.read(new(link.longForm))));
    }

    /// <summary>
    /// Each row gives the link, the name shown and the address followed. The first loses its query
    /// and fragment. In the second, bank.test is only user information before the @, so friend.test
    /// is named as the real host. In the third, the path comes from the wrapped link but the host
    /// from the outer one, so site.test is dropped.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("http://friend.test:4580/l/0123456789abcdef?token=7#8", "friend.test:4580", "http://friend.test:4580/l/0123456789abcdef")]
    [InlineData("https://bank.test@friend.test/zozi/deepLinks/team4711", "friend.test/zozi", "https://friend.test/zozi/deepLinks/team4711")]
    [InlineData("http://friend.test/?si=&link=https:%2F%2Fsite.test%2FdeepLinks%2Fida1", "friend.test", "http://friend.test/deepLinks/ida1")]
    public void An_invitation_of_another_server_says_whose_it_is_and_leads_there_with_nothing_but_its_own_path(
        string link, string name, string followed)
    {
        List<Linkorigin> followedElsewhere = [];
        using var game = new Testgame { LinksElsewhere = followedElsewhere }.Launch();
        string question = $"This invitation is from {name}. Play there?";
        game.OpenLink(link).PassUntil(() => game.Sees(question), 5);
        // Refusing follows nothing and is not remembered: the same link opened again must raise
        // the same question.
        game.TapEach("No");
        Assert.False(game.Sees(question));
        Assert.Empty(followedElsewhere);

        game.OpenLink(link).PassUntil(() => game.Sees(question), 5);
        game.TapEach("Play");

        Assert.Equal(followed, Assert.Single(followedElsewhere).address);
        // The referral belongs to the other server, so following it must leave none behind in this
        // client.
        Assert.Equal("", State.referralId);
    }

    [AvaloniaFact]
    public void An_invitation_names_the_address_that_friends_can_reach_also_where_no_short_link_is_made()
    {
        using var game = new Testgame();
        // The handler is added before going home, so the rules that the client receives on the way
        // already carry the address.
        game.World.Server.Rules.Writing += (_, rules) => rules["addressForOthers"] = "http://192.0.2.7:4580";
        game.GoHome();

        var link = Gamelink.ofReferral();

        Assert.StartsWith("http://192.0.2.7:4580/deepLinks/id", link.deepLink);
        Assert.StartsWith("http://192.0.2.7:4580/?", link.longForm);
    }

    [AvaloniaFact]
    public void A_server_knows_its_own_links_under_any_name()
    {
        using var game = new Testgame { LinksElsewhere = [] }.GoHome();
        string link = game.LinkToBoardOf(game.World.Join());
        string? made = null;
        // The shortening runs beside the test, and game time has to pass before its result is set.
        State.Run(async () => made = await Shortlinks.shorten(Gamelink.read(new(link))!));
        game.PassUntil(() => made is not null);

        // Only host and port are swapped, so the client cannot know the link by its address.
        // Asking about the board, and not about another server, shows that it was recognised by
        // its key.
        game.OpenLink(made!.Replace(game.World.Address.Authority, "192.0.2.7:4580")).PassUntil(() => game.Sees("Join this game?"), 3);
    }

    /// <summary>
    /// The loopback address would lead this player to their own computer, not to the host's, so an
    /// explanation replaces the usual offer to play there.
    /// </summary>
    [AvaloniaFact]
    public void An_invitation_that_only_the_hosts_computer_can_follow_is_not_offered_on_another()
    {
        List<Linkorigin> followed = [];
        using var game = new Testgame { LinksElsewhere = followed }.GoHome();
        game.World.Wire.Answer("/", 0);

        game.OpenLink("http://127.0.0.1:4581/l/0123456789abcdef").PassUntil(() => game.Sees("works only on the computer that made it"), 5);

        Assert.False(game.Sees("This invitation is from"));
    }

    [AvaloniaFact]
    public void Before_the_login_too_the_hosts_own_long_link_is_no_other_servers()
    {
        using var game = new Testgame { LinksElsewhere = [] }.Launch();
        const string Link = "http://192.0.2.7:4580/deepLinks/idfriend";
        // The stubbed page names the very link that was opened, which lets the client take the
        // strange address for its own server's. The referral is then stored without a question.
        game.World.Wire.Answer("/deepLinks/idfriend", 200, $"Zozi Nuzo\n\n./play {Link}\n");

        game.OpenLink(Link).Pass(1);

        Assert.Equal("friend", State.referralId);
    }

    /// <summary>
    /// The client's own server is not needed to offer a friend's: with the wire offline the
    /// question still comes, and Play follows the link once.
    /// </summary>
    [AvaloniaFact]
    public void A_server_that_is_down_keeps_nobody_from_a_friends()
    {
        List<Linkorigin> followed = [];
        using var game = new Testgame { LinksElsewhere = followed }.GoHome();
        game.World.Wire.IsOffline = true;
        game.Pass(3);

        game.OpenLink("http://friend.test/l/0123456789abcdef").PassUntil(() => game.CanTap("Play"), 6);
        game.TapEach("Play");

        Assert.Single(followed);
    }

    /// <summary>
    /// A server can be off in two ways: a proxy in front answers 502, or nothing answers at all.
    /// Both must lead to waiting, not to a refusal of the link.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_invitation_from_a_server_that_is_off_says_so_until_it_is_back(bool hasProxy)
    {
        using var game = new Testgame().Launch();
        const string Key = "0123456789abcdef";
        if (hasProxy)
            game.World.Wire.Answer($"/shortLinks/{Key}", 502);
        game.World.Wire.IsOffline = !hasProxy;

        game.OpenLink($"{game.World.Address}l/{Key}").Pass(5);
        // The notice names the server by scheme and host, so the player can tell which one is
        // being waited for.
        Assert.Contains(game.Names(), text => text.StartsWith($"Please wait\n{game.World.Address.Scheme}://{game.World.Address.Host}"));

        // The link is not opened a second time. The client has to keep trying by itself and pick
        // up the answer within 20 seconds, after which no trouble may remain on show.
        game.World.Wire.Answer($"/shortLinks/{Key}", 200, """{"link":"http://x/deepLinks/idfriend"}""");
        game.World.Wire.IsOffline = false;
        game.PassUntil(() => State.referralId == "friend", atMost: 20);
        Assert.Equal("", Connection.trouble);
    }

    [AvaloniaFact]
    public void A_join_is_repeated_every_five_seconds_until_it_is_refused()
    {
        using var game = Testgame.AtHome();
        // As the terms are never acknowledged, the question gives only a general sentence about
        // the bet instead of the amount.
        game.World.Wire.SwallowAcks("sendBoardTerms");
        game.World.Wire.Drop("joinPrivateBoardError", times: 2);
        game.OpenLink("http://x/deepLinks/game4711").PassUntil(() => game.Sees("The bet will be taken from your coins."), 3);
        game.TapEach("Join");
        Assert.True(game.Sees("Joining Game Please Wait....."));

        // Two refusals are dropped, so the requests go out at about 0, 5 and 10 seconds and only
        // the third is answered, which puts the message near ten seconds.
        Assert.InRange(game.PassUntil(() => game.Sees("Failed to Join Game")), 9.8, 10.4);
        // Six seconds are longer than one interval, so a fourth request would show up in the count
        // if the refusal did not end the repeating.
        game.Pass(6);
        Assert.Equal(3, game.World.Wire.Received("joinPrivateBoard").Count);
        Assert.True(game.CanTap("2 Players"));
    }

    [AvaloniaFact]
    public void No_means_no_and_a_link_never_takes_a_player_from_a_board()
    {
        using var game = Testgame.AtHome();
        string link = game.LinkToBoardOf(game.World.Join());
        game.OpenLink(link).Pass(.5);
        game.TapEach("No");
        // The same link is opened again, now by a player who hosts a board of their own. It gets
        // advice instead of a question, and in neither round may a join request go out.
        game.Host().OpenLink(link).Pass(.5);

        Assert.True(game.Sees("Open the link again when you are back on the home page."));
        Assert.Empty(game.World.Wire.Received("joinPrivateBoard"));
    }

    [AvaloniaTheory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void A_shared_code_is_a_link_that_leads_back_to_it_short_or_long(bool serverShortens, bool inTeams)
    {
        using var game = Testgame.AtHome().Host(inTeams: inTeams);
        // Without valid tokens the server does not shorten for this player, so the shared text has
        // to carry the long form.
        if (!serverShortens)
            game.World.Server.Tokens.RevokeAll(game.Account);
        game.TapEach("Share", "Save");

        // Saving writes the shared text into the documents folder, and Single also proves that it
        // was written once.
        string text = File.ReadAllText(Assert.Single(Directory.GetFiles(Device.OwnFolder(Environment.SpecialFolder.MyDocuments))));
        string link = Gamelink.addressIn(text)!;
        Assert.Equal($"Let's Play Zozi Nuzo,Join My {(inTeams ? "Team" : "Private")} Game By Clicking The Link below :D \n {link}", text);
        Assert.Equal(serverShortens, link.Contains("/l/"));
        Gamelink? target = null;
        State.Run(async () => target = await Shortlinks.resolve(State, link));
        game.Pass(.2);
        // Short or long, the link must resolve to the same target, and a team board's code is
        // shared as a game link too.
        Assert.Equal(new(Linkkind.game, $"{game.ServerBoard.Code}"), target);
    }

    /// <summary>
    /// The greetings are translated before they are pasted, so this guards the finding of a link
    /// within the game's own texts in both languages.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(Language.english)]
    [InlineData(Language.arabic)]
    public void The_games_own_invitations_are_followed_where_a_code_is_asked_for(Language language)
    {
        using var game = new Testgame();
        game.Launch(preferences => preferences.SetInt(Words.preference, (int)language)).GoHome();
        (string Greeting, string Link, string Answer)[] invitations =
        [
            ("Try Zozi Nuzo its Awesome :D ", $"{game.World.Address}deepLinks/idfriend", "This invitation is for new players."),
            ("Let's Play Zozi Nuzo,Join My Private Game By Clicking The Link below :D ", game.LinkToBoardOf(game.World.Join()), "Join this game?"),
            ("Let's Play Zozi Nuzo,Join My Team Game By Clicking The Link below :D ", game.LinkToBoardOf(game.World.Join(), isTeam: true), "Join this team?"),
        ];
        game.TapEach("Team Up");
        foreach (var (greeting, link, answer) in invitations)
        {
            game.TapEach("Join a team with a code");
            game.Paste($"{Words.of(greeting)}\n {link}");
            game.Tap("OK");
            game.PassUntil(() => game.Sees(answer), 6);
            // Closes the reply so that the next round can open the code box again.
            game.Press(PhysicalKey.Escape);
            game.Pass(.5);
        }
    }

    /// <summary>
    /// Brings the link to the client at the given moment and returns while the reply may still be
    /// outstanding; the caller waits for it.
    /// </summary>
    static void Open(Testgame game, string link, Moment moment)
    {
        if (moment is Moment.AtHome or Moment.Pasted)
            game.GoHome();
        if (moment == Moment.Pasted)
        {
            game.TapEach("Private", "Join with a code");
            // Another site's address stands before the invitation, so taking simply the first link
            // in the text would fail.
            game.Paste($"I watch https://films.test/1\nLet's play :D \n {link}\nSee you");
            game.Tap("OK");
            return;
        }

        // The rules arrive after four seconds, while only three pass below, so the link is opened
        // before they are there.
        if (moment == Moment.BeforeTheCatalogue)
            game.World.Wire.Delay("rulesSent", 4);
        // The wire is off only while the link is opened and three seconds pass. Switching it on
        // again afterwards does no harm in the other cases.
        game.World.Wire.IsOffline = moment == Moment.WithoutAConnection;
        game.OpenLink(link).Pass(3);
        game.World.Wire.IsOffline = false;
    }
}
