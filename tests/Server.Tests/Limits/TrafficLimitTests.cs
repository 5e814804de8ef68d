/*
 * Checks how TrafficLimit divides what the server reads and answers among its connections. A
 * Sender reads from a limited line over a pipe that is full from the start, and takes one piece
 * each time TrySend succeeds. Pass runs a test's step every 10 milliseconds of fake time and works
 * off the queue on the test's own thread, so the amounts taken depend on the limit alone.
 */
using System.Buffers;
using System.IO.Pipelines;
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

public sealed class TrafficLimitTests
{
    const int Kilobyte = 1024;
    const int Megabyte = 1024 * Kilobyte;
    const int Flooders = 16;

    /// <summary>So much of many tiny frames is taken at a time.</summary>
    const int TinyPiece = 139;

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(10);
    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);

    readonly FakeTimeProvider _time = new();
    readonly Queue<Action> _queue = [];
    readonly TrafficLimit _traffic;

    public TrafficLimitTests() => _traffic = new(_time);

    [Theory]
    [InlineData(TinyPiece, 3 * Megabyte, 5 * Megabyte)]
    [InlineData(16 * Kilobyte, 14 * Megabyte, 18 * Megabyte)]
    public void Who_send_all_they_can_share_what_the_server_takes_in_a_second(int piece, int least, int most)
    {
        // The same 16 senders get 3 to 5 megabytes through in tiny pieces and 14 to 18 in large
        // ones, so the limit cannot rest on bytes alone.
        List<Sender> flooders = [.. Enumerable.Range(0, Flooders).Select(_ => new Sender(_traffic, piece))];

        Pass(Second, () => SendAll(flooders));

        Assert.InRange(flooders.Sum(flooder => flooder.Taken), least, most);
        // Sharing means here that the one who got least has at least half of what the luckiest
        // got.
        Assert.InRange(flooders.Min(flooder => flooder.Taken), flooders.Max(flooder => flooder.Taken) / 2, most);
    }

    [Fact]
    public void A_players_events_never_wait_for_a_flood()
    {
        List<Sender> flooders = [.. Enumerable.Range(0, Flooders).Select(_ => new Sender(_traffic, TinyPiece))];
        var player = new Sender(_traffic, piece: 300);
        int events = 0;

        Pass(Second, () =>
        {
            SendAll(flooders);
            // The flooders have just taken all they could, and still the player's piece has to
            // pass at once. It comes on every second step, so 50 times in the second.
            if (++events % 2 == 0)
                Assert.True(player.TrySend());
        });
    }

    [Fact]
    public void A_picture_is_there_in_a_moment()
    {
        var player = new Sender(_traffic, piece: 4 * Kilobyte);

        // In these 150 milliseconds a megabyte has to pass, which is 256 pieces of 4 kilobytes.
        Pass(15 * Moment, () => SendAll([player]));

        Assert.InRange(player.Taken, Megabyte, Sender.Everything);
    }

    [Fact]
    public void A_page_full_of_pictures_is_there_at_once_and_whoever_asks_on_and_on_has_to_wait()
    {
        var player = new Sender(_traffic, piece: 100, answer: 10 * Kilobyte);
        int pictures = 0;

        while (player.TrySend())
            pictures++;

        // No time passes in the loop, so this is what one may ask for in one go: 60 to 200 answers
        // of 10 kilobytes, some 600 kilobytes to 2 megabytes.
        Assert.InRange(pictures, 60, 200);
    }

    [Fact]
    public void Who_asks_now_and_then_waits_for_none_of_hundreds_of_connections_that_ask_without_a_pause()
    {
        List<Sender> greedy = [.. Enumerable.Range(0, 300).Select(_ => new Sender(_traffic, piece: 100, answer: 400 * Kilobyte))];
        var player = new Sender(_traffic, piece: 100, answer: 80 * Kilobyte);
        var (moment, waited, longest) = (0, 0, 0);

        Pass(5 * Second, () =>
        {
            SendAll(greedy);
            // A new request begins on every fifth step, 50 milliseconds apart, but a refused one
            // is tried again on each step. While one waits, the left side is false and moment
            // stands still.
            if (waited == 0 && moment++ % 5 != 0)
                return;
            waited = player.TrySend() ? 0 : waited + 1;
            longest = Math.Max(longest, waited);
        });

        // Each refusal costs a step of 10 milliseconds, so no more than three in a row are borne.
        Assert.InRange(longest * Moment.TotalMilliseconds, 0, 30);
    }

    static void SendAll(List<Sender> senders)
    {
        // Count lets each sender try once a round. Any would stop at the first success and so let
        // the first sender take all there is.
        while (senders.Count(sender => sender.TrySend()) > 0)
        {
        }
    }

    void Pass(TimeSpan span, Action step)
    {
        var context = new QueueContext(_queue.Enqueue);
        for (var passed = TimeSpan.Zero; passed < span; passed += Moment)
        {
            context.Post(step);
            // The queue is emptied before the clock moves and again after it, so that what the
            // advance sets free is done before the next step.
            Work();
            _time.Advance(Moment);
            Work();
        }
    }

    void Work()
    {
        while (_queue.TryDequeue(out var step))
            step();
    }

    sealed class Sender(TrafficLimit traffic, int piece, int? answer = null)
    {
        public const int Everything = 8 * Megabyte;

        static readonly byte[] Bytes = new byte[Everything];

        /// <summary>
        /// The pipe holds all its bytes from the start, so a read that stays pending is held back
        /// by the limit and not by a lack of data.
        /// </summary>
        readonly TrafficLimit.LimitedLine _line = traffic.Limit(new Line(PipeReader.Create(new ReadOnlySequence<byte>(Bytes))), caller: null, default);
        Task<ReadResult>? _reading;

        public int Taken { get; private set; }

        /// <summary>False while the server lets this one wait.</summary>
        public bool TrySend()
        {
            // A pending read is kept for the next try, as a pipe takes no second read before the
            // first is finished. It is turned into a Task because a ValueTask may not be looked at
            // again and again.
            _reading ??= _line.ReadAsync().AsTask();
            if (!_reading.IsCompletedSuccessfully)
                return false;

            // GetPosition throws when fewer bytes than a piece are left, so no test may try to
            // take more than Everything from one sender.
            _line.AdvanceTo(_reading.Result.Buffer.GetPosition(piece));
            if (answer is { } bytes)
                _line.CountAnswer(bytes);
            _reading = null;
            Taken += piece;
            return true;
        }
    }

    sealed record Line(PipeReader Input) : IDuplexPipe
    {
        public PipeWriter Output => throw new NotSupportedException();
    }
}
