/*
 * Leads the player from a choice of source, through the gallery or the camera, to a square crop,
 * and hands the resulting bytes to picked. open shows the choice; its keys start a routine through
 * begin, which does nothing while an attempt runs. Both sources end in crop, and a failure there
 * or at the camera goes back to offerChoice with the reason. cancel stops the routine, whose AtEnd
 * actions close what it had opened.
 */
using Avalonia;

namespace Game;

/// <summary>The way from a file or the camera to a cropped JPEG file. Closing any of its panels ends the attempt.</summary>
public sealed class Picturepicker : Component
{
    const int largestSide = 512;
    const string cameraAllowedKey = "cameraAllowed";

    readonly Action<byte[], string> picked;
    readonly PanelAnimManager<SourceView> choicePanel;
    readonly PanelAnimManager<CameraView> cameraPanel;
    readonly PanelAnimManager<CropView> imageCroppingPanel;
    Picturegallery gallery = null!;
    Routine? attempt;
    /// <summary>
    /// Set by the release key of the camera and by the done key of the cropper; the step that waits
    /// for it must clear it first.
    /// </summary>
    bool isAccepted;

    /// <param name="picked">Gets the file and the word for where it came from.</param>
    public Picturepicker(Action<byte[], string> picked)
    {
        this.picked = picked;
        choicePanel = new(this, Level.Question, buildChoice) { onDismiss = cancel };
        cameraPanel = new(this, Level.Question, buildCamera) { onDismiss = cancel };
        imageCroppingPanel = new(this, Level.Question, buildCropper) { onDismiss = cancel };
    }

    static bool mayUseCamera => Device.Preferences.GetInt(cameraAllowedKey) == 1 || Devicesettings.allowsCamera;

    public void open() => offerChoice(trouble: "");

    /// <summary>
    /// Closes only the choice itself; the camera and cropping panels are closed by what the attempt
    /// has left with AtEnd.
    /// </summary>
    public void cancel()
    {
        attempt?.Stop();
        choicePanel.close();
    }

    protected override void Created() => gallery = GameLoop.Add(new Picturegallery());

    protected override void Update(float seconds)
    {
        if (!Talkdevices.mayOpen)
            closeCamera();
    }

    protected override void Paused() => closeCamera();

    static void tell(string message) => Genericbanner.banner.hideNotificationBanner(message, picture: "camera");

    /// <summary>Little more than a photo may have, so that an endless file is refused as too large and never held whole.</summary>
    static byte[] readStart(Stream file)
    {
        var start = new MemoryStream();
        byte[] piece = new byte[81920];
        // Stops at the end of the file or once past the limit, by at most one piece of 81,920
        // bytes. That excess matters: a start cut at exactly MostBytes would look like a file of
        // allowed size.
        while (start.Length <= Photo.MostBytes && file.Read(piece) is > 0 and var count)
            start.Write(piece, 0, count);
        return start.ToArray();
    }

    /// <summary>The camera opens with the player's "Allow", unless they have closed the choice meanwhile.</summary>
    void askForCamera() => Deviceprompt.ask(
        "camera", "May Zozi Nuzo use your camera?", "Not now", "Allow", allows =>
        {
            // A refusal is kept as 0, which mayUseCamera treats like no answer yet, so the next
            // tap on the camera key asks again unless Devicesettings allows the camera.
            Device.Preferences.SetInt(cameraAllowedKey, allows ? 1 : 0);
            tell(allows ? "Camera Access Permission Successful" : "Camera Access Permission Denied");
            if (allows && choicePanel.isOpen)
                begin(TakePictureWithCamera);
        });

    void closeCamera()
    {
        // An attempt that is in the gallery or at the crop goes on; only one at the camera is
        // ended.
        if (cameraPanel.isOpen)
            cancel();
    }

    void offerChoice(string trouble)
    {
        choicePanel.view.troubleText.say(trouble);
        choicePanel.view.troubleText.IsVisible = trouble != "";
        choicePanel.open();
    }

    void begin(Func<Task> steps)
    {
        if (attempt is not { IsRunning: true })
            attempt = Run(steps);
    }

