/*
 * Plays sign-in, sign-out and their failures against the simulated server and checks what the
 * client keeps, shows and sends. The tests act through Testgame, steer answers through
 * game.World.Wire and then read the client's static state, such as Connection, Wallet and State.
 * Since that state outlives a change of identity, Holders searches the live components and static
 * fields of the client for texts of the previous player. Values of an identity have to be read
 * before logging out, because afterwards they are gone or belong to someone else.
 */
using System.Collections;
using System.Reflection;
using System.Text;

namespace Game.Tests;

public sealed class IdentityTests
{
    [AvaloniaFact]
    public void From_guest_to_signed_in_to_another_identity_to_signed_out_nothing_is_left_over()
    {
        using var game = Testgame.AtHome();
        // Taken as a guest and compared after two identities, to show that no component was left
        // behind or lost.
        var components = game.ComponentNames();
        string guest = Connection.getuserId();
        game.World.Set(game.Account, Server.Reward.Xp(7));

        game.SignInAsNew("Layla Firstplayer");
        // The guest's id and 7 points survive the sign-in: the account is kept and gains an
        // identity.
        Assert.Equal((guest, 7, true), (Connection.getuserId(), Wallet.xps, Connection.fbLogin));
        Assert.Equal(game.Account.Coins, Wallet.coins);
        Assert.Contains(".txt", State.myAvatar);
        // Skips the lobby request of the guest; exactly one more must follow, and that one carries
        // the friends.
        Assert.NotEmpty(Assert.Single(game.World.Wire.Received("loadLobby").Skip(1))["fbFriends"].Items);
        // Friends and another player's profile are loaded on purpose, so that there is more state
        // which logging out has to clear.
        State.requestFriends();
        Userprofile.panel.open(new(game.World.Server.Residents.All[0].Id, "", null));
        game.Pass(.5);
        game.TapEach("Back");
        string[] traces = [guest, "Layla Firstplayer", game.Account.Username, Connection.getToken()];
        // Proves that the search does find these texts while the player is signed in; without
        // this, the empty results below would mean nothing.
        Assert.NotEmpty(Holders(traces));

        game.LogOut();
        Assert.Empty(Holders(traces));
        game.SignInAsNew("Omar", Testgame.Apple);

        // Searched again after the next sign-in, in case signing in brings back something of the
        // first player.
        Assert.Empty(Holders(traces));
        Assert.Equal((0, "Omar", null), (Wallet.xps, Wallet.username, State.myAvatar));
        Assert.Equal((0, 0), (State.facebookfriends.Count, State.genericRanksUserInstance.Count));
        Assert.Equal(components, game.ComponentNames());
        game.ExpectUsableHome();

        game.LogOut();
        game.Kill();
        game.Launch().Pass(2);
        // The game is ended and launched anew, so being logged out must have been stored and not
        // only held in memory.
        Assert.True(game.CanTap("Play as guest"));
        // The first guest's account became Layla's, so playing as a guest now has to open a
        // different one.
        Assert.NotEqual(guest, game.GoHome().Account.Id);
    }

    [AvaloniaTheory]
    [InlineData(Testgame.Facebook)]
    [InlineData(Testgame.Apple)]
    public void A_signed_in_player_is_remembered_and_outlasts_a_rejected_token(string way)
    {
        using var game = Testgame.Launched();
        game.Pass(1);
        string id = game.SignInAsNew("Layla", way).Account.Id;
        // Read while the player is signed in, since it is looked up by the social id that
        // Connection holds now.
        string key = Signinkeys.keyOf(Connection.socialId);
        Assert.DoesNotContain("singin_guest_success_start", game.Tracked());
        game.Kill();
        // Empties the record of requests, so that the check below sees only those of the second
        // launch.
        game.World.Wire.Forget();

        game.Launch().ExpectUsableHome();
        // The player is restored from what the client remembers, without asking the sign-in
        // service.
        Assert.DoesNotContain(game.World.Wire.Requests, call => call.Address.AbsolutePath.StartsWith("/signin", StringComparison.Ordinal));
        // Refuses the account's token while the game runs; the player must stay at home with the
        // same id.
        game.World.Server.Commands.Refuse(game.Account);
        game.Pass(1);
        game.ExpectUsableHome();

        Assert.Equal(id, Connection.getuserId());
        game.Kill();
        var files = Directory.EnumerateFiles(game.Folder, "*", SearchOption.AllDirectories);
        // Latin1 turns each byte into one character, so binary files can be searched too. The key
        // must not stand in any file of the game's folder in plain form.
        Assert.DoesNotContain(files, file => Encoding.Latin1.GetString(File.ReadAllBytes(file)).Contains(key));
    }

