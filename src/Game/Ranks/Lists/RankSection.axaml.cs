using Avalonia.Controls;

namespace Game;

/// <summary>The way to a weekly ranking, with its last winners and the player's own place.</summary>
public sealed partial class RankSection : UserControl
{
    const double winnerFace = 96;
    const int playersInFirstView = 10;

    public RankSection() => InitializeComponent();

    public void show(Weeklykind kind)
    {
        var own = state.users;
        var ranking = kind.ranking;
        key.Tone = kind.tone;
        key.sayName("{0}. My place: {1}, {2}", Words.of(kind.title), ranking.ownPlace, ranking.ownAmount);
        key.Explain(() => kind.unit is { } english ? Words.of(english) : null);
        title.say(kind.title);
        prize.Source = Art.Picture(kind.picture);
        ownPlace.Text = ranking.ownPlace;
        ownName.Text = own.username.ToUpperInvariant();
        ownFace.showPlayer(own.serverspecificId, state.userImageURLTxt, own.hasMembership);
        ownAmount.Picture = Art.Picture(kind.currency);
        ownAmount.Text = ranking.ownAmount;
        winners.Items.Clear();
        foreach (var (index, winner) in ranking.lastWinners.Take(Rankedlist.podiumPlaces).Index())
            winners.Items.Add(new Winner { Place = $"{index + 1}", Text = winner.shownName, Lead = winner.face(winnerFace) });
        fetchFirstFaces(ranking);
    }

    /// <summary>The list then opens with its faces, and none of its rows is drawn twice.</summary>
    static void fetchFirstFaces(Weeklyranking ranking)
    {
        foreach (var player in ranking.players.Take(playersInFirstView))
            _ = Device.Pictures.LoadAsync(player.picture);
    }
}
