/*
 * Builds one key per avatar address and fills it when its picture has loaded. avatarItem returns a
 * disabled key at once and starts fetchAvatarsFromServer, which enables it and connects the tap to
 * onAvatarChosen. From there the avatar goes to choose, as a cropped photo does.
 */
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

// The grid of the server's ready-made pictures.
public sealed partial class IG_MediaService
{
    const double avatarSide = 92;

    static Slab inUseMark() => new()
    {
        Width = 30,
        Height = 30,
        HorizontalAlignment = HorizontalAlignment.Right,
        VerticalAlignment = VerticalAlignment.Bottom,
        CornerRadius = new(15),
        Lip = 2,
        Tone = Tone.Go,
        Child = new PathIcon { Width = 18, Data = Art.Icon("check") },
    };

    Key avatarItem(string avatar)
    {
        var key = new Key { Classes = { "bare" }, Width = avatarSide, Height = avatarSide, IsEnabled = false };
        key.Content = new Waiting { BallSize = 9 };
        // Counted from one, so the first address is read out as "Avatar 1".
        key.sayName("Avatar {0}", state.avatarsURLs.IndexOf(avatar) + 1);
        Run(() => fetchAvatarsFromServer(key, avatar));
        return key;
    }

    async Task fetchAvatarsFromServer(Key key, string avatar)
    {
        if (await Device.Pictures.LoadAsync(avatar) is not { } picture)
        {
            // The key stays disabled and gets no tap handler, so an avatar without a picture
            // cannot be chosen.
            key.Content = new Image { Width = avatarSide / 2, Opacity = .5, Source = Art.Picture("offline") };
            tell("Failed to load Image.Try Again");
            return;
        }

        var item = new Panel { Children = { new Face { Width = avatarSide, Picture = picture } } };
        if (target.isInUse(avatar))
            item.Children.Add(inUseMark());
        key.Content = item;
        key.IsEnabled = true;
        key.onTap(() => onAvatarChosen(avatar, picture));
    }

    void onAvatarChosen(string avatar, IImage picture)
    {
        // Asked again at the tap, because the picture in use may have changed since the mark was
        // drawn.
        bool isInUse = target.isInUse(avatar);
        if (isInUse)
            tell("Same Picture Selected");
        // Null also drops an earlier pick, so the panel returns to the current picture and hides
        // the save key.
        choose(isInUse ? null : new(picture, "avatar") { avatar = avatar });
        Run(() => view.profilePicIcon.Swell());
    }
}
