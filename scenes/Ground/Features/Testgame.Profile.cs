namespace Scenes;

// Signing in, and the files that a player picks.
public sealed partial class Testgame
{
    public const string Facebook = "Continue with Facebook";
    public const string Apple = "Continue with Apple";

    /// <summary>From the login page or from home: makes a new person at the service, and ends on their home page.</summary>
    public Testgame SignInAsNew(string name, string way = Facebook)
    {
        OpenSignIn(way);
        Type("Your name", name);
        TapEach("Create");
        return SignInBy("Continue");
    }

    public void OpenSignIn(string way = Facebook)
    {
        if (Connection.isLobbyLoaded)
            TapEach("Settings");
        TapEach(way);
    }

    /// <summary>Taps a key of the service's page and waits until the new identity is at home.</summary>
    public Testgame SignInBy(string key)
    {
        var before = Connection;
        Tap(key);
        PassUntil(() => Connection != before);
        return GoHome();
    }

    /// <summary>A guest has no key for that, and gets back to the first page only by a fresh start of the game.</summary>
    public void LogOut()
    {
        if (Connection.isSocialLogin)
            TapEach("Settings", "Log out", "Log out");
        else
            Act(Main.resetGame);
    }

    /// <summary>From the choice between file and camera.</summary>
    public void PickFile(byte[] file)
    {
        ShowInGallery(("picked.jpg", file));
        TapEach("picked.jpg");
    }

    /// <summary>From the choice between file and camera: opens the gallery at a folder with these files.</summary>
    public void ShowInGallery(params (string Name, byte[] Bytes)[] files)
    {
        string folder = Directory.CreateDirectory(Path.Combine(Folder, "Photos", "Holidays")).Parent!.FullName;
        foreach (var (name, bytes) in files)
            File.WriteAllBytes(Path.Combine(folder, name), bytes);
        Desktop.current.hasFileDialog = () => false;
        TapEach("Gallery");
        Type("Folder or file", folder);
        Press(Avalonia.Input.PhysicalKey.Enter);
        PassUntil(() => Sees("Holidays"));
    }

    public void OpenOwnProfile()
    {
        Click(Game.Main.main_!.view.profileKey);
        Pass(.5);
    }

    /// <summary>From home to the choice between file and camera.</summary>
    public void BeginUpload()
    {
        OpenOwnProfile();
        TapEach("Change picture", "Upload");
        if (Sees("Rules for pictures"))
            TapEach("OK");
    }

    /// <summary>In the picture panel. The first has the number 1.</summary>
    public void PickAvatar(int number)
    {
        PassUntil(() => CanTap(Words.of("Avatar {0}", number)));
        TapEach(Words.of("Avatar {0}", number));
    }

    /// <summary>A row is built, and asks for its picture, only when somebody looks.</summary>
    public void LetFacesLoad()
    {
        ShowWindow();
        Pass(.6);
    }

    public void TapSeat(int seat)
    {
        Click(Table.seat(seat).faceKey);
        Pass(.5);
    }
}
