namespace Game;

/// <summary>Who has given most in this club in the last day and the last week.</summary>
public sealed class Clubtopspenderslist : Clubranking<Clubtopspenderslist>
{
    protected override string title => "Top contributors";

    protected override string rules => "Every gift in this room earns points for its giver and for the club. More points, higher level!";

    protected override string rulesEvent => "topcontributers_rules";

    protected override Clubperiod[] periods { get; } =
    [
        new("24 hours", "clubRatingDaily", "topcontributers_24hrs"),
        new("7 days", "clubRatingWeekly", "topcontributers_weekly"),
    ];

    public void openTopContributerPanel()
    {
        open("sendClubRating", "clubRatingSent");
        view.headline.Picture = Art.Picture("trophy");
        view.headline.say("Club total: {0}", Matchmaking.getBetAmuntInKM(room?.totalXps ?? 0));
        connection.CallFireBase("clubratinglist_open");
    }

    /// <summary>The first contributor's amount is written out.</summary>
    protected override void prepare(Payload answer) =>
        view.list.amountOf = player => player.place == 1 ? $"{(long)player.count}" : Matchmaking.getBetAmuntInKM((float)player.count);

    /// <summary>The first contributor always has a gender sign; the others only as VIPs, like those in the rows.</summary>
    protected override void finishPodium(List<Clubratinglists> rows, bool isFirstPeriod)
    {
        List<Winner> winners = [.. view.list.podium.Items.OfType<Winner>()];
        var first = winners[0];
        foreach (var (winner, row) in winners.Zip(rows))
            winner.Flag = winner == first || row.hasMembership ? Clubpanels.genderMark(row.gender) : null;
        if (rows.Count > 0)
            return;
        first.Text = isFirstPeriod ? "....." : "....";
        first.Content = new Amount { Picture = Art.Picture(view.list.currency), Text = "0" };
    }
}