    [AvaloniaFact]
    public void The_key_opens_the_account_on_a_second_machine_whose_guest_waits_meanwhile()
    {
        using var game = Testgame.AtHome();
        string guest = Connection.getuserId();
        var person = new ServicePerson(game.World, "Layla");
        // Signing in elsewhere first creates the account that the key has to lead to here.
        string? elsewhere = person.SignIn("the-first-machine-0123")["id"].Text;

        game.OpenSignIn();
        // The id alone is tried first and must be refused; only the key opens the account.
        game.Type("Your sign-in key", person.Id);
        game.TapEach("Open");
        Assert.True(game.Sees("This key opens no account here."));
        game.Type("Your sign-in key", person.Key);
        game.SignInBy("Open");

        Assert.Equal(elsewhere, Connection.getuserId());
        // Unlike a guest who signs in for the first time, this guest keeps an account of their
        // own, but the client must hold no trace of it while Layla plays.
        Assert.Empty(Holders([guest]));
        Assert.Equal("facebook", Assert.Single(game.World.Wire.Received("updateProfile"))["imageSource"].Text);
        Assert.NotEqual("", game.Account.Picture);
        game.LogOut();
        // After logging out, the same guest is there again.
        Assert.Equal(guest, game.GoHome().Account.Id);
        game.OpenSignIn();
        // The machine now knows Layla, so she returns to her account without typing the key.
        Assert.Equal(elsewhere, game.SignInBy("Continue as Layla").Account.Id);
    }

    [AvaloniaTheory]
    [InlineData("/users/createToken")]
    [InlineData("/signin/me")]
    [InlineData(null)]
    public void Cancel_and_failure_leave_the_guest_untouched(string? failingPath)
    {
        using var game = Testgame.AtHome();
        // The last two values are what a guest must show for the login state and fbLogin; the
        // others are read now and must be the same afterwards. Connection itself is included, so
        // exchanging it would be noticed.
        var before = (Connection, Connection.getuserId(), Connection.getToken(), Wallet.coins, "yes", false);
        game.OpenSignIn();
        game.Type("Your name", "Layla");
        game.TapEach("Create");
        if (failingPath is not null)
        {
            game.World.Wire.Answer(failingPath, 500);
            game.TapEach("Continue");
            Assert.True(game.Sees("Facebook Login is not working right now"));
        }

        game.TapEach("Close", "Close");

        Assert.Equal(before, (
            Connection, Connection.getuserId(), Connection.getToken(), Wallet.coins, Connection.getGuestLoginState(), Connection.fbLogin));
        Assert.Null(game.Account.Identity);
        // Expected after a cancel just as after a failure.
        Assert.Contains("singin_fb_failed_settings", game.Tracked());
        game.ExpectUsableHome();
    }

    /// <summary>
    /// One lost answer lets a second attempt succeed; with 99, repeating the request does not help.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(Testgame.Facebook, 1)]
    [InlineData(Testgame.Apple, 1)]
    [InlineData(Testgame.Facebook, 99)]
    [InlineData(Testgame.Apple, 99)]
    public void Whoever_is_signed_in_though_the_answer_was_lost_never_reads_that_it_failed(string way, int lostAnswers)
    {
        using var game = Testgame.AtHome();
        var wire = game.World.Wire;
        game.OpenSignIn(way);
        game.Type("Your name", "Layla");
        game.TapEach("Create");
        // Has to be set before Continue is tapped, or the real answer would get through.
        wire.Answer("/users/createToken", 502, times: lostAnswers);
        game.Tap("Continue");
        game.PassUntil(() => wire.Requests[^1].Address.AbsolutePath == "/users/createToken");
        // Hands the same request to the server directly. The server thus signs the player in,
        // although the client was told 502.
        game.World.Server.Answer(wire.Requests[^1]);

        game.PassUntil(() => !game.Sees("Signing in"), atMost: 31);

        // Neither the offer to sign in nor the error may be on the screen, since both would deny a
        // sign-in that took place.
        Assert.False(game.CanTap(way) || game.Sees("is not working right now"));
        Assert.Equal(("Layla", true), (game.Account.Name, Connection.isSocialLogin));
    }

    [AvaloniaFact]
    public void A_key_that_still_offers_the_sign_in_logs_nobody_out_unasked()
    {
        using var game = Testgame.AtHome().SignInAsNew("Layla");

        // Calls the sign-in directly while the player is signed in already. It may offer to log
        // out but must not do so by itself.
        game.Act(() => Main.main_!.loginWithFacebook(Signinplace.benefits));
        game.Pass(.5);

        Assert.True(Connection.fbLogin);
        game.TapEach("Log out");
        Assert.False(Connection.fbLogin);
    }

