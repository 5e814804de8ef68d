using System.Net;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Wire;

namespace Engine;

/// <summary>
/// The server whose folder this is. Once it has proved that it knows what opens the account there, it must do so each time before it is
/// told anything. One that has moved is found by the same proof, among the player's other folders.
/// </summary>
public sealed class KnownServer(TimeProvider time, ServerFolders folders, DataFolder own, Uri address)
{
    const string Stranger = "Another server answers there, and not the one that you know.";

    const double SecondsToAnswer = 4;
    const int MostCodes = 100;
    const int DigitsOfNumber = 32;

    /// <summary>A server of another make may give short tokens. What is made of one could be searched for it.</summary>
    const int ShortestSecret = 16;

    /// <summary>The lines that open together need only one proof.</summary>
    static readonly TimeSpan HoldsFor = TimeSpan.FromSeconds(2);

    readonly Lock _lock = new();
    Task<string?>? _meeting;
    long _heardAt;

    public Uri Address => address;

    /// <summary>Another server stands at the address, and is told nothing.</summary>
    public bool IsStranger { get; private set; }

    /// <summary>What stands there is a server that the player knows from elsewhere. Its folder is now the one for this address.</summary>
    public bool BelongsElsewhere { get; private set; }

    /// <summary>A sentence for the player if the server must be told nothing; null if it may.</summary>
    /// <param name="ask">Sends a question.</param>
    internal Task<string?> WhyNotAsync(Uri called, Func<WebCall, Task<WebAnswer>> ask)
    {
        if ((called.IdnHost, called.Port) != (address.IdnHost, address.Port))
            return Task.FromResult<string?>(null);
        using var alone = _lock.EnterScope();
        bool holds = _meeting is { IsCompletedSuccessfully: true, Result: null } && time.GetElapsedTime(_heardAt) <= HoldsFor;
        if (_meeting is null || (_meeting.IsCompleted && !holds))
            _meeting = MeetAsync(ask);
        return _meeting;
    }

    async Task<string?> MeetAsync(Func<WebCall, Task<WebAnswer>> ask)
    {
        var secrets = SecretsIn(own).ToList();
        var (answer, owner) = await FindOwnerAsync(secrets, ask);
        if (owner is null && answer.IsOk)
            (_, owner) = await FindOwnerAsync(folders.AllBut(own).SelectMany(SecretsIn), ask);
        bool isNoted = owner is not null && folders.NoteProof(owner, address);
        bool hasSpoken = answer.Status is not (0 or (int)HttpStatusCode.TooManyRequests or >= 500);

        // A newcomer is known as soon as they have signed in.
        if (owner is not null || (hasSpoken && !answer.IsOk))
            _heardAt = time.GetTimestamp();

        // By a folder that can't be read nothing can be proved.
        bool canProve = secrets is [_, ..] && secrets.TrueForAll(secret => secret.Text is not null);
        bool mustProve = owner is null && canProve && ServerFolders.HasProvedServer(own);
        IsStranger = mustProve && hasSpoken;
        BelongsElsewhere = isNoted && owner != own;
        if (IsStranger || BelongsElsewhere)
            return Stranger;
        return mustProve ? answer.Reason : null;
    }

    static IEnumerable<(DataFolder Folder, string? Text)> SecretsIn(DataFolder folder) =>
        Preferences.SecretsIn(folder).Select(secret => (folder, secret));

    /// <returns>The answer, and the folder of which the server has proved to know a secret.</returns>
    async Task<(WebAnswer Answer, DataFolder? Owner)> FindOwnerAsync(
        IEnumerable<(DataFolder Folder, string? Text)> secrets, Func<WebCall, Task<WebAnswer>> ask)
    {
        var proof = new MutualProof(MutualProof.AddressOf(address), RandomNumberGenerator.GetHexString(DigitsOfNumber));
        var hashes = (
            from secret in secrets
            where secret.Text?.Length >= ShortestSecret
            from hash in (string[])[MutualProof.HashOf(secret.Text), MutualProof.HashOfKey(secret.Text)]
            select (secret.Folder, Hash: hash)).Take(MostCodes).ToList();
        var question = new JsonObject
        {
            ["address"] = proof.Address,
            ["number"] = proof.Number,
            ["codes"] = new JsonArray([.. hashes.Select(known => (JsonNode?)proof.OfPlayer(known.Hash))]),
        };
        var answer = await ask(new($"{address.AbsoluteUri.TrimEnd('/')}/recognise") { Body = question.ToJsonString(), Seconds = SecondsToAnswer });
        string? code = answer.IsOk ? answer.Json["code"].OnlyText : null;
        return (answer, hashes.Find(known => proof.OfServer(known.Hash) == code).Folder);
    }
}

/// <param name="message">Why the server is told nothing, for the player.</param>
sealed class NotAdmittedException(string message) : Exception(message);
