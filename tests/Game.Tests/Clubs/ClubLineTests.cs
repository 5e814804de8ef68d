/*
 * Tests the separate connection the clubs use: when it opens and closes, how its requests are
 * spaced, and what happens when it breaks. The wire is told to drop, delay or cut messages of
 * LineKind.Club, and its record Delivered shows the order and time of what was sent. Room is the
 * client's idea of where the player is, game.ClubRooms the server's, and tests on entering and
 * leaving check that both agree. SettleClubs is called before the final checks wherever requests
 * may still be waiting their turn.
 */
using Avalonia.Input;

namespace Game.Tests;

public class ClubLineTests
{
    const string NoAnswer = "The club server did not answer. Please try again.";
    const string Waiting = "Waiting for clubs data.";

    static Clubsdata? Room => Clubchatmanager.instance.chatdata;

    [AvaloniaFact]
    public void Clubs_are_on_the_screen_at_once_and_the_line_lives_only_as_long_as_the_scene()
    {
        using var game = Testgame.AtHome();
        Assert.False(game.World.Wire.IsOpen(LineKind.Club));

        game.Tap("Clubs");
        // A request leaves no sooner than 1.3 seconds after opening, as the next test shows, so
        // clubs seen within .3 cannot have come as an answer.
        Assert.InRange(game.PassUntil(() => game.CanTap("Tea and Sixes")), 0, .3);

        game.Pass(.5);
        game.Press(PhysicalKey.Escape);
        game.Pass(1.5);
        Assert.False(game.World.Wire.IsOpen(LineKind.Club));
        // The promotion belongs to the lobby and stays, while the club components leave with their
        // scene.
        Assert.Equal([nameof(Clubspromotion)], game.ComponentNames().Where(name => name.Contains("Club")));
        Assert.Null(Clubsdatamanager.instance);
    }

    [AvaloniaFact]
    public void Requests_leave_more_than_the_gap_apart_and_the_players_own_go_before_the_catalogues()
    {
        using var game = Testgame.AtHome();
        game.Tap("Clubs");
        var opened = game.Time.GetUtcNow();
        game.Pass(.2);
        game.Tap("Hot");
        game.SettleClubs();

        var sent = game.World.Wire.Delivered.Where(message => message is { Line: LineKind.Club, Way: Way.ToServer }).ToList();
        // The tap on Hot comes after the scene has opened and still overtakes the catalogue
        // request.
        Assert.Equal(["fetchHotClubs", "fetchClubStoreCard"], sent.Take(2).Select(message => message.Name));
        Assert.Equal("{}", sent[0].Body.Json);
        // The moment of opening is put in front, so the wait before the first request is checked
        // like the gaps between the others.
        var moments = sent.Select(message => message.At).Prepend(opened).ToList();
        Assert.All(moments.Zip(moments.Skip(1)), pair => Assert.InRange((pair.Second - pair.First).TotalSeconds, 1.3, 1.45));
    }

    [AvaloniaFact]
    public void The_gap_is_neither_shorter_nor_longer_for_a_game_that_rests()
    {
        using var game = Testgame.AtHome();
        game.Tap("Clubs");
        game.SettleClubs();
        game.FrameSeconds = .01;
        // A resting game must keep the same gap, and so must one that is woken by input while
        // requests are still queued.
        game.Rests = true;
        game.Pass(2.1);

        string[] names = ["first", "second", "third"];
        foreach (string name in names)
            Clubsconnection.instance.fireEvent(name);
        GameLoop.Current.NoteInput();
        game.Pass(4);

        var moments = game.World.Wire.Delivered.Where(message => names.Contains(message.Name)).Select(message => message.At).ToList();
        Assert.Equal(names.Length, moments.Count);
        // The range is narrower than in the test before, which the frames of .01 seconds make
        // possible.
        Assert.All(moments.Zip(moments.Skip(1)), pair => Assert.InRange((pair.Second - pair.First).TotalSeconds, 1.3, 1.33));
    }

