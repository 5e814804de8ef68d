/*
 * Declares plain records and a source-generated JSON context; a type must be listed on
 * Storerecords to be written or read through it.
 */
using System.Text.Json.Serialization;

namespace Game;

public sealed record PurchaseDice(string diceId);

public sealed record ShopReward(string name, int quantity, bool sendProfile);

public sealed record WatchAdsForAsset(string assetId, string assetType);

[JsonSerializable(typeof(PurchaseDice))]
[JsonSerializable(typeof(ShopReward))]
[JsonSerializable(typeof(WatchAdsForAsset))]
[JsonSerializable(typeof(Localreceipt))]
[JsonSerializable(typeof(Localbooks))]
partial class Storerecords : JsonSerializerContext;
