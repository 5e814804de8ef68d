using System.Text.Json.Serialization;

namespace Game;

/// <summary>The JSON records of connection, lobby and board; other features have lists of their own.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(Fetchprofile))]
[JsonSerializable(typeof(Storedclaim[]))]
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
[JsonSerializable(typeof(Facebooklogin))]
[JsonSerializable(typeof(Loginwithapple))]
[JsonSerializable(typeof(Issue))]
[JsonSerializable(typeof(Maintancedata))]
[JsonSerializable(typeof(Dicecontroller.Rolldice))]
[JsonSerializable(typeof(Zozipawncontroller.Movepawn))]
[JsonSerializable(typeof(Uicontroller.Emojis))]
[JsonSerializable(typeof(Uicontroller.SendGifts))]
partial class Records : JsonSerializerContext;
