using System.Text.Json.Serialization;

namespace Game;

/// <summary>Every record that is written as JSON. Their writers are made by the compiler, as the native form needs.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(Fetchprofile))]
[JsonSerializable(typeof(Chat))]
[JsonSerializable(typeof(Joinpublicboard))]
[JsonSerializable(typeof(Team))]
[JsonSerializable(typeof(PrivateGame))]
[JsonSerializable(typeof(Gamejoinrequest))]
[JsonSerializable(typeof(Leaveboard))]
[JsonSerializable(typeof(PrivateGamevipboard))]
[JsonSerializable(typeof(Removevipplayerfromroom))]
[JsonSerializable(typeof(StartGame))]
[JsonSerializable(typeof(Challangefriend))]
[JsonSerializable(typeof(LoadlobbyOnStart))]
[JsonSerializable(typeof(simpleLogin))]
[JsonSerializable(typeof(Issue))]
[JsonSerializable(typeof(Maintancedata))]
[JsonSerializable(typeof(Dicecontroller.Rolldice))]
[JsonSerializable(typeof(Zozipawncontroller.Movepawn))]
[JsonSerializable(typeof(Uicontroller.Emojis))]
[JsonSerializable(typeof(Uicontroller.SendGifts))]
partial class Records : JsonSerializerContext;
