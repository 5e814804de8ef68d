using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>Answers HTTP requests. A body is read beside the loop, and only as far as its route allows.</summary>
sealed class WebRequests(ServerLoop loop) : IDisposable
{
    const int BodiesAtOnce = 2;
    const int BodiesWaiting = 32;

    /// <summary>Of this machine, which has no other limit: enough for every player on it, and too few to fill the memory.</summary>
    const int LargeBodiesAtOnce = 32;

    /// <summary>In bytes. Up to here one needs no turn.</summary>
    const int LargeBody = 16 * 1024;

    /// <summary>In bytes. Of a body that nobody wants so much is still taken off the line, or its sender would never see the answer.</summary>
    const int LargestUnreadBody = 2 * 1024 * 1024;

    /// <summary>It looks at its callers ten times a second, so it is made only when another machine sends a body.</summary>
    readonly Lazy<PartitionedRateLimiter<(string Caller, bool IsSmall)>> _bodies = new(() =>
        PartitionedRateLimiter.Create<(string, bool), (string, bool)>(sender =>
            RateLimitPartition.GetConcurrencyLimiter(sender, _ => TurnsFor(BodiesAtOnce, BodiesWaiting))));

    readonly ConcurrencyLimiter _largeBodies = new(TurnsFor(LargeBodiesAtOnce, waiting: int.MaxValue));

    public async Task ServeAsync(GameServer server, Uri address, Uri? ownAddress, HttpContext context)
    {
        var call = new WebCall(context.Request.Method, address, Authorization: context.Request.Headers.Authorization.ToString())
        {
            OwnAddresses = ownAddress is null ? [] : [ownAddress],
        };
        await SendAsync(context, await AnswerAsync(server, call, context));
    }

    /// <summary>Whoever has this very answer already gets only the word that it still holds.</summary>
    public static async Task SendAsync(HttpContext context, WebAnswer answer)
    {
        if (context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>() is { IsReadOnly: false } body)
            body.MaxRequestBodySize = LargestUnreadBody;
        if (answer.Status == StatusCodes.Status200OK && HttpMethods.IsGet(context.Request.Method))
        {
            context.Response.Headers.ETag = $"\"{answer.Tag}\"";
            if (context.Request.Headers.IfNoneMatch.ToString().Contains(answer.Tag, StringComparison.Ordinal))
            {
                context.Response.StatusCode = StatusCodes.Status304NotModified;
                return;
            }
        }

        context.Response.StatusCode = answer.Status;
        context.Response.ContentType = answer.ContentType;
        context.Response.ContentLength = answer.Body.Length;
        await context.Response.Body.WriteAsync(answer.Body, context.RequestAborted);
    }

    public void Dispose()
    {
        _largeBodies.Dispose();
        if (_bodies.IsValueCreated)
            _bodies.Value.Dispose();
    }

    /// <summary>The newest comes first. Whoever has waited long has given up, or is there to keep the others waiting.</summary>
    static ConcurrencyLimiterOptions TurnsFor(int atOnce, int waiting) =>
        new() { PermitLimit = atOnce, QueueLimit = waiting, QueueProcessingOrder = QueueProcessingOrder.NewestFirst };

    /// <summary>Null if it is too large.</summary>
    static async Task<string?> ReadBodyAsync(HttpContext context, int largest)
    {
        context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = largest;
        try
        {
            using var reader = new StreamReader(context.Request.Body);
            return await reader.ReadToEndAsync(context.RequestAborted);
        }
        catch (BadHttpRequestException fault) when (fault.StatusCode == StatusCodes.Status413PayloadTooLarge)
        {
            return null;
        }
    }

    /// <summary>Null if it needs none.</summary>
    async Task<RateLimitLease?> TurnForBodyAsync(string? caller, bool isSmall, CancellationToken stop)
    {
        if (caller is not null)
            return await _bodies.Value.AcquireAsync((caller, isSmall), cancellationToken: stop);
        return isSmall ? null : await _largeBodies.AcquireAsync(cancellationToken: stop);
    }

    async Task<WebAnswer> AnswerAsync(GameServer server, WebCall call, HttpContext context)
    {
        if (server.Web.Finished(call) is { } finished)
            return finished;
        if (server.Web.FileReader(call) is { } read)
            return await loop.BesideAsync(() => read(call));
        if (server.Web.LargestBody(call) is not { } largest)
            return WebAnswer.NotFound;

        // A small one has its turn when it is there, so that whoever dribbles keeps nobody waiting.
        bool isSmall = largest <= LargeBody || context.Request.ContentLength <= LargeBody;
        string? body = isSmall ? await ReadBodyAsync(context, largest) : "";
        using var turn = largest == 0 ? null : await TurnForBodyAsync(call.Caller, isSmall, context.RequestAborted);
        if (turn is { IsAcquired: false })
            return WebAnswer.Failure(429, "Too many requests at once.");
        if (!isSmall)
            body = await ReadBodyAsync(context, largest);
        if (body is null)
            return WebAnswer.TooLarge;
        var step = server.Web.Prepare(call with { Body = body });

        // Many may have waited for one document, which the first of them has had written.
        return await loop.RunAsync(() => server.Web.Finished(call) ?? server.Answer(step), loop.WayInFor(call.Caller));
    }
}
