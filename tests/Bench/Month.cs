/*
 * Fills a data folder by really playing: a headless client and its server live through thirty
 * evenings on a clock that is set by hand. PlayInto moves the clock from evening to evening, and
 * SpendEvening does the talks first and then the games. The server writes straight into the target
 * folder, while the client's files are copied there at the end, after the client has been ended.
 */
using Avalonia.Threading;
using Game;
using Rules;
using Scenes;
using Server;
using static Scenes.Running;

/// <summary>The files of a keen player after thirty evenings of play and chat, written by the real client and the real server.</summary>
static class Month
{
    const int Days = 30;
    const int GamesADay = 5;
    const int Buddies = 40;
    const int TalksADay = 5;
    const int RepliesInATalk = 15;
    const int CoinsForAnEvening = 10_000;

    /// <summary>The last evening was yesterday. The folder is then one for the program's <c>--data</c>.</summary>
    public static void PlayInto(string data)
    {
        Drawing.Headless().SetupWithoutStarting();
        // With 30 days the evenings have the indexes 0 to 29, so the last one falls on start plus
        // 29 days, which is yesterday.
        var start = DateTimeOffset.UtcNow.AddDays(-Days);
        using var game = new Testgame(start: start, serverFile: Path.Combine(data, "server", GameServer.DatabaseFile));
        game.FrameSeconds = .25;
        game.GoHome().BefriendResidents(Buddies);
        for (int day = 0; day < Days; day++)
        {
            // Client and server are both down while the clock jumps, so each evening begins with a
            // fresh start of both.
            EndProgram(game);
            game.World.Stop();
            game.Time.SetUtcNow(start.AddDays(day).AddMinutes(1));
            game.World.Start();
            SpendEvening(game, day);
        }

        EndProgram(game);
        Copy(game.Folder, Path.Combine(data, "player-1"));
    }

    static void SpendEvening(Testgame game, int day)
    {
        game.Ads.IsOn = false;
        // Tops up what the account has left, so that stakes lost on earlier evenings cannot keep
        // it from a table.
        game.World.Set(game.Account, Server.Reward.Coins(game.Account.Coins + CoinsForAnEvening));
        game.GoHome();
        // Walks through the buddies in turn: day 7 takes numbers 35 to 39, and day 8 begins again
        // at 0.
        for (int talk = 0; talk < TalksADay; talk++)
            Talk(game, game.World.Server.Residents.All[((day * TalksADay) + talk) % Buddies]);
        // Games 0, 2 and 4 have two players, games 1 and 3 have four.
        for (int number = 0; number < GamesADay; number++)
            Play(game, players: int.IsEvenInteger(number) ? 2 : 4);
    }

    static void Talk(Testgame game, Account buddy)
    {
        game.Receive(buddy, "Good evening!");
        game.Pass(1);
        game.TapEach("Social", buddy.Name);
        for (int reply = 0; reply < RepliesInATalk; reply++)
        {
            game.SendMessage($"That was close. Shall we play game number {reply}?");
            game.Receive(buddy, "Gladly, and this time I will win it.");
            game.Pass(1);
        }

        game.TapEach("Back", "Home");
    }

    static void Play(Testgame game, int players)
    {
        game.SitDown(Mode.Quick, players).PlayUntil(() => State.board.gameEndDispalyed);
        game.PassUntil(() => game.CanTap("Home"));
        game.Tap("Home");
        game.PassUntil(() => Scenemanager.inLobby);
        game.Pass(2);
    }

    static void EndProgram(Testgame game)
    {
        game.Kill();
        Dispatcher.UIThread.RunJobs();
    }

    static void Copy(string from, string to)
    {
        foreach (string file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            // Throws if the target file exists, so the data folder must not already hold a player.
            File.Copy(file, copy);
        }
    }
}
