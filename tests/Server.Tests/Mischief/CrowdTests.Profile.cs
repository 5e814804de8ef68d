/*
 * Lets people edit their profiles, report each other and sign in with an outside identity.
 * TendProfile chooses between a sign-in and a request, and both end in Checked.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

// Edits, pictures, reports and sign-ins.
public sealed partial class CrowdTests
{
    /// <summary>
    /// At the end of a run these tables must be empty, as those in Rows must.
    /// </summary>
    static readonly string[] ProfileRows = ["identities", "pictures", "player_reports"];

    void TendProfile(ScriptedPlayer person)
    {
        if (person.Account.Identity is null && _chance.Next(6) == 0)
        {
            SignIn(person);
            return;
        }

        string name = _mischief.Any(["updateProfile", "updateProfile", "reportToAdmin"]);
        // One request in five has nothing to do with profiles.
        string request = _chance.Next(5) == 0 ? _mischief.Request(person) : ProfileRequest().ToJsonString();
        Checked($"{person.Id} {name} {request[..Math.Min(request.Length, 200)]}", () => person.Emit(name, request), person);
    }

    JsonObject ProfileRequest()
    {
        var request = new JsonObject
        {
            ["userId"] = _mischief.Any(_people).Id,
            ["message"] = "Abuse",
            ["imageSource"] = _mischief.Any(["gallery", "facebook"]),
            ["displayMessage"] = _chance.Next(2) == 0,
        };
        byte[] picture = _chance.Next(4) == 0 ? TestPictures.Bomb() : TestPictures.TwoColours(_chance.Next(2, 40), 20);
        // Key and value are drawn separately, so a picture may turn up as a name and a number as
        // an image.
        request[_mischief.Any(["image", "image", "name", "bio", "gender", "countryId"])] =
            _mischief.Any<JsonNode>([Convert.ToBase64String(picture), Convert.ToBase64String(picture), "Sam", "", 2, -1, 151]);
        return request;
    }

    /// <summary>The request comes twice, as after a lost answer.</summary>
    void SignIn(ScriptedPlayer person)
    {
        var identity = new ServicePerson(_world, "Sam", _mischief.Any([Identity.Facebook, Identity.Apple]));
        // From now on the key must not appear in any message or in the log.
        _secrets.Add(identity.Key);
        long coins = person.Account.Coins;
        string?[] opened = [identity.SignIn(person.DeviceId)["id"].Text, identity.SignIn(person.DeviceId)["id"].Text];
        Require(opened.All(id => id == person.Id), "a sign-in has opened another account");
        long gift = Tables.SignUpGift.Where(item => item.Name == Reward.CoinsName).Sum(item => item.Quantity);
        // Both sign-ins come before this look at the wallet: with a gift of 100, the coins must
        // have grown by 100, not 200.
        Require(person.Account.Coins == coins + gift, "the gift for a sign-in is not paid exactly once");
        Checked($"{person.Id} signed in", () => { });
    }
}
