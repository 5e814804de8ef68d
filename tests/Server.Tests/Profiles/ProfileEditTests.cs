/*
 * Tests profile edits, picture uploads and reports from the client's side: a request goes out, and
 * the answer is read from the messages that come back. Upload and Picture build the requests, and
 * Fetch gets a served picture by the address in an answer. A refusal must both send its sentence
 * and leave the account as it was. Where edits or reports have to last, the test restarts the
 * server before it looks.
 */
using System.Text;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace Server.Tests;

public sealed class ProfileEditTests : WorldTests
{
    readonly ScriptedPlayer _player;

    public ProfileEditTests() => _player = World.Join();

    [Theory]
    [InlineData("name", "<b>Sam</b>", "Special characters are not allowed")]
    [InlineData("name", "Sam\n Admin", "Special characters are not allowed")]
    [InlineData("name", "a-name-of-21-letters_", "This text is too long")]
    [InlineData("name", "fuck you", "Bad Words are not allowed")]
    [InlineData("name", "  ", "Please enter your new name")]
    [InlineData("name", "-12", "Use numbers with letters")]
    [InlineData("bio", "tea, cats", "Special characters are not allowed")]
    public void What_the_client_would_refuse_the_server_refuses_too(string field, string text, string reason)
    {
        _player.Emit("updateProfile", new JsonObject { [field] = text });

        Assert.Equal(reason, _player.Last("errorMessageSent")["message"].Text);
        // A new player's name equals the username and the bio is empty, so this shows that nothing
        // was stored.
        Assert.Equal((_player.Account.Username, ""), (_player.Account.Name, _player.Account.Bio));
    }

    [Fact]
    public void Another_player_sees_each_edit_at_once_and_after_a_restart()
    {
        // The name is changed over a second line of the same player, and the answer is expected on
        // that line.
        var club = _player.On(LineKind.Club);
        club.Emit("updateProfile", """{"name":" Sam "}""");
        _player.Emit("updateProfile", """{"countryId":22}""");
        _player.Emit("updateProfile", """{"countryId":151}""");
        _player.Emit("updateProfile", """{"gender":3}""");
        Upload(TestPictures.TwoColours(64, 64));
        Assert.Equal("Sam", club.Last("profileUpdated")["name"].Text);
        World.Restart();

        var viewer = World.Join();
        viewer.Emit("sendProfile", new JsonObject { ["id"] = _player.Id });

        var card = viewer.Last("profileSent");
        // The name comes back trimmed. Country 151 and gender 3 were not taken, so the earlier 22
        // and the 0 from the start remain.
        Assert.Equal(("Sam", 22, 0), (card["name"].Text, card["countryId"].Int, card["gender"].Int));
        Assert.Equal("rbrb", TestPictures.Corners(Fetch(card.NeedText("image"))));
    }

    [Theory]
    [InlineData(SKEncodedImageFormat.Jpeg)]
    [InlineData(SKEncodedImageFormat.Png)]
    public void A_large_picture_is_taken_in_both_formats(SKEncodedImageFormat format)
    {
        Upload(TestPictures.TwoColours(2000, 1000, format));

        Assert.Equal("rbrb", TestPictures.Corners(Fetch(_player.Last("profileUpdated").NeedText("image"))));
    }

    [Theory]
    [InlineData("bomb", PictureCheck.TooLarge)]
    [InlineData("slow", PictureCheck.TooLarge)]
    [InlineData("cut off", PictureCheck.NoPicture)]
    [InlineData("script", PictureCheck.NoPicture)]
    [InlineData("empty", PictureCheck.NoPicture)]
    public void A_hostile_picture_is_refused_with_a_sentence_and_costs_nothing(string kind, string reason)
    {
        Upload(TestPictures.Named(kind));

        Assert.Equal(reason, _player.Last("errorMessageSent")["message"].Text);
        // A refused picture must not use up the free change either, so the time of the next free
        // one is still unset.
        Assert.Equal(("", default), (_player.Account.Picture, _player.Account.NextFreePicture));
    }

    [Fact]
    public void A_photo_reaches_the_others_upright_and_without_what_was_hidden_in_it()
    {
        // Exif orientation 6 asks the viewer to turn the picture a quarter clockwise. The served
        // file must not hold Exif, so the turn has to be made in the pixels themselves. The text
        // after the picture's end must be gone too.
        Upload([.. TestPictures.FromCamera(orientation: 6), .. "<script>"u8]);

        byte[] served = Fetch(_player.Last("profileUpdated").NeedText("image"));
        Assert.Equal("rrbb", TestPictures.Corners(served));
        // Latin1 turns each byte into one character, so text can be searched for anywhere in the
        // binary file.
        Assert.All([TestPictures.HiddenPlace, "Exif", "<script>"], text => Assert.DoesNotContain(text, Encoding.Latin1.GetString(served)));
    }

