namespace Game;

/// <summary>The second form of the conference: it joins at once, and offers the camera.</summary>
public sealed class ConferenceApp(Boardcalls calls) : ConferenceApp1(calls)
{
    bool hasJoined;

    public override bool offersVideo => true;

    protected override Conferencetexts texts => Conferencetexts.seatIndexed;

    protected override double joinDelay => 0;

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
