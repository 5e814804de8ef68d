namespace Game;

public sealed partial class Multiplayersettings
{
    public readonly Ownpicture ownPicture = new();
}

/// <summary>The player's own picture. The first change of a day is free.</summary>
public sealed class Ownpicture : Picturetarget
{
    /// <summary>The server's answer repeats the name that an upload was given, and its price is never exceeded.</summary>
    public bool takesUploadIds { get; set; }

    public override string title => "Change picture";

    public override string hint => "Select your profile picture";

    public override string address => Faces.plain(state.userImageURLTxt);

    public override int price => state.imageUpdatePendingTime.IsRunning ? state.currentUploadProfilePictureCost : 0;

    protected internal override Component owner => state;

    static string avatarInUseKey => "avatarinuse" + connection.getuserId();

    public override void showIn(Face face)
    {
        face.Classes.Set("place", false);
        face.showPlayer(connection.getuserId(), state.myAvatar, state.users.hasMembership);
    }

    public override bool isInUse(string avatar) => Device.Preferences.GetText(avatarInUseKey) == markOf(avatar);

    protected internal override Outgoing send(uploadImage picture) => picture.sendAsOwn();

    protected internal override async Task<string?> ask()
    {
        await state.Until(() => connection.isAuthenticated);
        string fields = Fetchprofile.ownFields + " id image imageUpdateCost";
        var answer = await (Profileedit.line?.ask(connection.getuserId()) ?? Fetchprofile.of(state, connection.getuserId(), fields));
        return answer is { } profile ? profile["image"].OnlyText ?? "" : null;
    }

    protected internal override void note(Newpicture picture) => Device.Preferences.SetText(avatarInUseKey, markOf(picture.avatar));

    /// <summary>The server paints each upload anew, so the texts can't be compared. By file names, since the local port changes.</summary>
    string markOf(string avatar) => $"{Path.GetFileName(avatar)} {Path.GetFileName(address)}";
}
