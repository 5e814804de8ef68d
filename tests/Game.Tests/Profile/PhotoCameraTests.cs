/*
 * Opens the camera from the upload panel, interrupts the player in one of three ways and expects
 * the camera to be closed within 0.3 seconds.
 */
namespace Game.Tests;

public class PhotoCameraTests
{
    [AvaloniaTheory]
    [InlineData("sign-in on a second machine")]
    [InlineData("message without a key")]
    [InlineData("sleep")]
    public void The_camera_for_a_photo_does_not_stay_open_behind_the_players_back(string end)
    {
        using var game = Testgame.AtHome().AllowDevices();
        game.BeginUpload();
        game.TapEach("Camera");
        Assert.True(game.Camera.IsOpen);

        Action happens = end switch
        {
            "sign-in on a second machine" => () => game.SignInElsewhere(),
            "message without a key" => () => game.World.Server.Commands.ShowMessage("Please wait.", canClose: false),
            _ => () => game.Sleep(6),
        };
        happens();
        game.PassUntil(() => !game.Camera.IsOpen, .3);
        // PassUntil throws when its condition stays false, so the expected timeout shows that
        // nothing reopens the camera during ten more seconds.
        Assert.Throws<TimeoutException>(() => game.PassUntil(() => game.Camera.IsOpen, 10));
    }
}
