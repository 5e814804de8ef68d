/*
 * Checks that late answers to a finished upload cannot disturb the next one, for the own picture
 * and for a club's. Table lists the cases, and the test plays each of them twice through Play,
 * once without and once with the late answers, and compares the two outcomes. Play makes both
 * uploads on the wire of a Testgame; Answer forges the late replies and UploadOf finds the upload
 * in question. The undisturbed run serves as the expected result.
 */
namespace Game.Tests;

/// <summary>Two uploads, one after the other. The answers to the first come twice, in any order, while the second is under way.</summary>
public class CrossedUploadTests
{
    const string OwnAtHome = "the own, at home";
    const string OwnInClubs = "the own, in the clubs";
    const string OfClub = "the club's";

    /// <summary>Whose picture, how the first upload ends, how the second does, and whether the server names them in its answers.</summary>
    public static TheoryData<string, string, string, bool> Table()
    {
        var table = new TheoryData<string, string, string, bool>();
        foreach (string whose in (string[])[OwnAtHome, OwnInClubs, OfClub])
        {
            foreach (string first in (string[])["taken", "lost", "answer lost", "panel closed"])
                table.Add(whose, first, "taken", true);
            table.Add(whose, "answer lost", "taken", false);
        }

        foreach (string whose in (string[])[OwnAtHome, OwnInClubs])
        {
            table.Add(whose, "taken", "refused", true);
            table.Add(whose, "answer lost", "refused", true);
            table.Add(whose, "taken", "refused", false);
        }

        return table;
    }

    /// <summary>
    /// The late answers hold both orders of success and refusal, two of each. Besides matching the
    /// quiet run, the second upload must be taken just when the case says so, and the gems on
    /// screen must equal the server's.
    /// </summary>
    [AvaloniaTheory]
    [MemberData(nameof(Table))]
    public void The_second_ends_as_if_no_late_answer_had_come(string whose, string first, string second, bool isNamed)
    {
        var undisturbed = Play(whose, first, second, isNamed, lateAnswers: []);
        var disturbed = Play(whose, first, second, isNamed, ["taken", "refused", "refused", "taken"]);

        Assert.Equal(undisturbed, disturbed);
        Assert.Equal((second == "taken", disturbed.Gems), (disturbed.IsTaken, disturbed.GemsShown));
    }

    static Outcome Play(string whose, string first, string second, bool isNamed, string[] lateAnswers)
    {
        using var game = Open(whose, isNamed);
        var wire = game.World.Wire;
        var (request, answer) = whose == OfClub ? ("updateClub", "clubUpdated") : ("updateProfile", "profileUpdated");
        // A count of 0 leaves the wire as it is, so one statement serves all cases: lost drops the
        // request, answer lost only the reply.
        wire.Drop(first == "lost" ? request : answer, times: first is "lost" or "answer lost" ? 1 : 0);
        wire.Delay(answer, seconds: 4, times: first == "panel closed" ? 1 : 0);
        game.Tap("Upload Free");
        // The id is noted now, because UploadOf may later give the second upload.
        string? firstId = UploadOf(whose)!.id;
        if (first == "panel closed")
            game.TapEach("Close");
        else
            AwaitEnd(game, whose);

        ChoosePicture(game, whose, 2);
        AwaitEnd(game, whose);
        // With no gems left on the server the second upload is refused. The refused cases begin
        // with an upload that reached the server and used up the free one.
        if (second == "refused")
            game.World.Set(game.Account, Server.Reward.Diamonds(0));
        // The success answer of the second upload takes three seconds, while four late answers
        // need only 0.8, so they arrive in its midst. Forget clears the record, so that the count
        // of 1 below means the second request.
        wire.Delay(answer, seconds: 3, times: 1);
        wire.Forget();
        game.Tap(game.CanTap("Upload Free") ? "Upload Free" : "Upload for 10");
        game.PassUntil(() => wire.Received(request).Count == 1);
        foreach (string late in lateAnswers)
        {
            Answer(game, whose, late, firstId);
            game.Pass(.2);
        }

        AwaitEnd(game, whose);
        game.Pass(8);
        // The late refusal opens a notice that the quiet run does not have. Closing the notices
        // lets both runs be compared by the names on screen.
        while (game.Sees("Too late") || game.Sees("Not enough Gems"))
            game.TapEach("Close");
        return new(
            UploadOf(whose)!.isTaken,
            game.Account.Picture,
            Path.GetFileName(State.userImageURLTxt),
            game.Clubs.OwnedBy(game.Account)?.Picture,
            Path.GetFileName(Clubsdatamanager.instance?.myClub?.picture.Split('#')[0]),
            game.Account.Diamonds,
            Wallet.diamonds,
            string.Join(" | ", game.Names()));
    }

