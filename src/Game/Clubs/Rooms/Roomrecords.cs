using System.Text.Json.Serialization;

namespace Game;

public sealed record Takemic(string userId, string clubId, int position);

/// <param name="state">True for muted.</param>
public sealed record Muteunmute(string clubId, string userId, bool state);

public sealed record Unjoinclub(string clubId, bool unFollow);

public sealed record MinimalProfile(string userId, string clubId);

/// <summary>A line of the room's chat, as it travels in the voice channel.</summary>
/// <param name="senderName">In a reply, the name of whom it quotes.</param>
public sealed record sendMessage(
    bool isReplay, bool isGiftReplay, string message, string oldMessageReplay, string giftId,
    string senderId, string senderName, string recieverName, int giftQuantity);

/// <param name="itemCount">For each receiver.</param>
public sealed record Sendgiftclub(string itemId, string assetName, int itemCount, string clubId, List<string> receivers, int itemPrice);

/// <param name="_id">The club's.</param>
public sealed record Giftreplay(
    string _id, string giftId, string giftreply, string senderId, string senderName, string recieverName, string messageOwner,
    int giftQuantity);

[JsonSerializable(typeof(Takemic))]
[JsonSerializable(typeof(Muteunmute))]
[JsonSerializable(typeof(Unjoinclub))]
[JsonSerializable(typeof(MinimalProfile))]
[JsonSerializable(typeof(sendMessage))]
[JsonSerializable(typeof(Sendgiftclub))]
[JsonSerializable(typeof(Giftreplay))]
partial class Roomrecords : JsonSerializerContext;
