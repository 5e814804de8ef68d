/*
 * Follows a withdrawal from the bank form to the bank's decision and checks the points, the texts
 * shown and what the server received. PrepareWithdrawal brings a player to the Buy key, and the
 * tests then vary the bank, the wire or the kind of server. Where an answer is lost, the question
 * is whether another tap on Buy could take the points twice. The form's rules are tried through
 * the page with fields put into the dashboard's answer, and the address check is also called
 * directly.
 */
using System.Text.Json.Nodes;
using Server;

namespace Game.Tests;

public sealed class WithdrawalTests
{
    /// <summary>
    /// Nine fields, of which seven are expected on the form. The one with isEnable false and the
    /// one of type date are missing from what is sent at the end of the form test.
    /// </summary>
    const string EveryKindOfField = """
        [{"id":"title","type":"text","name":"Holder","placeHolder":"","value":"Layla","default":null,"isEnable":true},
         {"id":"accountNumber","type":"text","name":"Number","placeHolder":"","value":"AB-123","default":null,"isEnable":true},
         {"id":"email","type":"email","name":"Mail","placeHolder":"","value":"a@example.test","default":[],"isEnable":true},
         {"id":"phoneNumber","type":"number","name":"Phone","placeHolder":"","value":"0312","default":null,"isEnable":true},
         {"id":"bank","type":"dropdown","name":"Bank","placeHolder":"","default":["First","Second"],"isEnable":true},
         {"id":"kind","type":"dropdown","name":"Kind","placeHolder":"","default":["Savings","Current"],"isEnable":true},
         {"id":"note","type":"textarea","name":"Note","placeHolder":"","default":null,"isEnable":true},
         {"id":"off","type":"text","name":"Off","placeHolder":"","default":null,"isEnable":false},
         {"id":"born","type":"date","name":"Born","placeHolder":"","default":null,"isEnable":true}]
        """;

    [AvaloniaFact]
    public void A_player_alone_gets_from_joining_to_a_paid_and_a_refused_withdrawal_and_nothing_typed_is_kept()
    {
        using var game = Testgame.AtHome().PrepareWithdrawal();
        game.TapEach("Buy", "Follow it");
        Assert.True(game.Sees("pending"));
        game.Await("OK").TapEach("OK");
        Assert.True(game.Sees("approved") && game.Sees("•••87"));

        game.TapEach("Back", "Back", "Bank account");
        game.SubmitAccount("Grumpy Bank (always refuses)").TapEach("Withdraw");
        game.TapSmallestPackage().TapEach("Buy", "Follow it");
        // Both packages have been taken from the points at this moment, 100 for each. The refused
        // one is given back later, which is why 150 of 250 are left at the end.
        Assert.Equal(Tables.WelcomePoints - 200, State.users.nuzoPoints);
        game.Await("OK").TapEach("OK", "Reason");
        Assert.True(game.Sees("The bank has turned it down. Please choose another bank."));

        game.TapEach("OK", "Back", "Back");
        var page = game.Find<DashboardView>();
        // The week's earnings stay at the full 250 points, while the total in money counts the
        // approved withdrawal but not the refused one.
        Assert.Equal(("150", "250", "$0.10"), (page.urNP.Text, page.earningThisWeek.Text, page.totalEarnings.Text));
        Assert.Equal(150, game.Account.Points);

        // Database files are left out here because their records are read by the query below.
        // Files, records and the server's log are then joined and searched for the typed name,
        // number and address.
        var files = Directory.GetFiles(game.Folder, "*", SearchOption.AllDirectories).Where(file => !file.Contains(".db"));
        var rows = game.World.Server.Database.Query("SELECT record FROM features", row => row.GetString(0));
        string kept = string.Concat(files.Select(File.ReadAllText).Concat(rows).Concat(game.World.Log));
        Assert.All([Testgame.TypedName, Testgame.TypedNumber, Testgame.TypedEmail], typed => Assert.DoesNotContain(typed, kept));
    }

    [AvaloniaFact]
    public void A_withdrawal_whose_answer_is_lost_is_not_made_twice_by_trying_again()
    {
        using var game = Testgame.AtHome().PrepareWithdrawal();
        game.World.Wire.Drop("purchaseWithDrawPackageSent", times: 1);
        game.World.Wire.Drop("nuzoDashBoardMessage");
        game.TapEach("Buy", "Buy");
        // The second tap on Buy must not have sent a second purchase.
        Assert.Single(game.World.Wire.Received("purchaseWithDrawPackage"));

        // Points that come in meanwhile hide from the totals what was taken.
        game.Own(Server.Reward.Points(Tables.WelcomePoints));
        // By now the bank has decided, so the retry meets a withdrawal that is no longer pending.
        game.Pass(Withdrawals.SecondsToDecide + 1);
        game.TapEach("Buy");

        Assert.True(game.Sees("On its way!"));
        // A second withdrawal would have taken its price out of this balance, on the server and in
        // the client alike.
        Assert.Equal((Tables.WelcomePoints, Tables.WelcomePoints), (game.Account.Points, State.users.nuzoPoints));
    }

