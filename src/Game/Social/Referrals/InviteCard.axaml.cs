using Avalonia.Controls;

namespace Game;

/// <summary>A friend whose reward is open, or the empty place of the next one.</summary>
public sealed partial class InviteCard : UserControl
{
    /// <param name="pointsEarned">Only for a loyal player.</param>
    internal InviteCard(RefferralsData? friend, long gemsEarned, int? pointsEarned)
    {
        InitializeComponent();
        gems.Text = $"{gemsEarned}";
        gems.sayName("{0} GEMS", gemsEarned);
        points.Text = $"{pointsEarned}";
        points.IsVisible = pointsEarned is not null;
        friendName.Text = friend is null ? Words.of("Next Invite")
            : friend._id == "" ? Words.of("A friend")
            : friend.fbname ?? friend.username;
        if (friend is null)
            return;
        card.Tone = Tone.Gold;
        face.IsVisible = true;
        face.showPlayer(friend._id, state.friendOf(friend._id)?.picture);
    }
}
