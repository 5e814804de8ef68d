using System.Text.Json.Serialization;

namespace Game;

/// <summary>The JSON records that the board sends.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(StartGame))]
[JsonSerializable(typeof(Challangefriend))]
[JsonSerializable(typeof(Dicecontroller.Rolldice))]
[JsonSerializable(typeof(Zozipawncontroller.Movepawn))]
[JsonSerializable(typeof(Uicontroller.Emojis))]
[JsonSerializable(typeof(Uicontroller.SendGifts))]
partial class Boardrecords : JsonSerializerContext;
