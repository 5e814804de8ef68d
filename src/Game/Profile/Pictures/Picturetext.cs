using System.Text.Json.Serialization;

namespace Game;

/// <param name="image">The base64 text of a JPEG file.</param>
/// <param name="imageSource">"gallery", "camera", "avatar" or "facebook".</param>
/// <param name="requestId">Only for a server that repeats it in its answer.</param>
/// <param name="price">In gems, as the player has agreed to it. Only for the same servers.</param>
public sealed record uploadImage(
    string image,
    string imageSource,
    bool displayMessage,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? requestId = null,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] int? price = null)
{
    public Outgoing sendAsOwn() => Profileedit.send("image", Json.write(this, Profilerecords.Default.uploadImage));
}

public static class Picturetext
{
    const double timeLimit = 5;
    const int notFound = 404;

    /// <summary>The picture at an address as the text that an upload carries; null if none came. Await it in a routine.</summary>
    public static async Task<string?> of(string address, int widest)
    {
        var answer = await Device.Web.GetAsync(address, timeLimit);
        return answer.IsOk ? await GameLoop.Current.Background(() => Task.FromResult(encode(answer.Bytes, widest))) : null;
    }

    /// <summary>As it lies there now, or what is said if there is none; null if that can't be told.</summary>
    public static async Task<string?> at(string address)
    {
        var answer = await Device.Web.GetAsync(address, timeLimit);
        return answer.IsOk || answer.Status == notFound ? answer.Text : null;
    }

    static string? encode(byte[] file, int widest)
    {
        using var photo = Photo.Read(file).Photo;
        return photo is null ? null : Convert.ToBase64String(photo.Halved(widest));
    }
}
