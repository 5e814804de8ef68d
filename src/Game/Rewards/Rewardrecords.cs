/*
 * Request bodies for reward claims, with the generated JSON context that writes them. A record
 * needs its own JsonSerializable line to get a property on Default, and its property names go into
 * the JSON, so renaming one changes the request.
 */
using System.Text.Json.Serialization;

namespace Game;

[JsonSerializable(typeof(Firstloginrewarddouble))]
[JsonSerializable(typeof(WelcomeBackReward))]
[JsonSerializable(typeof(DoubleReward))]
[JsonSerializable(typeof(ChoseMagicPic))]
[JsonSerializable(typeof(DoubleChestBox))]
partial class Rewardrecords : JsonSerializerContext;

public sealed record Firstloginrewarddouble(bool sendProfile, bool hasVideoWatched);

/// <summary>
/// Sent for the unlocking video, and again with the same content when the gift is doubled.
/// </summary>
public sealed record WelcomeBackReward(string name, int quantity, bool sendProfile);

/// <param name="giftDay">Null for a server that names no days.</param>
public sealed record DoubleReward(
    bool hasVideoWatched,
    bool sendProfile,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? giftDay);

public sealed record ChoseMagicPic(string magicPicName, int magicPicQuantity, bool hasVideoWatched, bool sendProfile);

public sealed record DoubleChestBox(bool sendProfile, int coins, int diamonds, int xpBoosters);
