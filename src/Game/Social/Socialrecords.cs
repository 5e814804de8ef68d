using System.Text.Json.Serialization;

namespace Game;

[JsonSerializable(typeof(Gamebuddymanager.RemoveGameBudyy))]
[JsonSerializable(typeof(Pendingrequestsui.Addbuddy))]
[JsonSerializable(typeof(Pendingrequestsui.Rejectbuddy))]
[JsonSerializable(typeof(Deeplinks.Boardcode))]
partial class Socialrecords : JsonSerializerContext;
