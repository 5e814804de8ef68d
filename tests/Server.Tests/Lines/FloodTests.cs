/*
 * Checks that clients who send, connect or hang up in masses can fill neither the server's loop
 * nor its memory. Many tests give ServerWorld a plain queue for its loop, so that they decide when
 * work is done and can count what waits; others run posted work at once with work => work().
 * FedSocket is a client that says what the test tells it to, and FloodingSocket sends a fixed list
 * of frames and may leave the answers unread. Time is mostly fake and moves only when a test
 * advances it.
 */
using System.Net.WebSockets;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

public sealed class FloodTests
{
    const int Flood = 20_000;

    [Theory]
    [InlineData(true, Flood, Flood)]
    [InlineData(false, 1, 2_000)]
    public void A_flood_is_taken_in_portions_and_only_while_its_sender_reads_the_answers(bool reads, int leastHandled, int mostHandled)
    {
        Queue<Action> loop = [];
        var time = new FakeTimeProvider();
        using var world = new ServerWorld(loop.Enqueue, time, seed: 1);
        var address = new Uri($"ws://127.0.0.1/socket.io/?accessToken={world.Server.Tokens.Issue(world.Server.Residents.All[0])}");
        var (handled, longestQueue) = (0, 0);
        world.Server.Main.On("knock", (_, _) => handled++);
        using var socket = Knocking(reads);

        var serving = world.Serve(address, socket);
        // The bound of 10,000 steps, or 500 seconds of fake time, keeps a line that never ends
        // from hanging the test.
        for (int step = 0; step < 10_000 && !serving.IsCompleted; step++)
        {
            // Measured before the queue is emptied, so it shows how much the last advance has let
            // in at once.
            longestQueue = Math.Max(longestQueue, loop.Count);
            while (loop.TryDequeue(out var work))
                work();
            time.Advance(TimeSpan.FromMilliseconds(50));
        }

        // Serving has to end without an exception, also for the sender who is cut off for reading
        // nothing.
        Assert.True(serving.IsCompletedSuccessfully);
        Assert.InRange(longestQueue, 1, 200);
        Assert.InRange(handled, leastHandled, mostHandled);
    }

    /// <summary>A hundred who were heard as fast as the server can would take a whole processor.</summary>
    [Fact]
    public void A_flood_is_heard_as_slowly_as_a_busy_player()
    {
        var time = new FakeTimeProvider();
        using var world = new ServerWorld(work => work(), time, seed: 1);
        int handled = 0;
        world.Server.Main.On("knock", (_, _) => handled++);
        using var socket = Knocking(reads: true);
        world.Serve(new($"ws://127.0.0.1/socket.io/?accessToken={world.Server.Tokens.Issue(world.Server.Residents.All[0])}"), socket);
        for (int step = 0; step < 100; step++)
            time.Advance(TimeSpan.FromMilliseconds(100));

        // The loop lasts 10 seconds of fake time, so this allows 100 to 500 events a second, out
        // of the 20,000 that stand ready.
        Assert.InRange(handled, 1000, 5000);
    }

    /// <summary>A frame that is no JSON takes as long to read as many events.</summary>
    [Theory]
    [InlineData("chat", "42[", """{"eventName":"knock"}""")]
    [InlineData("socket.io/", "42[", """42["knock"]""")]
    [InlineData("socket.io/", """42["event","{"]""", """42["knock"]""")]
    [InlineData("socket.io/", "3{", """42["knock"]""")]
    [InlineData("socket.io/", "9{", """42["knock"]""")]
    public void Nonsense_is_heard_in_no_hurry(string path, string nonsense, string sense)
    {
        Queue<Action> loop = [];
        var time = new FakeTimeProvider();
        using var world = new ServerWorld(loop.Enqueue, time, seed: 1);
        var account = world.Server.Residents.All[0];
        int knocks = 0;
        // Both lines count into the same variable, as the path decides which of them hears the
        // knock.
        world.Server.Main.On("knock", (_, _) => knocks++);
        world.Server.Chat.On("knock", (_, _) => knocks++);
        using var socket = new FedSocket();
        // The chat line gets no sign-in frame, its frames being bare JSON without the numbers in
        // front.
        if (path != "chat")
            socket.Say("40");
        // The one sensible frame stands behind twelve useless ones, so the time until its knock is
        // the time that those have cost.
        foreach (string frame in Enumerable.Repeat(nonsense, 12).Append(sense))
            socket.Say(frame);
        world.Serve(new($"ws://127.0.0.1/{path}?accessToken={world.Server.Tokens.Issue(account)}&userId={account.Id}"), socket);

        int milliseconds = 0;
        for (; knocks == 0 && milliseconds < 10_000; milliseconds += 10)
        {
            while (loop.TryDequeue(out var work))
                work();
            time.Advance(TimeSpan.FromMilliseconds(10));
        }

        Assert.Equal(1, knocks);
        // Twelve frames read without a pause would leave this at 0. At least 100 milliseconds
        // means more than 8 for each.
        Assert.InRange(milliseconds, 100, 10_000);
    }

