namespace Game;

/// <summary>Gets the access token that opens the connection, and with it the player's identity.</summary>
public static class Gettokenforconnection
{
    const double timeLimit = 5;
    const int tooManyRequests = 429;
    const string tooManyAccounts = "Too many new accounts from this address. Try again later.";

    /// <summary>Asks until an answer names user and token. It ends with the routine that awaits it.</summary>
    public static async Task<Payload> fetchTokenFromServer()
    {
        for (int failures = 1; ; failures++)
        {
            // A signed-in player never asks as the device: that would open its guest instead.
            bool needsProof = connection.needsProof();
            connection.credential = needsProof ? await connection.renewCredential() : null;
            if ((!needsProof || connection.credential is not null) && await ask(connection.credential) is { } identity)
                return identity;
            await connection.pauseAfter(failures, connection);
        }
    }

    /// <summary>
    /// Null unless the answer names user and token. The first answer about a person also signs them in: if it is lost, it is asked for again.
    /// </summary>
    /// <param name="credential">Null for a guest.</param>
    public static async Task<Payload?> ask(Credential? credential, int failures = 0)
    {
        var answer = await Device.Web.SendAsync(new(connection.defaultURL + "/users/createToken")
        {
            // The server takes the whole body as one percent-encoded JSON text, although it is called a form.
            Body = Uri.EscapeDataString(bodyFor(credential, connection.deviceId, state.referralId)),
            ContentType = "application/x-www-form-urlencoded",
            Seconds = timeLimit,
        });
        if (answer.IsOk && answer.Json is var data && namesIdentity(data))
            return data;
        if (answer.Status == tooManyRequests)
            tellRefusal(answer.Json["message"].OnlyText ?? tooManyAccounts, isGuest: credential is null);
        else
            connection.noteFailure(connection.defaultURL, answer);
        if (credential is null || answer.IsFromServer)
            return null;
        await connection.pauseAfter(failures + 1, connection);
        return await ask(credential, failures + 1);
    }

    public static void getTokenAndLoginRewards(Payload data)
    {
        if (data.NeedText("id") == connection.getuserId())
            Ownkeys.move(connection.getuserName(), data.NeedText("username"));
        connection.setuserName(data.NeedText("username"));
        connection.setuserId(data.NeedText("id"));
        state.users.serverspecificId = connection.getuserId();
        connection.setToken(data.NeedText("accessToken"));
        if (Rewarditem.listOf(data["rewards"]) is [_, ..] gifts)
        {
            state.loginRewards = gifts;
            state.addPanelToQueue(Popup.loginrewards);
        }

        state.referralId = "";
        state.takeReferralGift(data);
    }

    /// <summary>A guest waits under a cover that says it. Another sign-in ends with this.</summary>
    static void tellRefusal(string reason, bool isGuest)
    {
        if (isGuest)
            connection.noteRefusal(reason);
        else
            Genericbanner.banner.hideNotificationBanner(reason, Genericbanner.longSeconds);
    }

    static string bodyFor(Credential? person, string deviceId, string referralId) => person switch
    {
        null => Json.write(new simpleLogin(deviceId, referralId), Connectionrecords.Default.simpleLogin),
        { isFacebook: false } =>
            Json.write(new Loginwithapple(deviceId, referralId, person.proof), Connectionrecords.Default.Loginwithapple),
        _ => Json.write(
            new Facebooklogin(person.id, person.dpUrl, person.name, deviceId, person.imageString, referralId, "facebook", person.proof),
            Connectionrecords.Default.Facebooklogin),
    };

    static bool namesIdentity(Payload data) =>
        data["username"].Text is not null && data["id"].Text is { Length: > 0 } && data["accessToken"].Text is { Length: > 0 };
}

public sealed record simpleLogin(string deviceId, string referralId);

public sealed record Loginwithapple(string deviceId, string referralId, string appleToken);

public sealed record Facebooklogin(
    string fbId, string fbDpUrl, string fbName, string deviceId, string image, string referralId, string imageSource, string fbToken);
