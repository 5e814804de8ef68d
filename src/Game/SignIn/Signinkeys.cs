namespace Game;

/// <summary>Somebody who has signed in on this computer.</summary>
public sealed record Knownperson(bool isFacebook, string id, string name);

/// <summary>The people of the sign-in service that this computer can open. Their keys lie encrypted, as the token does.</summary>
public static class Signinkeys
{
    const string peopleKey = "signinpeople";

    /// <summary>The latest first.</summary>
    public static List<Knownperson> people => Payload.Parse(Device.Preferences.GetText(peopleKey))
        .ListOf(row => new Knownperson(row["isFacebook"].Flag == true, row["id"].Text ?? "", row["name"].Text ?? "")) ?? [];

    /// <summary>Empty if this computer has none.</summary>
    public static string keyOf(string id) => Device.Preferences.GetSecret(secretOf(id));

    public static void remember(Knownperson person, string key)
    {
        Device.Preferences.SetSecret(secretOf(person.id), key);
        store([person, .. people.Where(other => other.id != person.id)]);
    }

    public static void forget(string id)
    {
        Device.Preferences.Delete(secretOf(id));
        store([.. people.Where(person => person.id != id)]);
    }

    public static void copyOwnKey() => copy(keyOf(connection.socialId));

    public static void copy(string key)
    {
        if (key != "")
            TextCopy.CopyToClipboard(key);
        Genericbanner.banner.hideNotificationBanner(
            key == "" ? "This computer does not have your key." : "Your key was copied. Show it to nobody.", picture: "key");
    }

    static string secretOf(string id) => "signinkey" + id;

    static void store(Knownperson[] known) =>
        Device.Preferences.SetText(peopleKey, Json.write(known, Signinrecords.Default.KnownpersonArray));
}
