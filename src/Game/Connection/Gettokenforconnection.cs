namespace Game;

/// <summary>Gets the access token that opens the connection, and with it the player's identity.</summary>
public static class Gettokenforconnection
{
    const double timeLimit = 5;
    const int tooManyRequests = 429;
    const double noticeSeconds = 6;
    const string tooManyAccounts = "Too many new accounts from this address. Try again later.";

    /// <summary>Asks until an answer names user and token. It ends with the routine that awaits it.</summary>
    public static async Task<Payload> fetchTokenFromServer()
    {
        for (int failures = 1; ; failures++)
        {
            var answer = await Device.Web.SendAsync(new(connection.defaultURL + "/users/createToken")
            {
                // The server takes the whole body as one percent-encoded JSON text, although it is called a form.
                Body = Uri.EscapeDataString(Json.write(new simpleLogin(connection.deviceId, referralId: ""), Records.Default.simpleLogin)),
                ContentType = "application/x-www-form-urlencoded",
                Seconds = timeLimit,
            });
            if (answer.IsOk && answer.Json is var data && namesIdentity(data))
                return data;
            if (answer.Status == tooManyRequests)
                Genericbanner.banner.hideNotificationBanner(tooManyAccounts, noticeSeconds);
            await connection.Seconds(Retries.pauseAfter(failures));
        }
    }

    public static void getTokenAndLoginRewards(Payload data)
    {
        connection.setuserName(data.NeedText("username"));
        connection.setuserId(data.NeedText("id"));
        state.users.serverspecificId = connection.getuserId();
        connection.setToken(data.NeedText("accessToken"));
        if (Rewarditem.listOf(data["rewards"]) is [_, ..] gifts)
        {
            state.loginRewards = gifts;
            state.addPanelToQueue(Popup.loginrewards);
        }

        state.takeReferralGift(data);
    }

    static bool namesIdentity(Payload data) =>
        data["username"].Text is not null && data["id"].Text is { Length: > 0 } && data["accessToken"].Text is { Length: > 0 };
}

public sealed record simpleLogin(string deviceId, string referralId);