    static Testgame Open(string whose, bool isNamed)
    {
        var game = new Testgame();
        // The edits must be in place before the client goes home or to the club, since the profile
        // it gets there tells it whether answers carry upload ids.
        foreach (string told in (string[])["profileSent", "profileUpdated"])
            game.World.Wire.Edit(told, profile => profile["takesUploadIds"] = isNamed);
        if (whose == OwnAtHome)
            game.GoHome();
        else
            game.EnterOwnClub();
        ChoosePicture(game, whose, 1);
        return game;
    }

    /// <summary>The panel has closed by itself only after a success.</summary>
    static void ChoosePicture(Testgame game, string whose, int avatar)
    {
        if (!game.CanTap("Avatar 1"))
        {
            if (!game.CanTap("Change"))
                game.Act(whose == OfClub ? Clubprofile.instance.openClubProfilePanel : Userprofile.panel.openUserProfile);
            game.Pass(Testgame.ClubGap);
            game.TapEach(whose == OfClub ? "Change club picture" : "Change picture");
        }

        game.PickAvatar(avatar);
    }

    /// <summary>
    /// The late success names 1.txt while the second upload chose avatar 2, so a wrongly accepted
    /// answer shows in the outcome. The bodies lack their outer braces so that the id can be added.
    /// Refusals come on the main line, and successes do so only for a player at home.
    /// </summary>
    static void Answer(Testgame game, string whose, string answer, string? firstId)
    {
        var (eventName, body) = (answer, whose) switch
        {
            ("refused", _) => ("errorMessageSent", "\"message\":\"Too late\",\"isPanelVisible\":true,\"isButtonVisible\":true"),
            (_, OfClub) => ("clubUpdated", "\"picture\":\"http://a.test/1.txt\""),
            _ => ("profileUpdated", "\"image\":\"http://a.test/1.txt\",\"displayMessage\":true,\"currentImageUpdateCost\":10"),
        };
        string name = firstId is null ? "" : $",\"requestId\":\"{firstId}\"";
        bool isOnMainLine = answer == "refused" || whose == OwnAtHome;
        game.World.Wire.Send(eventName, $"{{{body}{name}}}", isOnMainLine ? LineKind.Main : LineKind.Club);
    }

    static void AwaitEnd(Testgame game, string whose)
    {
        // The pattern also holds when there is no upload at all, so a missing one counts as ended.
        game.PassUntil(() => UploadOf(whose) is not { isRunning: true });
        game.Pass(.5);
    }

    static Upload? UploadOf(string whose) =>
        whose == OfClub ? Clubedits.instance.picture?.upload : State.ownPicture.upload;

    /// <summary>
    /// As a record it is compared by its values, which lets one Assert.Equal cover server, client
    /// and screen. Pictures at home and in the club are kept as the server has them and as the
    /// client shows them.
    /// </summary>
    sealed record Outcome(
        bool IsTaken, string Picture, string? Shown, string? OfClub, string? ShownOfClub, int Gems, int GemsShown, string Screen);
}
