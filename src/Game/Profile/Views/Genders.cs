using Avalonia.Media;

namespace Game;

/// <summary>The codes of <see cref="Users.geneder"/>. Any other is shown as not told.</summary>
public static class Genders
{
    public const int secret = 0;
    public const int male = 1;
    public const int female = 2;

    public static string wordOf(int code) => Words.of(code == male ? "male" : code == female ? "female" : "secret");

    public static Geometry iconOf(int code) => Art.Icon(code == male ? "male" : code == female ? "female" : "secret");
}
