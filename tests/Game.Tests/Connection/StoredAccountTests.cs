/*
 * Damages the stored files of a guest account between two starts and checks that the account
 * returns, or that a new one can be begun without destroying the old secret. RestartWith kills the
 * game, causes the trouble, launches again and returns an action that undoes it. The tests decide
 * when to call that action, which is how they tell recovery from mere survival.
 */
namespace Game.Tests;

/// <summary>The guest account hangs on two files and a folder. A start at which they can't be read must not cost it.</summary>
public sealed class StoredAccountTests
{
    const string Question = "The files that open your account can't be read";

    [AvaloniaTheory]
    [InlineData("keys missing", false)]
    [InlineData("keys missing", true)]
    [InlineData("keys unusable", false)]
    [InlineData("keys unusable", true)]
    [InlineData("both files locked", false)]
    [InlineData("both files locked", true)]
    public void The_game_says_so_and_is_back_in_the_account_once_they_can(string trouble, bool quitsMeanwhile)
    {
        using var game = Testgame.AtHome();
        string account = game.Account.Id;
        var mend = RestartWith(game, trouble);
        if (trouble == "both files locked")
            game.Tap("Play as guest");
        game.Pass(3);
        Assert.True(game.Sees(Question));

        // Killing comes before mending and launching after it, so one case recovers at a fresh
        // start and the other must do so while running.
        if (quitsMeanwhile)
            game.Kill();
        mend();
        if (quitsMeanwhile)
            game.Launch();

        game.ExpectUsableHome();
        Assert.Equal(account, game.Account.Id);
    }

    [AvaloniaTheory]
    [InlineData("file missing")]
    [InlineData("file locked")]
    public void The_spare_file_stands_in(string trouble)
    {
        using var game = Testgame.AtHome();
        string account = game.Account.Id;

        var mend = RestartWith(game, trouble);

        game.ExpectUsableHome();
        Assert.Equal(account, game.Account.Id);
        // Mended after the check, so the account was reached while the first file was still out of
        // use.
        mend();
    }

    [AvaloniaFact]
    public void Who_has_lost_the_keys_for_good_can_begin_anew_and_the_old_secret_is_still_kept()
    {
        using var game = Testgame.AtHome();
        string account = game.Account.Id;
        string secret = Device.Preferences.GetText("deviceId");
        // The returned action is dropped on purpose: these keys don't come back.
        RestartWith(game, "keys missing");

        game.Tap("New account");
        game.PassUntil(() => Connection.isLobbyLoaded, 3);
        game.Pass(1);

        Assert.NotEqual(account, game.Account.Id);
        Assert.Contains(secret, File.ReadAllText(Path.Combine(game.Folder, "preferences.json")));
    }

    /// <returns>What ends the trouble.</returns>
    static Action RestartWith(Testgame game, string trouble)
    {
        // The game must be gone before its files are moved or locked, and the trouble must be
        // there before the launch reads them.
        game.Kill();
        var mend = trouble.StartsWith("keys") ? TakeKeysAway(game, trouble == "keys unusable") : SpoilFiles(game, trouble);
        game.Launch().Pass(1.5);
        return mend;
    }

    /// <summary>
    /// Moves the keys aside instead of deleting them, so that they can return. When blocked, an
    /// empty file takes the folder's name, and no folder can be made there.
    /// </summary>
    static Action TakeKeysAway(Testgame game, bool isPlaceBlocked)
    {
        string keys = Path.Combine(game.Folder, "keys");
        Directory.Move(keys, keys + ".away");
        if (isPlaceBlocked)
            File.WriteAllText(keys, "");
        return () =>
        {
            // Whatever now stands at that place has to go first, because Directory.Move fails if
            // its target exists.
            new DataFolder(game.Folder).Delete("keys");
            Directory.Move(keys + ".away", keys);
        };
    }

    static Action SpoilFiles(Testgame game, string trouble)
    {
        if (trouble == "file missing")
            File.Delete(Path.Combine(game.Folder, "preferences.json"));
        // The wildcard takes in the spare file too. After "file missing" nothing matches, so no
        // lock is held and the returned action does nothing. ToList opens the files at once, and
        // they stay locked until disposed.
        var locks = Directory.GetFiles(game.Folder, trouble == "both files locked" ? "preferences*.json" : "preferences.json")
            .Select(file => File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            .ToList();
        return () => locks.ForEach(file => file.Dispose());
    }
}
