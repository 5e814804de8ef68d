/*
 * Checks that what arrives reaches the code that waits for it, and just once, when the connection
 * is restarted, answers cross or get lost, or a socket is cut. The test framework creates a new
 * instance for each test, so the field gives every test its own game at home, and Dispose ends it.
 */
namespace Game.Tests;

public sealed class ListeningTests : IDisposable
{
    readonly Testgame _game = Testgame.AtHome();

    public void Dispose() => _game.Dispose();

    [AvaloniaFact]
    public void A_scene_hears_the_new_connection_once_after_a_restart_in_place()
    {
        int heard = 0;
        Connection.listen(Main.main_!, [("news", _ => heard++)]);

        // The handler was registered before the restart and is not registered again here. A count
        // of 1 rules out both a lost handler and a doubled one.
        Main.softRestGame();
        _game.Pass(1);
        _game.PassUntil(() => Connection.isAuthenticated);
        _game.Hear("news");

        Assert.Equal(1, heard);
    }

    [AvaloniaFact]
    public void Crossed_profiles_go_to_those_who_asked_and_a_lost_one_is_asked_for_again()
    {
        var residents = _game.World.Server.Residents.All.Take(3).ToList();
        _game.World.Wire.Drop("sendProfile", times: 1);
        _game.World.Wire.Reorder("profileSent", 1, times: 1);
        Dictionary<string, string?> names = [];

        // The three questions go out together. Keeping names by id makes a swapped answer visible,
        // and the loop below ends only when the dropped question has been answered too.
        foreach (var resident in residents)
            State.Run(async () => names[resident.Id] = (await Fetchprofile.of(State, resident.Id, "name"))?["name"].Text);
        _game.PassUntil(() => names.Count == residents.Count);

        Assert.Equal(residents.Select(resident => resident.Name), residents.Select(resident => names[resident.Id]));
    }

    [AvaloniaFact]
    public void A_plain_socket_speaks_with_the_chat_line_and_comes_back_after_a_cut()
    {
        _game.World.Server.Chat.On("ping", (session, request) => session.Send("pong", new() { ["n"] = request["n"].Int }));
        List<int?> heard = [];
        var handlers = new Handlers();
        handlers.Add("pong", answer => heard.Add(answer["n"].Int));
        using var socket = Device.Web.PlainSocketTo(
            () => Connection.defaultURL + "/chat", [("userId", Connection.getuserId()), ("accessToken", Connection.getToken())], handlers);
        socket.Open();

        foreach (int number in (int[])[1, 2])
        {
            // Send is itself the condition: it is tried again until the socket takes the message,
            // which covers the time of reconnecting in the second round.
            _game.PassUntil(() => socket.Send($$"""{"eventName":"ping","n":{{number}}}"""));
            _game.Pass(60);
            _game.World.Wire.Cut(LineKind.Chat);
            // Without this wait the next number could go into the socket that was just cut.
            _game.PassUntil(() => !socket.IsConnected);
        }

        Assert.Equal([1, 2], heard);
    }
}
