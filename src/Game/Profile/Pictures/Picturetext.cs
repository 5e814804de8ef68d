namespace Game;

/// <param name="image">The base64 text of a JPEG file.</param>
/// <param name="imageSource">"gallery", "camera", "avatar" or "facebook".</param>
public sealed record uploadImage(string image, string imageSource, bool displayMessage)
{
    public void sendAsOwn() => Profileedit.send("image", Json.write(this, Profilerecords.Default.uploadImage));
}

public static class Picturetext
{
    const double timeLimit = 5;

    /// <summary>The picture at an address as the text that an upload carries; null if none came. Await it in a routine.</summary>
    public static async Task<string?> of(string address, int widest)
    {
        var answer = await Device.Web.GetAsync(address, timeLimit);
        return answer.IsOk ? await GameLoop.Current.Background(() => Task.FromResult(encode(answer.Bytes, widest))) : null;
    }

    static string? encode(byte[] file, int widest)
    {
        using var photo = Photo.Read(file).Photo;
        return photo is null ? null : Convert.ToBase64String(photo.Halved(widest));
    }
}
