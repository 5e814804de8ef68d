/*
 * Edit routes an "updateProfile" request by the field it names: texts and numbers go to Change,
 * which saves and answers at once, and images go to a path that ends in a callback from
 * Pictures.Check. That callback leads through TakePicture, which refuses the upload, confirms it,
 * or passes it to BuyPicture. Store changes the account in memory as well as the database, so it
 * has to run where a rollback can undo both. Successful answers go to the session that asked,
 * refusals to the account's session on the main line.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>"updateProfile", on the main and the club line. Whatever the client has checked is checked again.</summary>
public sealed class ProfileEdits
{
    const int HighestGender = 2;

    readonly GameServer _server;
    readonly Pictures _pictures;

    readonly Allowance _edits;

    public ProfileEdits(GameServer server)
    {
        _server = server;
        _edits = new(server.Time, times: 30, seconds: 60);
        _pictures = server.Feature<Pictures>();
        foreach (var line in new[] { server.Main, server.Club })
        {
            line.On("updateProfile", Edit);
            line.Limit("updateProfile", Pictures.LargestEvent, (session, reason) => Refuse(session, reason));
        }

        // Price and wait go into the player's own profile only, not into the card that others see.
        server.Profiles.WritingOwn += (session, profile, _) => WritePrice(profile, session.Account);
    }

    /// <summary>An account has been edited, and saved.</summary>
    public event Action<Account>? Changed;

    /// <summary>A new player's picture from the sign-in service. It costs nothing and starts no wait, so only the first is taken.</summary>
    internal void TakeSocialPicture(Account account, string? caller, Payload base64, Action goOn)
    {
        // Whoever fails this test goes straight on. A refused picture leads to goOn as well, so a
        // caller learns the outcome from the account itself. If the account is gone when the check
        // ends, Pictures.Check does not call back.
        if (account is not { Picture: "", Identity.Kind: Identity.Facebook } || string.IsNullOrEmpty(base64.OnlyText))
        {
            goOn();
            return;
        }

        _pictures.Check(account, caller, base64, check =>
        {
            if (check.Jpeg is { } jpeg)
            {
                // One transaction keeps the picture row and the account record in step. Handing
                // back the present NextFreePicture leaves the wait unchanged.
                _server.Database.Transaction(() =>
                {
                    Store(account, jpeg, account.NextFreePicture);
                    _server.Accounts.Save(account);
                });
            }

            goOn();
        });
    }

    void Edit(Session session, Payload request)
    {
        // The first key that fits decides, so a request changes one field at most, and an image
        // outranks the others. A number out of range fails its pattern and falls through to the
        // next test.
        if (request.Has("image"))
            EditPicture(session, request);
        else if (request["name"].OnlyText is { } name)
            EditName(session, name);
        else if (request["bio"].OnlyText is { } bio)
            Change(session, TypedText.FaultOfBio(bio), account => account.Bio = bio, "bio", bio, "Your bio has been changed.");
        else if (request["gender"].Int is >= 0 and <= HighestGender and var gender)
            Change(session, null, account => account.Gender = gender, "gender", gender, "Your gender has been changed.");
        else if (request["countryId"].Int is >= 0 and <= Account.NoCountry and var country)
            Change(session, null, account => account.CountryId = country, "countryId", country, "Flag Updated");
    }

    void EditName(Session session, string typed)
    {
        // Trimmed before the check, so the name that is judged is the one that is stored and sent
        // back.
        string name = typed.Trim();
        Change(session, TypedText.FaultOfName(name), account => account.Name = name, "name", name, "Your name has been changed.");
    }

    void Change(Session session, string? fault, Action<Account> change, string key, JsonNode value, string message)
    {
        // The allowance is asked only when the value itself has no fault, so a rejected name or
        // bio uses up none of the 30 edits a minute.
        if ((fault ?? FaultOfHaste(session)) is { } refusal)
        {
            Refuse(session, refusal);
            return;
        }

        change(session.Account);
        _server.Accounts.Save(session.Account);
        session.Send("profileUpdated", new() { [key] = value, ["message"] = message });
        _server.Tell(Changed, listener => listener(session.Account));
    }

    void EditPicture(Session session, Payload request)
    {
        if (request["imageSource"].Text == "facebook" && request["displayMessage"].Flag != true)
            TakeSocialPicture(session.Account, session.Caller, request["image"], () => ConfirmPicture(session, request, gems: 0));
        else
            _pictures.Check(session.Account, session.Caller, request["image"], check => TakePicture(session, request, check));
    }

    /// <summary>
    /// The path contains a fingerprint of the JPEG, so an equal path means that the player already
    /// has this picture. It is then confirmed without a charge or a new wait.
    /// </summary>
    void TakePicture(Session session, Payload request, PictureCheck check)
    {
        if (check.Jpeg is null)
            Refuse(session, check.Refusal, request);
        else if (Pictures.PathOf(session.Account.Id, check.Jpeg) == session.Account.Picture)
            ConfirmPicture(session, request, gems: 0);
        else
            BuyPicture(session, request, check.Jpeg);
    }

    void BuyPicture(Session session, Payload request, byte[] jpeg)
    {
        var account = session.Account;
        bool isFree = account.NextFreePicture <= _server.Now;
        int gems = isFree ? 0 : Tables.PictureGems;
        // Only a price above the one the client named is refused. If the wait ran out after the
        // client showed a price, gems is 0 and the upload goes through free.
        if (gems > request["price"].Int)
        {
            Refuse(session, "The price has changed. Nothing was charged.", request);
            return;
        }

        // A free upload starts a new wait from now; a paid one leaves the running wait as it is,
        // so paying does not postpone the next free picture.
        var nextFree = isFree ? _server.Now + Tables.PictureWait : account.NextFreePicture;
        // Store is handed to the booking instead of being called after it, so the charge and the
        // picture belong to one step.
        var booking = _server.Wallets.Book(
            account, Reasons.Picture, take: [Reward.Diamonds(gems)], alsoWrite: () => Store(account, jpeg, nextFree));
        if (booking != Booking.Done)
        {
            Refuse(session, "Not enough Gems", request);
            return;
        }

        ConfirmPicture(session, request, gems);
        _server.Tell(Changed, listener => listener(account));
    }

    void Store(Account account, byte[] jpeg, DateTimeOffset nextFree)
    {
        string pictureBefore = account.Picture;
        var nextFreeBefore = account.NextFreePicture;
        // A rollback restores database rows but not objects in memory, so the old values are taken
        // before the change and put back here.
        _server.Database.OnRollback(() =>
        {
            account.Picture = pictureBefore;
            account.NextFreePicture = nextFreeBefore;
        });
        account.Picture = _pictures.Store(account.Id, jpeg);
        account.NextFreePicture = nextFree;
    }

    void ConfirmPicture(Session session, Payload request, int gems)
    {
        var answer = new JsonObject
        {
            ["image"] = session.Account.PictureFor(session),
            ["displayMessage"] = request["displayMessage"].Flag == true,
            ["message"] = "Your picture has been changed.",
            ["currentImageUpdateCost"] = gems,
        };
        // Has to follow Store, since it reads the NextFreePicture that Store has just set.
        WritePrice(answer, session.Account);
        session.Send("profileUpdated", answer.Answering(RequestIds.IdOf(request)));
    }

    /// <summary>And the offer to name each upload, with the price that the player has agreed to.</summary>
    void WritePrice(JsonObject message, Account account)
    {
        message["imageUpdateCost"] = Tables.PictureGems;
        // Rounded up and never negative: 0.2 seconds left are sent as 1, and a time already past
        // as 0.
        message["imageUpdatePendingTime"] = _server.Profiles.SecondsUntil(account.NextFreePicture);
        message["takesUploadIds"] = true;
    }

    string? FaultOfHaste(Session session) => _edits.TryUse(session.Account.Id) ? null : Allowance.TooManyTries;

    /// <summary>An edit has no refusal of its own, and only the main line carries the general one.</summary>
    void Refuse(Session session, string reason, Payload request = default) =>
        _server.Main.SessionOf(session.Account.Id)?.ShowError(reason, requestId: RequestIds.IdOf(request));
}