    [Fact]
    public void Whoever_reads_nothing_is_cut_off_before_megabytes_wait_for_them()
    {
        Queue<Action> loop = [];
        var time = new FakeTimeProvider();
        using var world = new ServerWorld(loop.Enqueue, time, seed: 1);
        var account = world.Server.Residents.All[0];
        using var socket = Knocking(reads: false);
        var serving = world.Serve(new($"ws://127.0.0.1/socket.io/?accessToken={world.Server.Tokens.Issue(account)}"), socket);
        int written = 0;
        for (int step = 0; step < 1000 && !serving.IsCompleted; step++)
        {
            // The message is built by a function that counts its own calls, so written tells how
            // many were really made, not how often Send was called.
            world.Server.Main.Send(account.Id, "news", _ => new() { ["text"] = new string('a', 100_000), ["number"] = ++written });
            while (loop.TryDequeue(out var work))
                work();
            time.Advance(TimeSpan.FromMilliseconds(250));
        }

        Assert.True(serving.IsCompleted);
        // At 100,000 characters each, 10 to 100 messages are about 1 to 10 megabytes.
        Assert.InRange(written, 10, 100);
    }

    /// <summary>Half-sent pictures of a crowd would take gigabytes.</summary>
    [Fact]
    public void Of_too_many_who_send_something_large_at_once_the_slowest_are_cut_off()
    {
        const int Crowd = 40;
        Queue<Action> loop = [];
        using var world = new ServerWorld(loop.Enqueue, new FakeTimeProvider(), seed: 1);
        var sockets = Enumerable.Range(0, Crowd).Select(_ => new FedSocket()).ToList();
        // Zip pairs each socket with an account of its own. ToList starts all the lines now and
        // only once; a lazy query would serve them anew each time it is read.
        var lines = sockets.Zip(world.Server.Residents.All, (socket, account) =>
            world.Serve(new($"ws://127.0.0.1/socket.io/?accessToken={world.Server.Tokens.Issue(account)}"), socket)).ToList();
        sockets.ForEach(socket => socket.Say("40"));
        // All are signed in before the first picture is sent, so that the pictures alone decide
        // who is cut off.
        Work();

        sockets.ForEach(socket => socket.Say($$"""42["updateProfile",{"image":"{{new string('a', 1_000_000)}}"}]"""));
        Work();

        Assert.Equal(Enumerable.Range(0, Crowd).Select(number => number < Crowd - 32), lines.Select(line => line.IsCompleted));

        void Work()
        {
            // Work that is posted by other work is done as well, since the loop only ends on an
            // empty queue.
            while (loop.TryDequeue(out var work))
                work();
        }
    }

    [Fact]
    public void An_account_that_comes_again_and_again_leaves_no_crowd_of_old_lines_behind()
    {
        const int Times = 210;
        using var world = new ServerWorld(work => work(), new FakeTimeProvider(), seed: 1);
        string token = world.Server.Tokens.Issue(world.Server.Residents.All[0]);

        var lines = Enumerable.Range(0, Times).Select(_ =>
        {
            var player = new FedSocket();
            player.Say("40");
            return world.Serve(new($"ws://127.0.0.1/socket.io/?accessToken={token}"), player);
        }).ToList();

        // The clock never moves, so an old line that only a timeout could end would still be
        // counted. Some of the 210 must have ended without one.
        Assert.InRange(lines.Count(line => !line.IsCompleted), 1, Times - 1);
        // The newest connection must not be among those that were ended.
        Assert.False(lines[^1].IsCompleted);
    }

    /// <summary>Or connections that are opened and dropped without end would pile up, with all that belongs to them.</summary>
    [Fact]
    public void Whoever_hangs_up_before_their_turn_is_let_in_only_if_they_have_said_something()
    {
        Queue<Action> loop = [];
        using var world = new ServerWorld(loop.Enqueue, new FakeTimeProvider(), seed: 1);
        List<Account> admitted = [];
        int knocks = 0;
        world.Server.Chat.SignedIn += session => admitted.Add(session.Account);
        world.Server.Chat.On("knock", (_, _) => knocks++);
        var (silent, speaker) = (world.Server.Residents.All[0], world.Server.Residents.All[1]);
        foreach (var account in new[] { silent, speaker })
        {
            using var socket = new FedSocket();
            if (account == speaker)
                socket.Say("""{"eventName":"knock"}""");
            // Both have hung up before they are served, and nothing in the queue runs until the
            // loop further down, so the server meets them when they have already gone.
            socket.HangUp();
            world.Serve(new($"ws://127.0.0.1/chat?accessToken={world.Server.Tokens.Issue(account)}&userId={account.Id}"), socket);
        }

        while (loop.TryDequeue(out var work))
            work();

        Assert.Equal([speaker], admitted);
        Assert.Equal(1, knocks);
    }

