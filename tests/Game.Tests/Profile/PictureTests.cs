/*
 * Follows a picture from its bytes to the server. The first tests call Photo directly for
 * orientation and size; the others drive the game's panel, where a file, an avatar or a camera
 * shot is picked, confirmed and sent as updateProfile. What the client believes (State, Wallet) is
 * compared with what the server received. A club's picture runs through the same panel with
 * another Picturetarget, which Silentclub replaces to record uploads without answering them.
 */
using System.Text;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class PictureTests
{
    /// <summary>
    /// The letters read the corners row by row. They fit a picture whose left half is r and right
    /// half b: orientation 6 turns it a quarter clockwise, which brings the r half to the top,
    /// rrbb, while 3 turns it upside down, brbr.
    /// </summary>
    [Theory]
    [InlineData(1, "rbrb")]
    [InlineData(2, "brbr")]
    [InlineData(3, "brbr")]
    [InlineData(4, "rbrb")]
    [InlineData(5, "rrbb")]
    [InlineData(6, "rrbb")]
    [InlineData(7, "bbrr")]
    [InlineData(8, "bbrr")]
    public void A_photo_lies_the_right_way_up_however_the_camera_was_held(byte orientation, string corners)
    {
        using var photo = Photo.Read(TestPictures.FromCamera(orientation)).Photo!;
        Assert.Equal(corners, TestPictures.Corners(photo.Halved(256)));
    }

    /// <summary>
    /// Halving stops at the first width that is not above 256: 1024 goes through 512 to 256, 257
    /// drops the odd pixel and becomes 128, and 200 stays as it is.
    /// </summary>
    [Theory]
    [InlineData(1024, 256)]
    [InlineData(257, 128)]
    [InlineData(200, 200)]
    public void A_picture_is_halved_until_it_is_narrow_enough(int width, int sent)
    {
        using var photo = Photo.Read(TestPictures.TwoColours(width, 100)).Photo!;
        using var halved = Photo.Read(photo.Halved(256)).Photo!;
        Assert.Equal(sent, halved.Size.Width);
    }

    [AvaloniaFact]
    public void The_part_that_was_cropped_by_hand_is_uploaded_without_the_photos_notes()
    {
        using var game = Line.Quiet();
        game.BeginUpload();
        game.PickFile(TestPictures.FromCamera(orientation: 1));
        game.TapEach("Zoom in");
        // The drag is far longer than the picture is wide, so it has to stop at the edge. Only the
        // right-hand part remains in the crop, hence four b corners below.
        game.Find<Cropper>().drag(new(-5000, 0));
        game.TapEach("Use this part", "Upload Free");

        var upload = Assert.Single(game.World.Wire.Received("updateProfile"));
        byte[] file = Convert.FromBase64String(upload.NeedText("image"));
        Assert.Equal(("bbbb", "gallery"), (TestPictures.Corners(file), upload["imageSource"].Text));
        // Latin1 turns each byte into one character, which lets a plain text search find the place
        // name anywhere in the binary file.
        Assert.DoesNotContain(TestPictures.HiddenPlace, Encoding.Latin1.GetString(file));
        Assert.NotNull(game.Find<ProfileView>().userprofilePic.Picture);
        Assert.NotNull(Main.main_!.view.profilepic.Picture);
    }

    [AvaloniaTheory]
    [InlineData("bomb", "This picture is too large.")]
    [InlineData("endless", "This picture is too large.")]
    [InlineData("cut off", "This file is not a picture that the game can read.")]
    [InlineData("script", "This file is not a picture that the game can read.")]
    public void A_hostile_file_gets_a_sentence_and_another_can_be_picked(string kind, string sentence)
    {
        using var game = Line.Quiet();
        game.BeginUpload();

        game.PickFile(TestPictures.Named(kind));

        Assert.True(game.Sees(sentence));
        // One pixel is the smallest picture there can be, and it must go through after the refusal
        // without the panel being opened again.
        game.PickFile(TestPictures.TwoColours(1, 1, SkiaSharp.SKEncodedImageFormat.Png));
        game.TapEach("Use this part", "Upload Free");
        Assert.NotEqual("", game.Account.Picture);
    }

    [AvaloniaFact]
    public void The_camera_is_asked_for_says_when_it_is_missing_and_is_closed_however_the_attempt_ends()
    {
        using var game = Line.Quiet();
        game.BeginUpload();
        game.Camera.State = CaptureState.Missing;
        game.TapEach("Camera", "Allow");
        Assert.True(game.Sees("No camera was found on this computer."));

        game.Camera.State = CaptureState.Open;
        // "Allow" is not tapped this time, because the consent given above still holds.
        game.TapEach("Camera");
        Assert.True(game.Camera.IsOpen);
        game.TapEach("Close");
        Assert.False(game.Camera.IsOpen);

        game.TapEach("Upload", "Camera", "Take the photo");
        Assert.False(game.Camera.IsOpen);
        game.TapEach("Use this part", "Upload Free");
        Assert.Equal("camera", Assert.Single(game.World.Wire.Received("updateProfile"))["imageSource"].Text);
    }

    [AvaloniaFact]
    public void A_second_picture_costs_gems_until_the_countdown_is_over_and_the_same_one_is_not_sent()
    {
        using var game = Line.Quiet();
        int gems = Wallet.diamonds;
        game.OpenOwnProfile();
        game.TapEach("Change picture");
        game.PickAvatar(1);
        game.TapEach("Upload Free", "Change picture");
        game.PickAvatar(1);
        // The free upload has just started the countdown, so it shows a minute short of 24 hours.
        // Picking the avatar that is already in use is refused before the price matters.
        Assert.True(game.Sees("Same Picture Selected") && game.Sees("Next Free Upload 23 h: 59 m"));
        game.PickAvatar(2);
        game.TapEach("Upload for 10");
        Assert.Equal((gems - 10, gems - 10), (Wallet.diamonds, game.Account.Diamonds));

        // One gem below the price of 10, and only in the client's wallet. The request count stays
        // at 2, so the refusal comes before anything is sent.
        Wallet.diamonds = 9;
        game.TapEach("Change picture");
        game.PickAvatar(3);
        game.TapEach("Upload for 10");
        Assert.True(game.Sees("Not enough Gems"));
        Assert.Equal(2, game.World.Wire.Received("updateProfile").Count);

        // Replaces the day's wait with one second, which has run out after 1.2.
        State.imageUpdatePendingTime = Countdown.Of(1);
        game.Pass(1.2);
        Assert.True(game.CanTap("Upload Free") && !game.Sees("Next Free Upload"));
    }

    [AvaloniaFact]
    public void A_picture_that_was_taken_is_no_failure_when_only_its_answer_is_lost()
    {
        using var game = Line.Quiet();
        game.OpenOwnProfile();
        game.TapEach("Change picture");
        game.PickAvatar(1);
        // The line breaks at the answer, after the server has taken the picture. The client has to
        // learn of the success in another way, and the key must be gone within ten seconds.
        game.World.Wire.CutAt("profileUpdated");
        game.TapEach("Upload Free");

        game.PassUntil(() => !game.Sees("Upload Free"), 10);
        Assert.Contains(".txt", State.myAvatar);
    }

    [AvaloniaFact]
    public void A_clubs_picture_is_free_whatever_the_own_would_cost_and_a_silent_server_frees_the_key()
    {
        using var game = Line.Quiet();
        // With time left to wait and no gems, an own picture could not be uploaded now. The club's
        // key must still say "Upload Free".
        State.imageUpdatePendingTime = Countdown.Of(1000);
        Wallet.diamonds = 0;
        List<uploadImage> sent = [];
        IG_MediaService.instance.changeClubImage(new Silentclub(sent));
        game.Pass(.5);
        game.PickAvatar(1);
        // The second tap comes while the first upload is under way and must not add another, as
        // the single entry in the list shows.
        game.TapEach("Upload Free", "Upload Free");
        Assert.Equal("avatar", Assert.Single(sent).imageSource);

        game.PassUntil(() => game.Sees("The picture was not changed: the server has not answered"));
        game.Pass(.2);
        game.TapEach("Upload Free");

        Assert.Equal(2, sent.Count);
        Assert.Empty(game.World.Wire.Received("updateProfile"));
    }

    [AvaloniaFact]
    public void A_club_without_a_picture_is_not_shown_by_its_owners_face()
    {
        using var game = Testgame.AtHome();
        // Must be in place before the club is entered, since the client takes the picture from
        // this answer.
        game.World.Wire.Edit("clubVisiter", entry => entry["club"]!["picture"] = "");
        game.EnterOwnClub().DoInClubs(Clubprofile.instance.openClubProfilePanel).TapInClubs("Change club picture");

        Assert.Equal(Art.Picture("nook"), game.Find<PicturesView>().profilePicIcon.Head);
    }

    /// <summary>
    /// Takes the place of a club as the target of the panel. It puts each upload in the caller's
    /// list and passes nothing on, so the panel waits for an answer until its own time limit.
    /// </summary>
    sealed class Silentclub(List<uploadImage> sent) : Picturetarget
    {
        public override string title => "Change club picture";

        public override string hint => "Select your club picture";

        public override string address => "";

        protected override Component owner => State;

        public override void showIn(Face face) => face.Picture = null;

        protected override Outgoing send(uploadImage picture)
        {
            sent.Add(picture);
            return new(() => true, () => { });
        }

        protected override Task<string?> ask() => Task.FromResult<string?>("");
    }
}
