/*
 * Changes a club at its owner's request and lists a club's members. Edit checks the owner and
 * picks one field; the method for that field checks the value and hands a changed copy of the
 * record to Change, which either refuses it or saves it and then tells the client. An uploaded
 * picture takes a longer way: it is checked first, and TakePicture goes on when the result comes.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>"updateClub": one change of the sender's own club. And "getClubMembers", the other tab of a club's profile.</summary>
public sealed class ClubEdits
{
    const int MostLanguages = 4;
    /// <summary>
    /// A country of this value counts as not named, and the request goes on to the languages.
    /// </summary>
    const int Unchanged = -1;
    const string NotPossible = "This change is not possible.";

    /// <summary>
    /// Names are compared letter by letter, case included, so another spelling here refuses clients
    /// that send the present one.
    /// </summary>
    static readonly string[] Languages =
    [
        "English", "Urdu", "Punjabi", "Arabic", "Hindi", "Pashto", "Malayaiam", "Bengali", "Tamil",
        "Kurdish", "Turkish", "Telugu", "French", "Nepali", "Bahasa", "Filipino", "Sindhi",
    ];

    readonly GameServer _server;
    readonly ClubRegister _clubs;
    readonly Pictures _pictures;

    public ClubEdits(GameServer server)
    {
        _server = server;
        _clubs = server.Feature<ClubRegister>();
        _pictures = server.Feature<Pictures>();
        // Pictures are stored under the club's id, so the same id removes them.
        _clubs.Deleted += club => _pictures.Remove(club.Id);
        server.Club.On("updateClub", Edit);
        // Pictures travel inside this event, so its size limit is the one for pictures.
        server.Club.Limit("updateClub", Pictures.LargestEvent, (session, reason) => _server.RefuseInClubs(session, reason));
        server.Club.On("getClubMembers", SendMembers);
    }

    void SendMembers(Session session, Payload request)
    {
        if (_clubs.Find(request["clubId"].Text) is { } club)
            session.Answer("clubMembers", () => new ClubForms(_server).Members(club, session));
        else
            session.Send("blocked");
    }

    /// <summary>A request that names no change at all can only come from the language picker, with nothing chosen.</summary>
    void Edit(Session session, Payload request)
    {
        // The first field that fits wins, and the others are ignored: a request with a name and a
        // country changes the name alone. An empty name or description counts as not given, but
        // one of blanks is taken and reaches the text check as an empty text.
        if (_clubs.Find(request["clubId"].Text) is not { } club || club.OwnerId != session.Account.Id)
            _server.RefuseInClubs(session, "Only its owner can change a club.", RequestIds.IdOf(request));
        else if (request.Has("image"))
            EditPicture(session, club, request["image"], RequestIds.IdOf(request));
        else if (request["name"].OnlyText is { Length: > 0 } name)
            EditName(session, club, name.Trim());
        else if (request["description"].OnlyText is { Length: > 0 } announcement)
            EditAnnouncement(session, club, announcement.Trim());
        else if (request["countryId"].Int is { } country and not Unchanged)
            EditCountry(session, club, country);
        else
            EditLanguages(session, club, request["language"].Texts?.Distinct().ToList());
    }

    void EditName(Session session, Club club, string typed)
    {
        // The check gets the text before it is put on one line; the one-line form is what is saved
        // and sent back.
        string name = TypedText.OnOneLine(typed);
        Change(session, TypedText.FaultOfClubText(typed, TypedText.LongestClubName), club with { Name = name }, "name", name);
    }

    void EditCountry(Session session, Club club, int country)
    {
        string? fault = country is >= 0 and <= Account.NoCountry ? null : NotPossible;
        Change(session, fault, club with { CountryId = country }, "countryId", country);
    }

    void EditAnnouncement(Session session, Club club, string typed)
    {
        string text = TypedText.OnOneLine(typed);
        string? fault = TypedText.FaultOfClubText(typed, TypedText.LongestAnnouncement);
        // The room is told only after the text has been saved; a refused text leaves it alone.
        if (Change(session, fault, club with { Announcement = text }, "description", text))
            _server.Feature<ClubRooms>().RoomOf(club)?.ShowAnnouncement();
    }

    void EditLanguages(Session session, Club club, List<string>? names)
    {
        // Repeats are gone by now, so "Urdu" twice counts once, while five different names are
        // refused. An empty list passes and clears the languages; a missing one is refused.
        if (names is { Count: <= MostLanguages } && names.All(Languages.Contains))
            Change(session, fault: null, club with { Languages = names }, "language", Json.List(names));
        else
            _server.RefuseInClubs(session, NotPossible);
    }

    /// <summary>An address is only compared with those of the server's own avatars, and never fetched.</summary>
    void EditPicture(Session session, Club club, Payload image, string? requestId)
    {
        // The link is made for this session and serves only the comparison; the club keeps the
        // path.
        if (Avatars.PicturePaths.FirstOrDefault(path => session.Link(path) == image.OnlyText) is { } avatar)
            Change(session, fault: null, club with { Picture = avatar }, "picture", session.Link(avatar), requestId);
        else
            _pictures.Check(session.Account, session.Caller, image, check => TakePicture(session, club.Id, check, requestId));
    }

    /// <summary>
    /// Takes the id and not the record, because the club may have been changed or deleted during
    /// the check. Saving a copy of the earlier record would undo such a change.
    /// </summary>
    void TakePicture(Session session, string clubId, PictureCheck check, string? requestId)
    {
        if (check.Jpeg is null || _clubs.Find(clubId) is not { } club)
        {
            _server.RefuseInClubs(session, check.Jpeg is null ? check.Refusal : NotPossible, requestId);
            return;
        }

        string stored = _pictures.Store(club.Id, check.Jpeg);
        Change(session, fault: null, club with { Picture = stored }, "picture", session.Link(stored), requestId);
    }

    /// <summary>
    /// Saves the whole record, so the copy must come from the club's current one. Returns true only
    /// if it was saved.
    /// </summary>
    bool Change(Session session, string? fault, Club changed, string key, JsonNode value, string? requestId = null)
    {
        if (fault is not null)
        {
            _server.RefuseInClubs(session, fault);
            return false;
        }

        _clubs.Save(changed);
        session.Send("clubUpdated", new JsonObject { [key] = value }.Answering(requestId));
        return true;
    }
}