    [AvaloniaTheory]
    [InlineData("Tea and Sixes", "visitClub")]
    [InlineData("Random join", "joinRandomClub")]
    [InlineData("Explore some clubs", "fetchAllClubs")]
    [InlineData("Egypt", "fetchAllClubs")]
    [InlineData("My clubs", "fetchMyClub")]
    [InlineData("Create your club", "createMyClub")]
    public void A_request_that_is_never_answered_covers_the_page_for_a_while_and_can_be_made_again(string key, string request)
    {
        using var game = new Testgame().GoToClubs();
        // These two keys are on the page of the player's own clubs, which has to be opened first.
        if (key is "Explore some clubs" or "Create your club")
            game.TapInClubs("My clubs");
        game.World.Wire.Drop(request, times: 1);

        game.Tap(key);
        game.Pass(1);
        Assert.True(game.Sees(request == "createMyClub" ? "Creating Club Please Wait." : Waiting));
        // One second has passed already, so the player waits between nine and eleven seconds
        // before being told.
        Assert.InRange(game.PassUntil(() => game.Sees(NoAnswer)), 8, 10);
        game.SettleClubs();
        Assert.False(game.Sees(Waiting));

        // The covered page must be usable again, and entering another club proves it.
        game.TapInClubs("Hot", "Explore", "Night Beats");
        Assert.Equal("Night Beats", Room?.name);
    }

    [AvaloniaTheory]
    [InlineData("visitClub")]
    [InlineData("clubVisiter")]
    [InlineData("tokenAuthenticated")]
    [InlineData("clubStoreTheme")]
    public void A_cut_in_any_step_of_entering_still_ends_in_the_room(string step)
    {
        using var game = Testgame.AtHome();
        // Set before the clubs are opened, because tokenAuthenticated already comes while the line
        // is being set up.
        game.World.Wire.CutAt(step);
        game.Tap("Clubs");
        game.PassUntil(() => game.CanTap("Tea and Sixes"));
        game.TapInClubs("Tea and Sixes");
        game.SettleClubs();

        Assert.Equal("Tea and Sixes", Room?.name);
        // The client may believe it is inside while the server does not, so both are compared.
        Assert.Equal(Room?._id, game.ClubRooms.RoomOf(game.Account)?.Club.Id);
        Assert.True(Clubshopmanager.instance.themes.isHeld);
        Assert.False(game.Sees(NoAnswer));
    }

    [AvaloniaTheory]
    [InlineData("cut")]
    [InlineData("sleep")]
    [InlineData("restart")]
    public void After_a_loss_the_player_is_back_in_the_room_before_anything_else_is_sent(string loss)
    {
        using var game = new Testgame().EnterClub();
        // The line stays down until Mend, which leaves time to queue a request and to sleep or
        // restart the server in between.
        game.World.Wire.TakeDown(LineKind.Club);
        game.Pass(.5);
        Assert.True(game.Sees("Connecting Please Wait.."));
        // Queued while the line is down. It must wait until the player has been let into the room
        // again.
        Clubsconnection.instance.fireEvent("fetchHotClubs");
        if (loss == "sleep")
            game.Sleep(20);
        if (loss == "restart")
            game.World.Restart();
        // Cleared so that the first delivery found below belongs to the new connection.
        game.World.Wire.Forget();
        game.World.Wire.Mend();
        game.SettleClubs();

        Assert.Equal("visitClub", game.World.Wire.Delivered.First(message => message is { Line: LineKind.Club, Way: Way.ToServer }).Name);
        Assert.Equal(Room!._id, game.ClubRooms.RoomOf(game.Account)?.Club.Id);
    }

