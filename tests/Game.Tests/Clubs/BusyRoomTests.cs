/*
 * Puts a club room under load, once with many voices at the same time and once with a long stream
 * of chat lines. The first test measures in game time how soon a new tone reaches the speaker, the
 * second how much managed memory a long stay adds. Both enter the same room with residents and
 * bring in a second player, Ann, who sings or writes.
 */
namespace Game.Tests;

public class BusyRoomTests
{
    const int Megabyte = 1024 * 1024;

    /// <summary>
    /// Three minutes of game time by default, sixty when the variable is set to 1.
    /// </summary>
    static readonly int Minutes = Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 60 : 3;

    [AvaloniaFact]
    public void Among_fifteen_voices_a_new_tone_is_heard_within_a_fifth_of_a_second()
    {
        using var game = new Testgame { ResidentsLiveInRooms = true }.EnterRoom("Poets' Garden");
        var ann = game.OtherEntersRoom();
        // IndexOf(null) finds the first free seat. With Ann on it, the 14 residents in the choir
        // make fifteen voices.
        game.OtherSits(ann, game.ServerRoom.Seats.ToList().IndexOf(null));
        game.DoInClubs(() => Assert.Equal(14, game.World.Server.Feature<Server.RoomResidents>().StartChoirs()));
        ann.Room.UsesHeadphones = true;
        // Frames of a hundredth of a second are fine enough to measure delays against a lower
        // bound of .02.
        game.FrameSeconds = .01;

        // The tones lie above all that residents hum.
        List<double> delays = [];
        for (double hertz = 2_000; hertz <= 3_600; hertz += 400)
        {
            Assert.False(game.Speaker.Plays(hertz));
            ann.Sing(hertz);
            delays.Add(game.PassUntil(() => game.Speaker.Plays(hertz), atMost: 1));
            game.Pass(.3);
        }

        // Five tones from 2,000 to 3,600 hertz give five delays, and the middle one is judged, so
        // a single slow tone does not decide.
        Assert.InRange(delays.Order().ElementAt(delays.Count / 2), .02, .2);
    }

    /// <summary>The list is full before the first look, so every later row must push one out.</summary>
    [AvaloniaFact]
    public void A_long_stay_leaves_memory_flat()
    {
        using var game = new Testgame { ResidentsLiveInRooms = true }.EnterRoom("Poets' Garden");
        var ann = game.OtherEntersRoom();
        game.FrameSeconds = .25;
        int lines = 0;
        void Stay(int minutes)
        {
            for (var end = game.Time.GetUtcNow().AddMinutes(minutes); game.Time.GetUtcNow() < end; lines++)
            {
                game.OtherWrites(ann, $"line {lines}");
                game.Find<ClubroomView>();
                Avalonia.Threading.Dispatcher.UIThread.RunJobs();
            }

            // The test's own records of messages are emptied before memory is measured, or they
            // would be counted as growth of the game.
            game.World.Wire.Forget();
            ann.Player.Wire.Forget();
            ann.Player.Forget();
        }

        Stay(2);
        long before = GC.GetTotalMemory(forceFullCollection: true);
        Stay(Minutes);
        long grown = GC.GetTotalMemory(forceFullCollection: true) - before;

        Assert.True(grown < 8 * Megabyte, $"{grown / 1024} KB more after {lines} lines");
        Assert.Equal(RoomChatListView.mostRows, RoomChatListView.instance.rows.Count);
        Assert.Equal(0, game.Find<ClubroomView>().talk.SideOf(RoomChatListView.mostRows - 1));
    }
}