    /// <summary>
    /// Losing the answer and losing the request look the same to the player. In the first case the
    /// points are gone and the purchase counts as made, in the second they are untouched and Buy is
    /// offered again.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("purchaseWithDrawPackageSent", "On its way!")]
    [InlineData("purchaseWithDrawPackage", "Buy")]
    public void Where_another_try_would_be_another_withdrawal_the_totals_answer_for_a_lost_answer(string lost, string shown)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome().PrepareWithdrawal();
        game.World.Wire.Drop(lost, times: 1);
        game.World.Wire.Drop("nuzoDashBoardMessage");
        game.TapEach("Buy");
        // Twelve seconds carry the game past the wait for an answer, so that the totals have to
        // settle the matter.
        game.Pass(12);

        Assert.True(game.Sees(shown));
        Assert.Equal(shown == "Buy", game.CanTap("Buy"));
        Assert.Equal(game.Account.Points, State.users.nuzoPoints);
    }

    [AvaloniaFact]
    public void The_form_has_every_kind_of_field_refuses_the_first_wrong_one_and_sends_all_that_are_shown()
    {
        using var game = Testgame.AtHome();
        // The fields travel in this answer, so the edit has to be made before the dashboard is
        // opened.
        game.World.Wire.Edit("nuzoPointDashboardSent", answer => answer["dynamicFields"] = JsonNode.Parse(EveryKindOfField));
        game.OpenDashboard().JoinProgramme().TapEach("Bank account");
        (string field, string wrong, string banner, string right)[] cases =
        [
            ("Holder", "", "Holder cannot be empty", "Layla"),
            ("Holder", "Layla ٣", "Holder Cannot Have Numbers in it", "Layla"),
            ("Number", "1234", "Number is to short", "AB-123"),
            ("Number", "1 2", "Number is not valid", "AB-123"),
            ("Mail", "", "Please Enter Valid Email Address", "a@example.test"),
            ("Mail", "a@b.test", "Invalid Email Address", "a@example.test"),
            ("Phone", "+92312", "Special characters are not allowed in Phone", "0312"),
            ("Note", "", "Please Select Your Bank", ""),
        ];
        // Each wrong entry is put right before the next one is tried, so one banner at a time can
        // be told apart. Order matters within a field too: "1 2" is shorter than "1234" but is
        // called not valid, not short. The Arabic digit ٣ counts as a number. With the last row
        // the typed fields are in order, and the bank nobody has chosen is refused.
        foreach (var (field, wrong, banner, right) in cases)
        {
            game.Type(field, wrong);
            game.TapEach("Submit");
            Assert.True(game.Sees(banner), banner);
            game.Type(field, right);
        }

        Assert.Empty(game.World.Wire.Received("submitUserAccount"));
        game.TapEach("Select Your Bank", "Second", "Submit");
        var form = game.World.Wire.Received("submitUserAccount").Single();
        // Bank had to be picked by hand, whereas Kind goes out with its first option untouched. An
        // empty note is sent too, as the field is shown.
        Assert.Equal(
            "title=Layla accountNumber=AB-123 email=a@example.test phoneNumber=0312 bank=Second kind=Savings note=",
            string.Join(' ', form.Members.Select(sent => $"{sent.Key}={sent.Value.Text}")));
        Assert.True(game.Sees("Please check your entries.") && game.CanTap("Submit"));
    }

    [AvaloniaFact]
    public void Whoever_has_asked_for_a_code_comes_back_to_its_entry_and_a_refused_resend_is_not_called_sent()
    {
        using var game = Testgame.AtHome().OpenDashboard().JoinProgramme().OpenPackages().TapSmallestPackage().SubmitAccount();
        game.TapSmallestPackage().TapEach("Get code");
        // The game dies between asking for the code and entering it, and the entry must be open
        // again after the restart.
        game.Kill();
        game.GoHome().OpenDashboard();
        // Uses up the wrong codes that are allowed, so that the resend below is refused by the
        // server.
        for (int tries = 0; tries < EmailCodes.MostWrongCodes; tries++)
        {
            game.Type("Verification code", "wrong");
            game.TapEach("Verify");
        }

        game.Pass(4);
        game.TapEach("Resend");
        Assert.True(game.Sees("Too many wrong codes. Please try again in ten minutes."));
        Assert.False(Withdrawmanager.instance.isEmailVerified);
    }

    /// <summary>
    /// The cases mark the borders: 255 is the highest part of a numeric address, and a trailing
    /// line break must count even though $ in a .NET pattern matches before it. The long repeated
    /// name with a bad end is a shape on which a backtracking pattern can run for a very long time.
    /// </summary>
    [Theory]
    [InlineData("a@example.com", true)]
    [InlineData("first.last-1@mail.example.info", true)]
    [InlineData("ab@10.0.255.1", true)]
    [InlineData("ab@10.0.256.1", false)]
    [InlineData("1@example.com", false)]
    [InlineData("ab@x.com", false)]
    [InlineData("ab@example.travel", false)]
    [InlineData("ab@example.com\n", false)]
    [InlineData("ab@aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.aaaaaaaa.!", false)]
    public void An_address_is_told_from_other_texts(string text, bool isAddress) => Assert.Equal(isAddress, PayoutFields.IsEmail(text));
}
