namespace Game;

/// <summary>Whose picture is changed: how it is now, what a new one costs, and the line on which one travels. One at a time.</summary>
public abstract class Picturetarget
{
    public abstract string title { get; }

    public abstract string hint { get; }

    /// <summary>Of the picture as it is now, as the server wrote it.</summary>
    public abstract string address { get; }

    /// <summary>In gems; 0 while a change is free.</summary>
    public virtual int price => 0;

    /// <summary>The last one, which may have ended.</summary>
    public Upload? upload { get; private set; }

    public bool isUploading => upload is { isRunning: true };

    /// <summary>Its uploads end with it.</summary>
    protected internal abstract Component owner { get; }

    public abstract void showIn(Face face);

    public virtual bool isInUse(string avatar) => false;

    public void change(Newpicture picture)
    {
        if (!isUploading)
            upload = new(this, picture);
    }

    /// <summary>
    /// False for an answer that came late or twice, or is about an upload that was given up. What it tells may be overtaken
    /// and its price is counted already, so the server is asked instead.
    /// </summary>
    public bool takes(Payload answer)
    {
        bool isNews = upload?.takes(answer) ?? answer["requestId"].Text is null;
        if (!isNews)
            owner.Run(ask);
        return isNews;
    }

    protected internal abstract Outgoing send(uploadImage picture);

    /// <summary>Takes in how the picture is now, and gives its address; null if no answer came. Await it in a routine.</summary>
    protected internal abstract Task<string?> ask();

    /// <summary>This one is the target's picture from now on.</summary>
    protected internal virtual void note(Newpicture picture)
    {
    }
}

/// <summary>A photo has its text; an avatar has the address from which the text is made.</summary>
public sealed record Newpicture(Avalonia.Media.IImage? preview, string imageSource)
{
    public string? text { get; init; }

    public string avatar { get; init; } = "";
}
