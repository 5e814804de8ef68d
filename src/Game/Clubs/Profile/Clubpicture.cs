/*
 * Makes a club usable as a target of the picture panel: it shows the present picture, sends a new
 * one as "updateClub" and asks for the address through Clubedits. The record is read at each call,
 * so an address written into it later is seen.
 */
namespace Game;

/// <summary>The picture of the player's own club, which may change as often as its owner likes.</summary>
public sealed class Clubpicture(Clubsdata club) : Picturetarget
{
    public override string title => "Change club picture";

    public override string hint => "Select your club picture";

    public override string address => Faces.plain(club.picture);

    protected internal override Component owner => Clubedits.instance;

    public override void showIn(Face face)
    {
        face.Classes.Set("place", true);
        // Clears the player's marks, which a face used before could still bear.
        face.PlayerId = null;
        face.IsVip = false;
        Faceloader.loader.load(face, Face.PictureProperty, club.picture, Clubsdatamanager.dummy);
    }

    protected internal override Outgoing send(uploadImage picture)
    {
        var upload = new uploadImageclubs(picture.image, picture.imageSource, picture.displayMessage, club._id, picture.requestId);
        return Clubsconnection.instance.sendOff(new("updateClub", Json.write(upload, Clubrecords.Default.uploadImageclubs)));
    }

    protected internal override Task<string?> ask() => Clubedits.instance.askForPicture();
}
