using Server;

namespace Scenes;

// Chat, emojis and gifts of the other seats, as the server relays them.
public sealed partial class Testgame
{
    public IReadOnlyList<Throwgifts> Gifts => [.. GameLoop.Current.Components.OfType<Throwgifts>()];

    /// <summary>Off at first: what residents say by chance would disturb a test that counts events or waits for silence.</summary>
    public bool ResidentsTalk
    {
        set => World.Server.Feature<ResidentTalk>().IsSilent = !value;
    }

    public Seatspeech SpeechOf(int seat) => Uicontroller.uicontroller!.speech[seat];

    public void Hear(int seat, string line) => Act(() => TableTalk.Say(ServerBoard, ServerBoard.PlayerAt(seat)!, line));

    public void Hear(int seat, Emoji emoji) => Act(() => TableTalk.Show(ServerBoard, ServerBoard.PlayerAt(seat)!, emoji));

    public void Hear(int from, int to, Gift gift) =>
        Act(() => TableTalk.Throw(ServerBoard, ServerBoard.PlayerAt(from)!, ServerBoard.PlayerAt(to)!, gift));

    public void Say(string line)
    {
        Tap("Chat");
        Type("Message", line);
        Tap("Send");
    }
}
