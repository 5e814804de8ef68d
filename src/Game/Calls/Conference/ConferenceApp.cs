using Rules;

namespace Game;

/// <summary>The second form of the conference: it joins at once, offers the camera, and keeps who is muted among the preferences.</summary>
public sealed class ConferenceApp(Boardcalls calls) : ConferenceApp1(calls)
{
    bool hasJoined;

    public override bool offersVideo => true;

    protected override Conferencetexts texts => Conferencetexts.seatIndexed;

    protected override double joinDelay => 0;

    public override void setMuted(int seat, bool isMuted)
    {
        base.setMuted(seat, isMuted);
        AudiocallManager.store(seat, ownSeat, isMuted);
    }

    protected override void Created()
    {
        base.Created();
        for (int seat = 0; seat < Seats.Count; seat++)
            base.setMuted(seat, AudiocallManager.isMuted(seat, ownSeat));
    }

    protected override void onJoined()
    {
        hasJoined = true;
        connection.CallFireBase("audio_call_connection_established");
    }

    protected override void Destroyed()
    {
        if (hasJoined)
            connection.CallFireBase("audio_call_connection_terminated");
    }
}
