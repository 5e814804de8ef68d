namespace Game.Tests;

/// <summary>The club server has done what was asked, and its answer comes late or never.</summary>
public class LostClubAnswerTests
{
    const string NoAnswer = "The club server did not answer. Please try again.";
    const string NoVoice = "This server has no voice, so nobody can talk or write here.";
    const double SecondsOfDoubt = 30;

    static readonly Dictionary<string, (Func<Testgame> Reach, string[] Keys, Func<Testgame, bool> IsShown)> Deeds = new()
    {
        ["clubCreated"] = (() => new Testgame().GoToClubs().TapInClubs("My clubs"), ["Create your club"], game => game.CanTap("Enter")),
        ["clubFollowed"] = (() => new Testgame().EnterClub(), ["Follow"], game => game.CanTap("Join")),
        ["clubJoined"] = (() => new Testgame().EnterClub().TapInClubs("Follow"), ["Join", "Join"], game => game.CanTap("Joined")),
        ["clubUnjoined"] = (
            () => new Testgame().EnterClub().TapInClubs("Follow", "Join", "Join"), ["Joined", "Unjoin"], game => game.CanTap("Join")),
        ["itemPurchased"] = (
            () => new Testgame().EnterOwnClub().DoInClubs(Clubshopui.instance.openClubShop).TapInClubs("Coral Reef"),
            ["Purchase"],
            game => game.CanTap("Select")),
        ["clubUpdated"] = (Rename, ["Save"], game => Clubchatmanager.instance.chatdata?.name == "Lucky Sixes" && !game.CanTap("Save")),
    };

    public static MatrixTheoryData<string, double> Cases => new(Deeds.Keys, [13, double.PositiveInfinity]);

    [AvaloniaTheory]
    [MemberData(nameof(Cases))]
    public void What_was_done_is_shown_and_never_called_failed(string answer, double delay)
    {
        var (reach, keys, isShown) = Deeds[answer];
        using var game = reach();
        if (double.IsInfinity(delay))
            game.World.Wire.Drop(answer, times: 1);
        else
            game.World.Wire.Delay(answer, delay, times: 1);
        game.TapEach(keys);

        for (double waited = 0; waited < SecondsOfDoubt; waited++)
        {
            game.Pass(1);
            Assert.False(game.Sees(NoAnswer), $"It is called failed after {waited} s.");
        }

        Assert.True(isShown(game), string.Join(" | ", game.Names()));
        Assert.Equal(game.Account.Diamonds, Wallet.diamonds);
    }

    [AvaloniaFact]
    public void A_join_that_fails_is_not_blamed_on_the_voice_that_the_server_lacks()
    {
        using var game = new Testgame().GoToClubs();
        game.World.Wire.Answer("/voice/ticket", 404, "");
        game.EnterClub().TapInClubs("Follow");
        game.World.Wire.Drop("joinClub", times: 1);
        game.TapEach("Join", "Join");
        game.Pass(5);

        game.PassUntil(() => game.Sees(NoAnswer) || game.Sees(NoVoice), atMost: 20);
        Assert.False(game.Sees(NoVoice));
        game.Pass(1);
        Assert.True(game.Sees(NoAnswer));
    }

    static Testgame Rename()
    {
        var game = new Testgame().EnterOwnClub().DoInClubs(Clubprofile.instance.openClubProfilePanel).TapInClubs("Change club name");
        game.Type("Club name", "Lucky Sixes");
        return game;
    }
}
