using System.Text.Json.Serialization;

namespace Game;

/// <summary>The JSON records that several folders send; each folder has a list of its own besides.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(Fetchprofile))]
[JsonSerializable(typeof(Chat))]
partial class Records : JsonSerializerContext;