    /// <summary>Or the server would be busy with a crowd long after that has left.</summary>
    [Fact]
    public void What_was_said_before_a_hang_up_is_done_but_nobody_writes_the_answers()
    {
        const int Knocks = 50;
        Queue<Action> loop = [];
        using var world = new ServerWorld(loop.Enqueue, new FakeTimeProvider(), seed: 1);
        var (knocks, answers, profiles) = (0, 0, 0);
        world.Server.Main.On("knock", (session, _) =>
        {
            knocks++;
            // The answer is given as a function, so answers only rises if somebody builds it for
            // writing.
            session.Answer("answer", () => new JsonArray(++answers));
            world.Server.Profiles.SendOwn(session.Account);
        });
        world.Server.Profiles.WritingOwn += (_, _, _) => profiles++;
        using var socket = new FedSocket();
        socket.Say("40");
        world.Serve(new($"ws://127.0.0.1/socket.io/?accessToken={world.Server.Tokens.Issue(world.Server.Residents.All[0])}"), socket);
        // The sign-in is finished here, so that what follows tests only the knocks and the
        // hang-up.
        Work();

        foreach (int number in Enumerable.Range(0, Knocks))
            socket.Say($$"""42{{number}}["knock"]""");
        // The hang-up comes before the queue is worked off, so the knocks are handled when nobody
        // is left to read an answer.
        socket.HangUp();
        Work();

        // All 50 knocks are handled, while neither an answer nor a profile is built for a line
        // that is gone.
        Assert.Equal((Knocks, 0, 0), (knocks, answers, profiles));

        void Work()
        {
            while (loop.TryDequeue(out var work))
                work();
        }
    }

    [Fact]
    public void A_crowd_at_the_door_is_heard_only_once_it_is_let_in()
    {
        const int Knocks = 50;
        Queue<Action> loop = [];
        using var world = new ServerWorld(loop.Enqueue, new FakeTimeProvider(), seed: 1);
        int knocks = 0;
        world.Server.Main.On("knock", (_, _) => knocks++);
        using var socket = new FedSocket();
        socket.Say("40");
        foreach (int number in Enumerable.Range(0, Knocks))
            socket.Say($$"""42{{number}}["knock"]""");

        world.Serve(new($"ws://127.0.0.1/socket.io/?accessToken={world.Server.Tokens.Issue(world.Server.Residents.All[0])}"), socket);
        // Read before any work has run: 51 frames lie ready, but the line may have posted only a
        // few jobs and not one for each frame.
        int waiting = loop.Count;
        while (loop.TryDequeue(out var work))
            work();

        Assert.InRange(waiting, 1, 3);
        Assert.Equal(Knocks, knocks);
    }

    /// <summary>All that belongs to a connection takes some 20 KB.</summary>
    [Fact]
    public void Of_somebody_who_has_hung_up_only_their_words_wait()
    {
        using var world = new ServerWorld();
        int knocks = 0;
        world.Server.Chat.On("knock", (_, _) => knocks++);
        world.Server.Chat.IsSilent = true;

        var socket = KnockAndHangUp();
        // The socket can only be collected if nothing on the server holds it any more, though its
        // knock is still waiting.
        GC.Collect();

        Assert.False(socket.TryGetTarget(out _));
        Assert.Equal(0, knocks);
        // Once the chat is no longer silent, the knock that waited has to be handled, even though
        // its connection no longer exists.
        world.Server.Chat.IsSilent = false;
        Assert.Equal(1, knocks);

        // Were this inlined, its local could stay alive in the caller's frame, and the collection
        // would not free the socket.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference<FedSocket> KnockAndHangUp()
        {
            var account = world.Server.Residents.All[0];
            var socket = new FedSocket();
            socket.Say("""{"eventName":"knock"}""");
            socket.HangUp();
            world.Serve(new($"ws://127.0.0.1/chat?accessToken={world.Server.Tokens.Issue(account)}&userId={account.Id}"), socket);
            world.Settle();
            return new(socket);
        }
    }

    [Theory]
    [InlineData(100, 25)]
    [InlineData(100_000, 2)]
    public async Task A_stranger_may_neither_stay_nor_send_much(int bytes, double goneAfter)
    {
        using var world = new ServerWorld();
        // The address carries no token, which makes this one a stranger.
        var dialling = world.Dial(new("ws://127.0.0.1/socket.io/"), default);
        world.Settle();
        var socket = await dialling;

        for (int second = 0; second < goneAfter; second++)
        {
            // The send is not awaited, since one that fails or never ends on a closed line must
            // not stop the test.
            _ = socket.SendAsync(new byte[bytes], WebSocketMessageType.Text, endOfMessage: true, default);
            world.Pass(1);
        }

        Assert.False(world.Wire.IsOpen(LineKind.Main));
    }

    /// <summary>Signs in and knocks without end.</summary>
    static FloodingSocket Knocking(bool reads) => new(
        WebSocketMessageType.Text,
        [.. Enumerable.Range(0, Flood + 1).Select(number => Encoding.UTF8.GetBytes(number == 0 ? "40" : $"42{number}[\"knock\"]"))],
        reads);
}
