using Wire;

namespace Server;

/// <summary>One person's connection to a room. What it receives is passed on at once, on the connection's own thread.</summary>
/// <param name="post">This person's own way to the loop: who writes without end keeps nobody else waiting.</param>
sealed class RelayMember(Account account, RelayRoom room, VoiceLink link, TimeProvider time, Action<Action> post) : Participant(account, room)
{
    readonly Allowance _frames = new(time, times: 2000, seconds: 5);

    /// <summary>Twice what a voice needs: after a stall of the line, seconds of it arrive at once.</summary>
    readonly Allowance _sounds = new(time, times: 1000, seconds: 10);
    readonly Allowance _pictures = new(time, times: 30, seconds: 2);
    readonly Allowance _texts = new(time, times: 20, seconds: 4);

    public VoiceLink Link => link;

    public void Post(Action action) => post(action);

    /// <summary>A frame too many of its kind is dropped; a flood ends the connection.</summary>
    public void Receive(VoiceFrame frame)
    {
        if (!_frames.TryUse(this))
        {
            link.Close();
            return;
        }

        if (!Passes(frame))
            return;
        if (frame.Kind == VoiceFrameKind.Text)
            Room.SpreadText(this, frame.Text);
        else
            Room.Spread(this, frame);
    }

    bool Passes(VoiceFrame frame) => frame.Kind switch
    {
        VoiceFrameKind.Sound or VoiceFrameKind.LastSound => MaySpeak && _sounds.TryUse(this),
        VoiceFrameKind.Picture => Room.HasPictures && MaySpeak && _pictures.TryUse(this),
        VoiceFrameKind.Text => _texts.TryUse(this),
        _ => false,
    };
}
