using System.Buffers;
using System.IO.Pipelines;

namespace Server;

/// <summary>
/// Limits how much the server takes off its lines each second. Whoever sends more loses nothing: the rest waits, as on a slow line.
/// The answers to requests count, too: a few bytes can ask for many.
/// </summary>
public sealed class TrafficLimit(TimeProvider time)
{
    /// <summary>In bytes a second. Each connection may always send so much: a player's events and voice wait for nobody.</summary>
    const int OfEach = 48 * 1024;

    /// <summary>In bytes: enough to sign in. Or a thousand who come at once would bring a second's work.</summary>
    const int OfNewcomer = OfEach / 4;

    /// <summary>In bytes a second. Those who send more take turns at this.</summary>
    const int OfAll = 16 * 1024 * 1024;

    /// <summary>Taking the smallest piece off a line is as much work as so many bytes of a large one.</summary>
    const int BytesOfPiece = 512;

    /// <summary>Answering the smallest request is as much work as taking so many bytes off a line.</summary>
    const int BytesOfAnswer = 1024;

    /// <summary>So many bytes of an answer are as much work as one that comes in.</summary>
    const int AnsweredForOne = 4;

    /// <summary>A connection that was quiet for so long counts as a newcomer: it goes before all that ask without a pause.</summary>
    static readonly TimeSpan Rest = TimeSpan.FromMilliseconds(10);

    readonly PacedQueue _turns = new(time);

    /// <param name="caller">An <see cref="Addresses.Caller"/>.</param>
    public LimitedLine Limit(IDuplexPipe line, string? caller, CancellationToken hangingUp) =>
        new(line, _turns, caller, time, hangingUp);

    public sealed class LimitedLine(IDuplexPipe line, PacedQueue turns, string? caller, TimeProvider time, CancellationToken hangingUp)
        : PipeReader, IDuplexPipe
    {
        ReadOnlySequence<byte> _unread;
        FairQueue.Visitor _visitor = turns.Welcome(caller);

        /// <summary>When the last piece was taken, or the last answer given.</summary>
        long _lastPiece = time.GetTimestamp();

        /// <summary>In bytes, of the connection's own share. Below zero it is what has been taken beyond that.</summary>
        double _left = OfNewcomer;

        public PipeReader Input => this;

        public PipeWriter Output => line.Output;

        /// <summary>The next request takes its turn. The connection's own share is for events and voice, not for this.</summary>
        public void CountAnswer(long bytes)
        {
            _left = Math.Min(0, _left) - BytesOfAnswer - (bytes / AnsweredForOne);
            _lastPiece = time.GetTimestamp();
        }

        public override async ValueTask<ReadResult> ReadAsync(CancellationToken cancellationToken = default)
        {
            var result = await line.Input.ReadAsync(cancellationToken);
            if (_left < 0 && !result.Buffer.IsEmpty)
                await WaitForTurnAsync();
            _unread = result.Buffer;
            return result;
        }

        public override bool TryRead(out ReadResult result)
        {
            result = default;
            if (_left < 0 || !line.Input.TryRead(out result))
                return false;
            _unread = result.Buffer;
            return true;
        }

        public override void AdvanceTo(SequencePosition consumed) => AdvanceTo(consumed, consumed);

        public override void AdvanceTo(SequencePosition consumed, SequencePosition examined)
        {
            double earned = time.GetElapsedTime(_lastPiece).TotalSeconds * OfEach;
            _lastPiece = time.GetTimestamp();
            _left = Math.Min(OfEach, _left + earned) - BytesOfPiece - _unread.Slice(0, consumed).Length;
            line.Input.AdvanceTo(consumed, examined);
        }

        public override void CancelPendingRead() => line.Input.CancelPendingRead();

        public override void Complete(Exception? exception = null) => line.Input.Complete(exception);

        async Task WaitForTurnAsync()
        {
            if (time.GetElapsedTime(_lastPiece) >= Rest)
                _visitor = turns.Welcome(caller);
            await turns.WaitAsync(_visitor, TimeSpan.FromSeconds(-_left / OfAll), hangingUp);
            _left = 0;
            _lastPiece = time.GetTimestamp();
        }
    }
}
