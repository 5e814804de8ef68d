/*
 * Shapes the JSON bodies that report ad rewards to the server; their serialization is generated at
 * compile time, so a new body also needs its own JsonSerializable line on Adrecords.
 */
using System.Text.Json.Serialization;

namespace Game;

public sealed record Rewardsforuser(string name, int quantity);

public sealed record GameCompleteRewardInfo(string name, int quantity, bool sendProfile);

public sealed record Gameplaytolobbyrewards(string name, int quantity, bool sendProfile);

public sealed record Collectrewardedinterstitialadreward(string name, int quantity, string type);

[JsonSerializable(typeof(Rewardsforuser[]))]
[JsonSerializable(typeof(GameCompleteRewardInfo))]
[JsonSerializable(typeof(Gameplaytolobbyrewards))]
[JsonSerializable(typeof(Collectrewardedinterstitialadreward))]
sealed partial class Adrecords : JsonSerializerContext;
