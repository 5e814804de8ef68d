using System.Text.Json.Serialization;

namespace Game;

/// <summary>The JSON records that the lobby sends.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(Joinpublicboard))]
[JsonSerializable(typeof(Team))]
[JsonSerializable(typeof(PrivateGame))]
[JsonSerializable(typeof(Gamejoinrequest))]
[JsonSerializable(typeof(PrivateGamevipboard))]
[JsonSerializable(typeof(Joinrandomvipboard))]
[JsonSerializable(typeof(Removevipplayerfromroom))]
partial class Lobbyrecords : JsonSerializerContext;