    [AvaloniaTheory]
    [InlineData("on the way back into it")]
    [InlineData("with a farewell that was lost")]
    public void Whoever_has_left_a_room_is_not_taken_back_into_it(string moment)
    {
        using var game = new Testgame().EnterClub();
        string id = Room!._id;
        if (moment == "on the way back into it")
        {
            // The delayed welcome keeps the return unfinished, so that the player leaves while
            // isEntering is still true.
            game.World.Wire.Delay("clubVisiter", .5, times: 1);
            game.World.Wire.Cut(LineKind.Club);
            game.PassUntil(() => Clubentry.instance.isEntering);
        }

        game.World.Wire.Drop("leaveClub", times: moment == "with a farewell that was lost" ? 1 : 0);
        game.Tap("Leave the room");
        game.Pass(2);
        // If the farewell was lost, the server still has the player in the room. A state message
        // naming that room is sent by hand, and the client must not follow it but get the player
        // out on the server as well.
        if (game.ClubRooms.RoomOf(game.Account) is not null)
            game.World.Wire.Send("clubsStateSent", $$"""{"visitorClubId":"{{id}}"}""", LineKind.Club);
        game.SettleClubs();
        Assert.Null(Room);
        Assert.Null(game.ClubRooms.RoomOf(game.Account));
    }

    [AvaloniaFact]
    public void A_visitor_of_a_club_that_is_deleted_is_told_and_lands_in_the_directory()
    {
        using var game = new Testgame().GoToClubs();
        // A second player founds the club, so that it can be deleted while the visitor is inside.
        var owner = game.OtherEntersClub("48102", "Ann");
        game.OtherSays(owner, "createMyClub");
        game.EnterClub("Ann");

        game.OtherSays(owner, "deleteClub");
        game.PassUntil(() => game.Sees("This club is closed."));
        game.SettleClubs();
        Assert.Null(Room);
        Assert.True(game.CanTap("Random join"));
    }

    [AvaloniaFact]
    public void While_the_club_server_is_away_a_key_leads_home()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.TakeDown(LineKind.Club);
        game.TapEach("Clubs", "Back to the lobby");
        Assert.True(Scenemanager.inLobby);
    }

    [AvaloniaFact]
    public void The_clubs_stay_open_when_the_players_token_runs_out()
    {
        using var game = Testgame.AtHome().EnterClub();
        // The refused token belongs to the game's main connection. The club line must outlive it
        // without a message to the player.
        game.World.Server.Commands.Refuse(game.Account);
        game.Pass(10);

        Assert.False(game.Sees("The clubs can't be reached right now."));
        Assert.True(game.World.Wire.IsOpen(LineKind.Club));
    }

    [AvaloniaFact]
    public void A_maintenance_leads_out_of_the_room_and_the_clubs_work_again_after_it()
    {
        using var game = new Testgame().EnterClub();
        game.World.Server.Commands.BeginMaintenance();
        game.PassUntil(() => Scenemanager.inLobby);
        game.World.Server.Commands.EndMaintenance();
        // Coming back after a maintenance may take long, hence the limit of 120.
        game.PassUntil(() => game.CanTap("Clubs"), 120);
        game.EnterClub("Night Owls");
    }

    [AvaloniaFact]
    public void The_promotion_comes_once_after_a_few_games_and_leads_to_the_clubs()
    {
        using var game = new Testgame();
        // The popup has to be allowed by name before the game starts, or the test could not wait
        // for it.
        game.AllowedPopups.Add(Popup.clubPromotionPanel);
        game.GoHome().Pass(1);
        Assert.False(game.Sees("Visit the clubs"));

        game.Account.Stats.GamesPlayed = Clubspromotion.gamesBefore;
        // The profile is sent twice with enough games played, and the promotion must still be
        // queued once. The empty queue and the two tracked events below prove it.
        game.World.Server.Profiles.SendOwn(game.Account);
        game.World.Server.Profiles.SendOwn(game.Account);
        game.Pass(1);
        game.TapEach("Visit the clubs", "Back");
        game.Pass(2);
        Assert.Empty(State.panelsQueue.FindAll(entry => entry.name == Popup.clubPromotionPanel));
        Assert.Equal(["clubpromo_panel_displayed", "clubbtn_promopanel"], game.Tracked().Where(name => name.Contains("promo")));
    }
}
