namespace Game;

// The one way to ask the game server for the own profile. A lost answer would leave the purse wrong, so it is asked until one comes.
public sealed partial class Multiplayersettings
{
    readonly List<EventEmiter> profileRequests = [];

    public bool awaitsOwnProfile => profileRequests.Count > 0;

    /// <summary>A profile with this part has been asked for. The lists ask in every frame, so this makes no garbage.</summary>
    public bool awaitsProfileWith(string field)
    {
        foreach (var entry in profileRequests)
        {
            if (entry.data.Contains(field))
                return true;
        }

        return false;
    }

    /// <summary>Elsewhere nobody takes the answer in.</summary>
    static bool sceneTakesProfile => Scenemanager.active is Scene.lobby or Scene.board or Scene.cash;

    /// <param name="fields">The wanted parts; without them, all that the lobby shows.</param>
    public void requestOwnProfile(string? fields = null)
    {
        string request = Fetchprofile.request(connection.getuserId(), fields ?? Fetchprofile.ownFields);
        withdrawProfileRequests(entry => entry.data == request);
        sendProfileRequest(request);
    }

    /// <summary>False for one that is older than the last: its figures have been overtaken.</summary>
    public bool isNewProfile()
    {
        if (!purse.isNews())
            return false;
        noteOwnProfile();
        return true;
    }

    /// <summary>A scene takes the own profile in. That is no answer to a request which the server had not handled yet.</summary>
    void noteOwnProfile()
    {
        foreach (var answered in profileRequests.FindAll(entry => connection.mayAnswer(entry.sending)))
            withdrawProfileRequests(entry => entry.data == answered.data);
        noteClaimsMissingInProfile();
    }

    /// <summary>It stays among the open ones when it is repeated: on a slow line its own answer may still be the first.</summary>
    void sendProfileRequest(string request)
    {
        var sent = send("sendProfile", request, Lasts.signIn);
        profileRequests.Add(sent);
        Run(async () =>
        {
            await Until(() => !eventqueue.Contains(sent));
            await Seconds(Socketconnection.askAgainAfter);
            await Until(() => sceneTakesProfile || !profileRequests.Contains(sent));
            if (profileRequests.Contains(sent))
                sendProfileRequest(request);
        });
    }

    void withdrawProfileRequests(Predicate<EventEmiter> which)
    {
        removeFromQueue(profileRequests.FindAll(which).Contains);
        profileRequests.RemoveAll(which);
    }
}