    [Fact]
    public void A_picture_is_free_once_a_day_and_no_repeat_or_claimed_source_changes_its_price()
    {
        // Enough for one paid picture with one gem to spare. The first upload is free, the second
        // costs PictureGems, and the third repeats the second and costs nothing.
        World.Set(_player.Account, Reward.Diamonds(Tables.PictureGems + 1));
        Upload(TestPictures.TwoColours(10, 10));
        Upload(TestPictures.TwoColours(20, 20));
        Upload(TestPictures.TwoColours(20, 20));
        string paid = _player.Account.Picture;
        new ServicePerson(World, "Sam").SignIn(_player.DeviceId);
        World.Set(_player.Account, Reward.Diamonds(1));
        // With a single gem left, the claimed source must not get a new picture in for free: after
        // both of these uploads the paid one is still in place.
        Upload(TestPictures.TwoColours(30, 30), "facebook", isAnnounced: false);
        Upload(TestPictures.TwoColours(30, 30), "facebook");

        Assert.Equal([0, Tables.PictureGems, 0, 0], _player.All("profileUpdated").Select(answer => answer["currentImageUpdateCost"].Int));
        Assert.Equal("Not enough Gems", _player.Last("errorMessageSent")["message"].Text);
        Assert.Equal(paid, _player.Account.Picture);

        World.Time.Advance(Tables.PictureWait);
        _player.Connect();
        Upload(TestPictures.TwoColours(30, 30));
        Assert.NotEqual(paid, _player.Account.Picture);
        // The gem is still there, so the picture after the wait was free again.
        Assert.Equal(1, _player.Account.Diamonds);
    }

    [Fact]
    public void A_picture_never_costs_more_than_the_player_agreed_to_and_each_answer_names_its_upload()
    {
        Upload(TestPictures.TwoColours(10, 10), id: "first", price: 0);
        int gems = _player.Account.Diamonds;
        // The free picture is used up and the player agreed to a price of 0, so the upload is
        // refused and no gems are taken.
        Upload(TestPictures.TwoColours(20, 20), id: "taken for free", price: 0);
        Assert.Equal(gems, _player.Account.Diamonds);

        Upload(TestPictures.TwoColours(20, 20), id: "paid", price: Tables.PictureGems);
        Assert.Equal(gems - Tables.PictureGems, _player.Account.Diamonds);
        // Only the accepted uploads are confirmed. The refused one gets its id back in the error
        // message, so the client can tell which upload failed.
        Assert.Equal(["first", "paid"], _player.All("profileUpdated").Select(answer => answer["requestId"].Text));
        Assert.Equal("taken for free", _player.Last("errorMessageSent")["requestId"].Text);
    }

    [Fact]
    public void Reports_are_kept_for_the_console_without_signs_that_a_terminal_obeys()
    {
        var resident = World.Server.Residents.All[0];
        // The escape sign and the line break must vanish, while the harmless rest, "[2J", stays in
        // the text. Otherwise a report could steer the terminal or fake a line of its own.
        _player.Emit("reportToAdmin", new JsonObject { ["userId"] = resident.Id, ["message"] = "Abuse\u001b[2J\nforged line" });
        _player.Emit("reportToAdmin", new JsonObject { ["userId"] = "nobody", ["message"] = "Fraud" });
        // The report about an unknown id gets no confirmation, so there is exactly one.
        Assert.Equal(resident.Id, Assert.Single(_player.All("reportedToAdmin"))["userId"].Text);
        World.Restart();

        Assert.EndsWith($"reports {resident.Name} ({resident.Name}): Abuse[2Jforged line", World.Server.Feature<PlayerReports>().List());
    }

    void Upload(byte[] file, string source = "gallery", bool isAnnounced = true) =>
        _player.Emit("updateProfile", Picture(file, source, isAnnounced));

    /// <summary>
    /// Adds the agreed price and an id. The other overload sends neither key, and its uploads are
    /// charged all the same.
    /// </summary>
    void Upload(byte[] file, string id, int price)
    {
        var upload = Picture(file);
        upload["requestId"] = id;
        upload["price"] = price;
        _player.Emit("updateProfile", upload);
    }

    static JsonObject Picture(byte[] file, string source = "gallery", bool isAnnounced = true) =>
        new() { ["image"] = Convert.ToBase64String(file), ["imageSource"] = source, ["displayMessage"] = isAnnounced };

    /// <summary>
    /// The body is Base64 written as ASCII text, so it takes two steps to get back to the bytes of
    /// the picture.
    /// </summary>
    byte[] Fetch(string address) => Convert.FromBase64String(Encoding.ASCII.GetString(Get(address).Body));
}
