namespace Game;

/// <summary>What the members of a conference tell each other. All but the farewell are followed by the sender's seat.</summary>
public sealed record Conferencetexts(string greeting, string muted, string unmuted, string farewell)
{
    public static readonly Conferencetexts plain = new("@@", "_*", "*_", "_@Cancelled@_");
    public static readonly Conferencetexts seatIndexed = new("@#*&", "@Mute&", "@UnMute&", "*&ManuallyCanceled");

    /// <summary>Null if the text says nothing about this seat's microphone. Each player chooses a form, so both are understood.</summary>
    public static bool? saysMuted(string text, int seat)
    {
        foreach (var form in (Conferencetexts[])[plain, seatIndexed])
        {
            if (text == form.muted + seat || text == form.unmuted + seat)
                return text == form.muted + seat;
        }

        return null;
    }
}
