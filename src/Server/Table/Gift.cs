namespace Server;

/// <summary>In the order of their numbers on the wire.</summary>
public enum Gift
{
    Rose,
    Donkey,
    Cloud,
    Bucket,
    Tomato,
    Egg,
    Slipper,
    Bomb,
}