    /// <summary>
    /// If nothing is picked, it returns with the choice panel still open. If reading fails, bytes
    /// stays empty and goes to crop, which reports the failure.
    /// </summary>
    async Task pickFromGallery()
    {
        connection.CallFireBase("upload_image_from_gallery_clicked");
        byte[] bytes = [];
        try
        {
            if (await (Desktop.current.hasFileDialog() ? Desktop.pickPicture() : gallery.pickPicture()) is not { } file)
                return;
            // Disposes the file even if the attempt is stopped while reading; on the normal path
            // RunNow does it before the crop starts.
            var closing = Routine.AtEnd(file.Dispose);
            bytes = await GameLoop.Current.Background(() => Task.FromResult(readStart(file)));
            closing.RunNow();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Line("A picked picture could not be read.");
        }

        await crop(bytes, "gallery", failure: "Failed to load Image.Try Again");
    }

    void onCameraKey()
    {
        connection.CallFireBase("upload_image_from_camera_clicked");
        if (mayUseCamera)
            begin(TakePictureWithCamera);
        else
            askForCamera();
    }

    async Task TakePictureWithCamera()
    {
        var camera = GameLoop.Add(new Viewfinder());
        var closing = Routine.AtEnd(() =>
        {
            camera.Destroy();
            cameraPanel.close();
        });
        await aim(camera);
        // The photo and the state are taken before RunNow destroys the camera, and the camera is
        // gone before the next panel opens.
        byte[]? photo = camera.TakePhoto();
        var found = camera.State;
        closing.RunNow();
        if (found == CaptureState.Missing)
            offerChoice("No camera was found on this computer.");
        else if (found == CaptureState.Blocked)
            offerChoice("Allow Permissions From Setting to upload Image");
        else
            await crop(photo ?? [], "camera", failure: "Failed to upload Image.Try Again");
    }

    async Task aim(Viewfinder camera)
    {
        var view = cameraPanel.view;
        view.picture.Picture = camera.Picture;
        isAccepted = false;
        while (!isAccepted && camera.State is not (CaptureState.Missing or CaptureState.Blocked))
        {
            // Done inside the loop, so a camera that is missing or blocked from the start leaves
            // the choice on the screen.
            choicePanel.close();
            cameraPanel.open();
            view.releaseKey.IsEnabled = camera.Picture.IsLive;
            view.loader.IsVisible = !camera.Picture.IsLive;
            await NextFrame();
        }
    }

    async Task crop(byte[] file, string imageSource, string failure)
    {
        var (photo, isTooLarge) = await GameLoop.Current.Background(() => Task.FromResult(Photo.Read(file)));
        if (photo is null)
        {
            tell(failure);
            offerChoice(isTooLarge ? "This picture is too large." : "This file is not a picture that the game can read.");
            return;
        }

        var cropper = imageCroppingPanel.view.cropper;
        var bitmap = photo.ToBitmap();
        // The cropper lets go of the bitmap before it is disposed. This also runs when cancel
        // stops the wait below.
        Routine.AtEnd(() =>
        {
            imageCroppingPanel.close();
            cropper.show(null);
            bitmap.Dispose();
            photo.Dispose();
        });
        cropper.show(bitmap);
        choicePanel.close();
        imageCroppingPanel.open();
        cropper.takeKeyboard();
        // After a camera shot this is still true, and the wait would end at once.
        isAccepted = false;
        await Until(() => isAccepted);
        // A small part is not enlarged: a width of 1400 gives 512, 300.7 gives 300, and 0.4 gives
        // 1.
        int side = (int)Math.Clamp(cropper.part.Width, 1, largestSide);
        picked(photo.Cut(cropper.part, new PixelSize(side, side)), imageSource);
    }

    SourceView buildChoice()
    {
        var view = new SourceView();
        view.galleryKey.onTap(() => begin(pickFromGallery));
        view.cameraKey.onTap(onCameraKey);
        return view;
    }

    CameraView buildCamera()
    {
        var view = new CameraView();
        view.releaseKey.onTap(() => isAccepted = true);
        return view;
    }

    CropView buildCropper()
    {
        var view = new CropView();
        view.doneKey.onTap(() => isAccepted = true);
        view.smallerKey.onTap(() => view.cropper.zoomBy(-1));
        view.largerKey.onTap(() => view.cropper.zoomBy(1));
        return view;
    }
}
