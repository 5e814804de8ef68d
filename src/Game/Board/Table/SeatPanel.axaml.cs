using System.Globalization;
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Media;
using Rules;

namespace Game;

/// <summary>One corner of the table: the player, the die, the values in hand, and how many pawns are home.</summary>
public sealed partial class SeatPanel : UserControl
{
    const double faceFromEdge = 43;
    const double faceFromTop = 45;
    const double signSize = 17;
    const int valuesInRow = 3;
    const double largeValue = 27;
    const double smallValue = 20;
    const double leftOpacity = .45;
    const int medals = 3;
    const int longestName = 8;

    /// <summary>About a unit of the ring's length: a finer step would be drawn and not seen.</summary>
    const double ringSteps = 200;

    readonly Seat colour;
    readonly Component clock;
    int[] shownValues = [];

    internal SeatPanel(Seat colour, Component clock)
    {
        InitializeComponent();
        this.colour = colour;
        this.clock = clock;
        die = new DieKey(clock);
        diePlace.Child = die;
        for (int i = 0; i < Seats.PawnsEach; i++)
            homeSigns.Children.Add(new PathIcon { Width = signSize, Data = Art.Icon(SeatArt.Sign(colour)) });
        refresh();
    }

    public DieKey die { get; }

    public bool isAbove { get; private set; }

    public bool isRight { get; private set; }

    /// <summary>On the page.</summary>
    public Point faceMiddle =>
        new(Canvas.GetLeft(this) + (isRight ? Width - faceFromEdge : faceFromEdge), Canvas.GetTop(this) + faceFromTop);

    /// <summary>Where the tail of the player's speech ends: at the face, on the side of the board.</summary>
    public Point speechAnchor => faceMiddle + new Point(0, isAbove ? faceFromEdge : -faceFromEdge);

    public bool isShown
    {
        get => IsVisible;
        set => IsVisible = value;
    }

    /// <summary>The whole name, also if the panel has no room for it.</summary>
    public string name { get; set => change(ref field, value); } = "";

    public bool isVip { get; set => change(ref field, value); }

    public bool hasEventRing { get; set => change(ref field, value); }

    /// <summary>"A" or "B" in a team game.</summary>
    public string? team { get; set => change(ref field, value); }

    /// <summary>The server plays for this seat.</summary>
    public bool isBot { get; set => change(ref field, value); }

    public bool hasLeft { get; set => change(ref field, value); }

    /// <summary>Nobody has taken the seat yet.</summary>
    public bool isEmpty { get; set => change(ref field, value); }

    /// <summary>0 while the seat plays. The first gets a crown.</summary>
    public int place
    {
        get;
        set
        {
            if (value > 0 && value != field)
                clock.Run(badge.Pop);
            change(ref field, value);
        }
    }

    /// <summary>The part of the turn that is left; none hides the ring.</summary>
    public double? timeLeft
    {
        get => face.TimeLeft;
        set => face.TimeLeft = value is { } part ? Math.Ceiling(Math.Clamp(part, 0, 1) * ringSteps) / ringSteps : null;
    }

    /// <summary>The whole ring is lit, as a warning.</summary>
    public bool isRingLit
    {
        get => face.Classes.Contains("alarm");
        set => face.Classes.Set("alarm", value);
    }

    internal int pawnsHome { get; set => change(ref field, value); }

    internal bool isOnTurn { get; set => change(ref field, value); }

    /// <summary>Counts letters as they are seen, so that no emoji or marked letter is cut in two.</summary>
    public static string shortened(string name, int longest = longestName) =>
        new StringInfo(name) is var letters && letters.LengthInTextElements > longest
            ? letters.SubstringByTextElements(0, longest - 1) + "..."
            : name;

    /// <summary>The values in hand, as small dice in place of the signs.</summary>
    public void showValues(IEnumerable<int> values)
    {
        if (values.SequenceEqual(shownValues))
            return;
        shownValues = [.. values];
        double size = shownValues.Length > valuesInRow ? smallValue : largeValue;
        hand.Children.Clear();
        foreach (int value in shownValues)
            hand.Children.Add(new Image { Width = size, Height = size, Source = Art.Picture(die.art.Face(value)) });

        // A skin may have the colour of the seat.
        handPlace.Background = die.art.Skin is null ? null : Glass.Night;
        refresh();
    }

    /// <summary>Seats at the right edge are turned round, so that faces stand outside and dice inside.</summary>
    internal void turnTo(bool isAbove, bool isRight)
    {
        this.isAbove = isAbove;
        this.isRight = isRight;
        body.FlowDirection = isRight ? FlowDirection.RightToLeft : FlowDirection.LeftToRight;
        die.pointFrom(below: isAbove);
    }

    void change<T>(ref T shown, T wanted)
    {
        if (EqualityComparer<T>.Default.Equals(shown, wanted))
            return;
        shown = wanted;
        refresh();
    }

    void refresh()
    {
        slab.Tone = isOnTurn ? Palette.ToneOf(colour) : Tone.Night;
        Surface.SetEdge(nameText, Palette.Of(slab.Tone).Edge);
        nameText.Text = shortened(name);
        secondLine.IsVisible = !isEmpty;
        homeSigns.IsVisible = shownValues.Length == 0 && !hasLeft;
        hand.IsVisible = !hasLeft;
        leftText.IsVisible = hasLeft;
        refreshFace();
        refreshSigns();
        refreshBadge();
    }

    void refreshFace()
    {
        face.Ring = hasEventRing ? Tone.Silver : isVip ? Tone.Gold : Palette.ToneOf(colour);
        face.IsVip = isVip;
        face.HasCrown = place == 1;
        face.Opacity = hasLeft ? leftOpacity : 1;
        face.IsVisible = !isEmpty;
        freeSeat.IsVisible = isEmpty;
        eventRing.IsVisible = hasEventRing && !isEmpty;
        botIcon.IsVisible = isBot && !hasLeft;
        teamTag.IsVisible = team is not null;
        teamText.Text = team;
        teamTag.Tone = team == "A" ? Tone.Teal : Tone.Rose;
        faceKey.say(AutomationProperties.NameProperty, describe);
    }

    void refreshSigns()
    {
        var lit = isOnTurn ? Inks.White : Fill.Solid(Palette.Of(colour).Light);
        foreach (var (index, sign) in homeSigns.Children.OfType<PathIcon>().Index())
            sign.Foreground = index < pawnsHome ? lit : Glass.Night;
    }

    /// <summary>A finished player of a team still rolls, for the partner.</summary>
    void refreshBadge()
    {
        bool hasMedal = place is > 0 and <= medals;
        badgePlace.IsVisible = (hasMedal && team is null) || hasLeft;
        diePlace.IsVisible = !badgePlace.IsVisible && !isEmpty;
        badge.Source = badgePlace.IsVisible ? Art.Picture(hasMedal ? $"place-{place}" : "door") : null;
    }

    internal string describe()
    {
        string?[] facts =
        [
            name,
            team is null ? null : Words.of("team {0}", team),
            pawnsHome > 0 ? Words.of("{0} at home", pawnsHome) : null,
            place > 0 ? Words.of("place {0}", place) : null,
            isBot ? Words.of("played automatically") : null,
        ];
        return facts.OfType<string>().Aggregate((before, fact) => Words.of("{0}, {1}", before, fact));
    }
}