    [AvaloniaFact]
    public void Who_only_listens_learns_that_a_name_is_lacking_and_that_there_is_a_key_to_keep()
    {
        using var game = Testgame.AtHome();
        game.OpenSignIn();
        game.TapEach("Create");
        // Leaves time for the screen reader to finish before its last words are read.
        game.Pass(20);
        Assert.Equal("Please enter your name", game.ScreenReader.Said[^1]);

        game.Type("Your name", "Layla");
        game.TapEach("Create");
        game.Pass(20);
        // The last two utterances must be the field's name and then its explanation, in this
        // order.
        Assert.Equal(["Your sign-in key", "This computer remembers it. Keep a copy and show it to nobody: whoever has it can open your account."], game.ScreenReader.Said.TakeLast(2));
    }

    [AvaloniaFact]
    public void Refused_friends_do_not_stop_a_sign_in_and_each_board_event_is_heard_once_after_it()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Answer("/signin/me/friends", 403);
        game.SignInAsNew("Layla").SitDown();
        int lines = 0;
        // Subscribed after signing in and sitting down, so only the one line sent below is
        // counted.
        Uicontroller.uicontroller!.lineShown += _ => lines++;

        // Single holds because the board has exactly one player who is no person.
        game.Hear(game.ServerBoard.Players.Single(player => !player.IsPerson).Seat, "Hello");
        game.Pass(.5);

        // If signing in had hooked up the board events a second time, one line would be shown
        // twice.
        Assert.Equal(1, lines);
        Assert.Equal(Connection.socialId, State.board.playerAt(0)!.raw["FB"]["id"].Text);
    }

    [AvaloniaFact]
    public void A_player_whose_account_was_deleted_elsewhere_is_logged_out_and_never_lands_in_a_guest()
    {
        using var game = Testgame.AtHome().SignInAsNew("Layla");
        game.World.Server.Accounts.Delete(game.Account);
        // The connection is cut so that the client has to come back with an account that no longer
        // exists.
        game.World.Wire.Cut();

        game.PassUntil(() => game.CanTap("Play as guest"));

        Assert.True(game.Sees("Please sign in again."));
        // No accounts at all: the client must not have made a guest in place of the deleted
        // player.
        Assert.Equal(0, game.World.Server.Database.Number("SELECT COUNT(*) FROM accounts"));
    }

    /// <summary>The ways from a living component or a static field of the client to a text that holds one of these.</summary>
    static List<string> Holders(string[] traces)
    {
        // DeclaredOnly fits the walk over base types below: private fields of a base type are
        // found only by asking that type, and none is listed twice.
        const BindingFlags Any = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var client = typeof(Main).Assembly;
        // Static fields of an open generic type have no value to read, so such types are left out,
        // as are those with "<" in their name.
        var statics = client.GetTypes().Where(type => !type.ContainsGenericParameters && !type.Name.Contains('<'))
            .SelectMany(type => type.GetFields(Any | BindingFlags.Static))
            .Select(field => ($"{field.DeclaringType!.Name}.{field.Name}", field.GetValue(null)));
        var living = GameLoop.Current.Components.Select(part => (part.GetType().Name, (object?)part));
        // A queue makes the search breadth first, so the way reported for an object is one with
        // the fewest steps. A way grows by ".field" or "[]" at each step.
        Queue<(string Way, object? Thing)> open = new(living.Concat(statics));
        // By reference, so that two equal but separate objects are both searched, while cycles
        // still end.
        HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
        List<string> found = [];
        while (open.TryDequeue(out var next))
        {
            // Dead components are about to go and do not count as holders. Avalonia's own objects
            // are not entered.
            if (next.Thing is null or Component { IsAlive: false } or Avalonia.AvaloniaObject || !seen.Add(next.Thing))
                continue;
            // A part of the text is enough, so a name within a longer sentence or payload is found
            // too.
            if (next.Thing is string or Payload && traces.Any(next.Thing.ToString()!.Contains))
                found.Add(next.Way);
            // Sets of strings are named separately because HashSet does not implement the
            // non-generic ICollection.
            if (next.Thing is ICollection or IReadOnlySet<string>)
                ((IEnumerable)next.Thing).Cast<object?>().ToList().ForEach(item => open.Enqueue((next.Way + "[]", item)));
            // Fields are opened only for the client's own types and for pairs, which keeps the
            // search out of the framework's internals. The walk ends at the first base type that
            // is neither.
            for (var type = next.Thing.GetType(); type is not null && (type.Assembly == client || IsPair(type)); type = type.BaseType)
            {
                foreach (var field in type.GetFields(Any | BindingFlags.Instance))
                    open.Enqueue(($"{next.Way}.{field.Name}", field.GetValue(next.Thing)));
            }
        }

        return found;
    }

    /// <summary>
    /// Entries of a dictionary come out as key-value pairs; these and tuples are not the client's
    /// types but may hold its texts.
    /// </summary>
    static bool IsPair(Type type) => type.Name.StartsWith("KeyValuePair", StringComparison.Ordinal) || type.Name.Contains("Tuple");
}
