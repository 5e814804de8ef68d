using System.Text.Json.Serialization;

namespace Game;

/// <summary>The JSON records that the connection sends or keeps.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(Storedclaim[]))]
[JsonSerializable(typeof(LoadlobbyOnStart))]
[JsonSerializable(typeof(Leaveboard))]
[JsonSerializable(typeof(simpleLogin))]
[JsonSerializable(typeof(Facebooklogin))]
[JsonSerializable(typeof(Loginwithapple))]
[JsonSerializable(typeof(Issue))]
[JsonSerializable(typeof(Maintancedata))]
partial class Connectionrecords : JsonSerializerContext;
