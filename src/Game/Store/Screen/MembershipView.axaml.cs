using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>One thing that members have.</summary>
public sealed record Benefit(Func<string> title, string picture, Func<string> text);

/// <summary>The shop's VIP tab: five benefits round a stage, the key that subscribes, and the small print.</summary>
public sealed partial class MembershipView : UserControl
{
    public MembershipView() => InitializeComponent();

    /// <summary>The keys of the benefits that follow the one in front, in their order.</summary>
    public Key[] ring => [farFront, farBack, nearBack, nearFront];

    /// <summary>Turns the ring until one benefit stands in front.</summary>
    public void showBenefit(IReadOnlyList<Benefit> benefits, int front)
    {
        benefitPicture.Source = Art.Picture(benefits[front].picture);
        benefitTitle.Text = benefits[front].title();
        benefitText.Text = benefits[front].text();
        foreach (var (step, key) in ring.Index())
        {
            var benefit = benefits[(front + step + 1) % benefits.Count];
            key.Content = new Image { Source = Art.Picture(benefit.picture) };
            key.say(AutomationProperties.NameProperty, benefit.title);
        }
    }
}
