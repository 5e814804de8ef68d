namespace Game;

/// <summary>A confirmed picture, from the player's tap to the server's word on it, whatever is on the screen meanwhile.</summary>
public sealed class Upload
{
    const double longestWait = 15;
    const double askAgainAfter = 10;
    const int widestAvatar = 128;
    const string noAnswer = "The picture was not changed: the server has not answered. Please try again.";

    readonly Picturetarget target;
    readonly string playerId = connection.getuserId();
    readonly int price;
    readonly Routine steps;
    bool hasLeft, isHinted, isRefused;

    /// <summary>Told at the end, however that comes.</summary>
    string? failure = noAnswer;

    internal Upload(Picturetarget target, Newpicture picture)
    {
        this.target = target;
        this.picture = picture;
        price = target.price;
        steps = target.owner.Run(carry);
    }

    public Newpicture picture { get; }

    /// <summary>The answer names it, where the server offers that.</summary>
    public string? id { get; } = state.ownPicture.takesUploadIds ? Guid.NewGuid().ToString("N") : null;

    public bool isRunning => steps is { IsRunning: true };

    /// <summary>The server has the picture, and has taken the price.</summary>
    public bool isTaken { get; private set; }

    /// <summary>A new token may name another player.</summary>
    bool isOthers => playerId != connection.getuserId();

    /// <summary>False for what answers another upload, or came before this one had left.</summary>
    internal bool takes(Payload answer)
    {
        if (!isRunning || !hasLeft || isTaken || isHinted || answer["requestId"].Text != id)
            return false;
        isTaken = id is not null;
        isHinted = id is null;
        return true;
    }

    /// <summary>What has left may have been paid, so only the server can say that it has failed.</summary>
    async Task carry()
    {
        Routine.AtEnd(tellFailure);
        Routine.AtEnd(tracker.handlers.Add("errorMessageSent", hearRefusal));
        if ((picture.text ?? await Picturetext.of(picture.avatar, widestAvatar)) is not { } text)
        {
            failure = "Failed to load Image.Try Again";
            return;
        }

        var before = await Look.at(target.address, id is null);
        if (isOthers || !await leaves(new(text, picture.imageSource, displayMessage: true, id, id is null ? null : price)))
            return;

        failure = null;
        await arrives(before);
        if (isTaken && !isOthers)
            target.note(picture);
        if (!isTaken && !isRefused)
            failure = noAnswer;

        // The answer names the price and no balance, and gems may have gone elsewhere meanwhile.
        if (isTaken && price > 0)
            target.owner.Run(target.ask);
    }

    /// <summary>As long as the line is lost the page is covered, and the player looks elsewhere.</summary>
    void tellFailure()
    {
        var banner = Genericbanner.banner;
        if (failure is { } sentence)
        {
            banner.Run(async () =>
            {
                await banner.Until(() => connection.isAuthenticated);
                if (!isOthers)
                    banner.hideNotificationBanner(sentence, Genericbanner.longSeconds, "warning");
            });
        }
    }

    /// <summary>What still waits for its line by then is taken back, however the upload ends: it would be charged much later.</summary>
    async Task<bool> leaves(uploadImage request)
    {
        var outgoing = target.send(request);
        Routine.AtEnd(outgoing.withdraw);
        await target.owner.Until(() => outgoing.hasLeft() || outgoing.isStranded(), longestWait);
        return hasLeft = outgoing.isStranded() ? await leaves(request) : outgoing.hasLeft();
    }

    /// <summary>An answer that doesn't name the upload may be about another one. Then, and at last, the server is asked.</summary>
    async Task arrives(Look before)
    {
        var patience = Countdown.Of(longestWait);
        while (!isTaken && !isRefused && patience.IsRunning)
        {
            string address = target.address;
            isHinted = false;
            await target.owner.Until(() => isTaken || isHinted || isRefused || target.address != address, patience.SecondsLeft);
            if (await hasChanged(before))
                isTaken = true;
        }
    }

    void hearRefusal(Payload error) =>
        isRefused |= hasLeft && error["isPanelVisible"].Flag == true && error["requestId"].Text == id;

    /// <summary>Asks until the server tells. If that doesn't settle it, an answer that has come is believed.</summary>
    async Task<bool> hasChanged(Look before)
    {
        Look? now = null;
        while (now is null && !isTaken)
        {
            var question = target.owner.Run(async () =>
            {
                if (await target.ask() is { } address)
                    now = await Look.at(address, id is null);
            });
            await target.owner.Until(() => isTaken || !question.IsRunning, askAgainAfter);
            question.Stop();
        }

        return now?.isOtherThan(before) ?? isHinted;
    }

    /// <summary>How a picture is to be seen. Some servers keep its address, and only the text that lies there changes.</summary>
    sealed record Look(string address, string? text)
    {
        public static async Task<Look> at(string address, bool withText) => new(address, withText ? await Picturetext.at(address) : null);

        /// <summary>Null if that can't be told.</summary>
        public bool? isOtherThan(Look before)
        {
            if (address == "" || (address == before.address && (text is null || before.text is null)))
                return null;
            return address != before.address || text != before.text;
        }
    }
}
