using System.Net;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Wire;

namespace Engine;

/// <summary>
/// The server whose folder this is. Once it has signed, it must do so each time before it is told anything. One that has moved is found
/// by its key, among the player's other folders.
/// </summary>
public sealed class KnownServer(TimeProvider time, ServerFolders folders, DataFolder own, Uri address)
{
    const string Stranger = "Another server answers there, and not the one that you know.";

    const double SecondsToAnswer = 4;
    const int DigitsOfNumber = 32;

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
        var (dialled, number) = (ServerSignature.AddressOf(address), RandomNumberGenerator.GetHexString(DigitsOfNumber));
        string question = new JsonObject { ["address"] = dialled, ["number"] = number }.ToJsonString();
        var answer = await ask(new($"{address.AbsoluteUri.TrimEnd('/')}/recognise") { Body = question, Seconds = SecondsToAnswer });
        bool hasSpoken = answer.Status is not (0 or (int)HttpStatusCode.TooManyRequests or >= 500);
        if (hasSpoken)
            _heardAt = time.GetTimestamp();

        string key = answer.Json["key"].OnlyText ?? "";
        var owner = ServerSignature.IsBy(key, answer.Json["signature"].File, dialled, number) ? folders.FindFor(key, own) : null;
        bool isNoted = owner is not null && folders.NoteServer(owner, key, address);
        bool isUnproved = owner != own && ServerFolders.KeyIn(own) is not null;
        BelongsElsewhere = isNoted && owner != own;
        IsStranger = isUnproved && hasSpoken && !BelongsElsewhere;
        if (IsStranger || BelongsElsewhere)
            return Stranger;
        return isUnproved ? answer.Reason : null;
    }
}

/// <param name="message">Why the server is told nothing, for the player.</param>
sealed class NotAdmittedException(string message) : Exception(message);
