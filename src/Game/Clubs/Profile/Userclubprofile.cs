namespace Game;

/// <summary>Lets the profile page talk to the club server while the player is in the clubs.</summary>
public sealed class Userclubprofile : Clubpart<Userclubprofile>
{
    /// <summary>The server has said what the player's wallet holds.</summary>
    public static readonly Signal walletTold = new();

    bool wasGreeted;

    public static void openUserProfile()
    {
        connection.CallFireBase("mygamingprofile_club");
        Userprofile.panel.openUserProfile();
    }

    /// <summary>After a payment: its answer names no price, and not every server sends the wallet unasked.</summary>
    public static void askForWallet() => send(connection.getuserId(), Urgency.background);

    protected override void Created()
    {
        line.listen(this,
        [
            ("tokenAuthenticated", onTokenAuthenticated),
            ("profileSent", onProfileSent),
            ("profileUpdated", Reward.takeProfileChange),
        ]);
        connection.listen(this, [("profileSent", onNewsOnMainLine)]);
        Signals.authenticated.Listen(this, _ => askForWallet());
    }

    /// <summary>The page joins the scene after the clubs' own components.</summary>
    protected override void Started() => Userprofile.panel.line = new(ask, update);

    protected override void Destroyed()
    {
        foreach (var edit in line.openRequests.Where(open => open.eventName == Profileedit.eventName && open.answers.Count > 0))
            sendOnMainLine(edit);
    }

    /// <summary>An edit that isn't answered on this line goes out on the main one. A picture can cost gems, and sees to that itself.</summary>
    static Outgoing update(string json) => line.sendOff(Payload.Parse(json).Has("image")
        ? new(Profileedit.eventName, json)
        : new(Profileedit.eventName, json, "profileUpdated") { urgency = Urgency.background, onEnd = sendOnMainLine });

    static void sendOnMainLine(Clubrequest edit)
    {
        if (edit.answer is null)
            state.send(edit.eventName, edit.data, Lasts.signIn);
    }

    static string idOf(Payload profile) => profile["id"].Text ?? connection.getuserId();

    /// <summary>
    /// The own profile also comes unasked, with the true wallet after anything was paid. Some servers then send the wallet alone,
    /// and what they leave out (the sign-in, the flag, the membership) has not ended.
    /// </summary>
    static void onProfileSent(Payload profile)
    {
        if (!profile.IsObject || idOf(profile) != connection.getuserId())
            return;

        if (profile.Has("name"))
            Reward.takeOwnProfile(profile);
        else
            state.users.fillWallet(profile["assets"]);
        walletTold.Raise();
    }

    /// <summary>A prize, say. What was paid here may have overtaken it, so this line is asked: it alone tells the wallet in its order.</summary>
    static void onNewsOnMainLine(Payload profile)
    {
        if (Fetchprofile.isOwn(profile))
            askForWallet();
    }

    static Clubrequest send(string id, Urgency urgency)
    {
        string json = Json.write(new SendProfile(id), Clubrecords.Default.SendProfile);
        return line.fireEvent(new Clubrequest("sendProfile", json, "profileSent")
        {
            urgency = urgency,
            isHeardLate = id == connection.getuserId(),
            isAnsweredBy = answer => idOf(answer) == id,
        });
    }

    /// <summary>A wallet may have been lost with the connection before, on either line.</summary>
    void onTokenAuthenticated(Payload _)
    {
        if (wasGreeted)
            askForWallet();
        wasGreeted = true;
    }

    async Task<Payload?> ask(string id)
    {
        var request = send(id, id == connection.getuserId() ? Urgency.background : Urgency.usual);
        Routine.AtEnd(() => line?.withdraw(request));
        await Until(() => !request.isOpen);
        return request.answer == "profileSent" ? request.payload : null;
    }
}
