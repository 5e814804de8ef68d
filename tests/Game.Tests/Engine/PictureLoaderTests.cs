/*
 * Checks how pictures get from a web address into memory and onto the disk, and which ones are
 * refused. A made-up site answers in place of the network and counts the requests, which shows
 * whether a picture came from it or from a store. Every new loader starts with an empty memory but
 * shares the test's folder, so it stands for the next start of the game. Load drives the whole
 * fetch on the fake clock and hands back the finished picture or null.
 */
using System.Net;
using System.Text;
using Avalonia.Media.Imaging;
using Microsoft.Extensions.Time.Testing;
using SkiaSharp;

namespace Game.Tests;

public sealed class PictureLoaderTests : IDisposable
{
    const string Address = "https://pictures.example/face";

    readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("zozi-");
    readonly FakeTimeProvider _time = new(DateTimeOffset.UtcNow);
    readonly Site _site = new();
    readonly GameLoop _loop;

    /// <summary>
    /// Load settles the thread once and then expects a finished task, so the loop's work must not
    /// wander off to other threads.
    /// </summary>
    public PictureLoaderTests() => _loop = new(new GameThread(), _time) { KeepsWorkOnItsThread = true };

    public void Dispose() => _folder.Delete(recursive: true);

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_picture_is_fetched_once_made_small_and_found_on_the_disk_at_the_next_start(bool asBase64)
    {
        _site.Bytes = asBase64 ? Encoding.ASCII.GetBytes(Convert.ToBase64String(Png(600, 300))) : Png(600, 300);
        var loader = NewLoader();
        // The longer side shrinks to 256 and the shape is kept: 600 x 300 becomes 256 x 128.
        Assert.Equal(new(256, 128), Load(loader, Address)!.PixelSize);
        Assert.Same(Load(loader, Address), Load(loader, Address));
        Assert.NotNull(Load(NewLoader(), Address));
        // Four loads by two loaders have cost one request: the first loader answered again from
        // memory, the second from the disk.
        Assert.Equal(1, _site.Requests);
    }

    [AvaloniaTheory]
    [InlineData("not a picture")]
    [InlineData("too many bytes")]
    [InlineData("too many pixels")]
    [InlineData("too slow")]
    public void A_bad_picture_gives_none_is_not_kept_and_is_asked_for_again(string kind)
    {
        _site.Bytes = kind switch
        {
            "not a picture" => "<html>"u8.ToArray(),
            "too many bytes" => [.. Png(8, 8), .. new byte[5_000_000]],
            "too many pixels" => Png(5000, 4000),
            _ => null,
        };
        var loader = NewLoader();
        Assert.Null(Load(loader, Address));
        Assert.Empty(_folder.GetFileSystemInfos());

        // The same loader is asked again, so a failure may not be remembered in memory either.
        _site.Bytes = Png(8, 8);
        Assert.NotNull(Load(loader, Address));
    }

    [AvaloniaFact]
    public void The_oldest_pictures_on_the_disk_make_way_for_new_ones()
    {
        var pictures = _folder.CreateSubdirectory("pictures");
        // The names are the ages in hours: "1" is the youngest and "1010" the oldest.
        for (int age = 1; age <= 1010; age++)
        {
            string file = Path.Combine(pictures.FullName, $"{age}");
            File.WriteAllBytes(file, []);
            File.SetLastWriteTimeUtc(file, _time.GetUtcNow().UtcDateTime.AddHours(-age));
        }

        _site.Bytes = Png(8, 8);
        Load(NewLoader(), Address);
        Load(NewLoader(), Address);

        // The new picture takes one of the 1000 places and leaves 999 for the old files, so "1000"
        // is the youngest that has to go. The single request shows that the new one itself was
        // kept.
        Assert.Equal(1000, pictures.GetFiles().Length);
        Assert.Empty(pictures.GetFiles("1000"));
        Assert.Equal(1, _site.Requests);
    }

    [AvaloniaFact]
    public void Only_http_is_followed()
    {
        string file = Path.Combine(_folder.FullName, "face.png");
        // The file exists and the site would answer with a good picture, so null can only come
        // from the address being turned down.
        File.WriteAllBytes(file, _site.Bytes = Png(8, 8));
        string[] addresses = [file, $"file://{file}", "ftp://pictures.example/face", "dummy", ""];
        Assert.All(addresses, address => Assert.Null(Load(NewLoader(), address)));
    }

    static byte[] Png(int width, int height)
    {
        using var picture = new SKBitmap(width, height, SKColorType.Gray8, SKAlphaType.Opaque);
        picture.Erase(SKColors.Gray);
        return picture.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    PictureLoader NewLoader() => new(_loop, new Web(_loop, _site, null), new DataFolder(_folder.FullName));

    Bitmap? Load(PictureLoader loader, string address)
    {
        var picture = loader.LoadAsync(address);
        // Eleven seconds are enough for a site that doesn't answer to be given up; the other cases
        // are not disturbed by them.
        _time.Advance(TimeSpan.FromSeconds(11));
        _loop.Thread.Settle();
        // Result would block for ever on an unfinished task, so this comes first.
        Assert.True(picture.IsCompleted);
        return picture.Result;
    }

    /// <summary>Without bytes it never answers.</summary>
    sealed class Site : HttpMessageHandler
    {
        public byte[]? Bytes { get; set; }

        public int Requests { get; private set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            Requests++;
            var answer = new TaskCompletionSource<HttpResponseMessage>();
            if (Bytes is not null)
                answer.SetResult(new(HttpStatusCode.OK) { Content = new ByteArrayContent(Bytes) });
            // The answer may already be set when the request is cancelled; the Try form then does
            // nothing where SetCanceled would throw.
            stop.Register(() => answer.TrySetCanceled());
            return answer.Task;
        }
    }
}
