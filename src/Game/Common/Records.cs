using System.Text.Json.Serialization;

namespace Game;

/// <summary>Every record that is written as JSON. Their writers are made by the compiler, as the native form needs.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(Fetchprofile))]
partial class Records : JsonSerializerContext;
