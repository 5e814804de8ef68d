namespace Scenes;

public sealed partial class Testgame
{
    static readonly Server.Reward HalfAnHour = Server.Reward.VideoCredit(TimeSpan.FromMinutes(30));

    /// <summary>Without it the player has once said "Not now" to camera and microphone, and no board asks or joins a conference.</summary>
    public bool AsksForDevices { get; init; }

    public bool AreDevicesOpen => Microphone.IsOpen || Camera.IsOpen;

    public CallApp Call => GameLoop.Current.Components.OfType<CallApp>().Single();

    public Testgame AllowDevices()
    {
        Devicesettings.answer(allows: true);
        return this;
    }

    /// <summary>Half an hour, in which the player may call.</summary>
    public Testgame GiveVideoCredit()
    {
        Act(() => World.Server.Commands.Win(Account, HalfAnHour));
        PassUntil(() => State.totalvidoCreditsTime.IsRunning);
        return this;
    }

    /// <summary>As the two switches in the settings do.</summary>
    public static void WithdrawDevices()
    {
        Device.Preferences.SetInt(Devicesettings.microphoneKey, 0);
        Device.Preferences.SetInt(Devicesettings.cameraKey, 0);
    }

    /// <summary>At a board for two: calls the resident, and waits until the call is settled.</summary>
    public Testgame CallResident()
    {
        AllowDevices().GiveVideoCredit().PassUntil(() => CanTap("Video call"));
        Tap("Video call");
        PassUntil(() => Call.phase == Callphase.connected, 5);
        Pass(2.5);
        return this;
    }

    /// <summary>From home: a game with another person opposite, who may call, and residents on any further seats.</summary>
    public ScriptedPlayer SitDownWithPerson(int players = 2, int seat = 0, bool isTeam = false)
    {
        var other = World.Join();
        Pass(.2);
        other.Account.Name = "Layla";
        World.Server.Commands.Set(other.Account, HalfAnHour);
        Act(() =>
        {
            ServerBoard = World.Server.Boards.Open(new Server.BoardTerms(Rules.Mode.Classic, Bet, players, isTeam));
            ServerBoard.Seat(Account, seat: seat);
            ServerBoard.Seat(other.Account, seat: 2 - seat);
            ServerBoard.FillWithResidents();
            ServerBoard.Start();
        });
        PassUntil(() => Zozigamecontroller.luocontroller?.timer.seat is not null);
        Pass(.2);
        return other;
    }

    /// <summary>The other's machine comes into the board's call or conference.</summary>
    public VoiceGuest EnterBoardRoom(ScriptedPlayer player)
    {
        var guest = EnterVoiceRoom(player, $"{(ServerBoard.Players.Count == 2 ? "callapp" : "conferenceapp")}/{ServerBoard.Id}");
        Pass(.5);
        return guest;
    }
}
