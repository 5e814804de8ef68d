using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Automation.Provider;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Threading;
using Avalonia.VisualTree;

namespace Scenes;

// What a player sees and does: by the names that a screen reader speaks, and only what is within reach.
// Names are given in English and looked for in the player's language.
public sealed partial class Testgame
{
    public IReadOnlyList<string> Names() => [.. WithinReach().Select(peer => peer.GetName()).Distinct()];

    public bool Sees(string name) => Named(name).Any();

    public bool CanTap(string name) => Named(name).Any(IsTappable);

    /// <summary>Taps the key with this name, or else the first whose name contains it, and runs one frame.</summary>
    public void Tap(string name) => Tap(Named(name).FirstOrDefault(IsTappable) ?? throw NotThere(name));

    /// <summary>Every key, choice and field that the player could use now.</summary>
    public IReadOnlyList<ControlAutomationPeer> Usable() =>
        [.. WithinReach().Where(peer => IsTappable(peer) || (peer.Owner is TextBox { IsReadOnly: false } && peer.IsEnabled()))];

    public void Tap(ControlAutomationPeer key)
    {
        if (key is IInvokeProvider button)
            Act(button.Invoke);
        else if (key is ISelectionItemProvider choice and not ToggleButtonAutomationPeer)
            Act(choice.Select);
        else
            Act(((IToggleProvider)key).Toggle);
    }

    public void Type(string field, string text) =>
        Type(Named(field).Select(peer => peer.Owner).OfType<TextBox>().FirstOrDefault() ?? throw NotThere(field), text);

    public void Type(TextBox box, string text)
    {
        box.Focus();
        Act(() => box.Text = text);
    }

    public void Press(PhysicalKey key)
    {
        ShowWindow();
        Act(() => Send(InputElement.KeyDownEvent, key));
        Send(InputElement.KeyUpEvent, key);
    }

    /// <summary>Of what has the keyboard.</summary>
    public string? FocusedName() =>
        Window.FocusManager.GetFocusedElement() is Control focused ? ControlAutomationPeer.CreatePeerForElement(focused).GetName() : null;

    /// <summary>Clicks a key that the test holds already. For long runs: it needs no layout.</summary>
    public void Click(Button key) => Act(() => key.RaiseEvent(new RoutedEventArgs(Button.ClickEvent)));

    public T Find<T>() where T : Visual
    {
        ShowWindow();
        return Window.GetVisualDescendants().OfType<T>().Last();
    }

    /// <summary>The player pulls the window to another size.</summary>
    public void Resize(double width, double height)
    {
        ShowWindow();
        Window.Width = width;
        Window.Height = height;
        Dispatcher.UIThread.RunJobs();
        Window.UpdateLayout();
        Find<Surround>().Follow();
        Dispatcher.UIThread.RunJobs();
    }

    /// <summary>Does this on the game's thread, and runs one frame.</summary>
    public void Act(Action action)
    {
        using (new ContextScope(_thread))
            action();
        Frame();
    }

    static bool IsTappable(ControlAutomationPeer peer) =>
        peer is IInvokeProvider or ISelectionItemProvider or IToggleProvider && peer.IsEnabled()
        && peer.Owner.GetSelfAndVisualAncestors().OfType<InputElement>().All(element => element.IsHitTestVisible);

    static IEnumerable<ControlAutomationPeer> Below(AutomationPeer parent) =>
        parent.GetChildren().OfType<ControlAutomationPeer>()
            .Where(peer => peer.Owner is { IsEffectivelyVisible: true })
            .SelectMany(peer => Below(peer).Prepend(peer));

    /// <summary>Not by the headless platform's keyboard: scenes also run in a real window.</summary>
    void Send(RoutedEvent stroke, PhysicalKey key)
    {
        var target = Window.FocusManager.GetFocusedElement() is Control focused && Window.IsVisualAncestorOf(focused) ? focused : Window;
        target.RaiseEvent(new KeyEventArgs { RoutedEvent = stroke, PhysicalKey = key, Key = key.ToQwertyKey() });
    }

    /// <summary>Until somebody looks, the window is not shown, and nothing is laid out or drawn.</summary>
    void ShowWindow()
    {
        if (!Window.IsVisible)
            Window.Show();
        Window.UpdateLayout();
    }

    IEnumerable<ControlAutomationPeer> WithinReach()
    {
        ShowWindow();
        return Below(ControlAutomationPeer.CreatePeerForElement(Window.layers)).Where(peer => peer.GetName() is { Length: > 0 });
    }

    IEnumerable<ControlAutomationPeer> Named(string name)
    {
        // A language's own name stays as it is in every language.
        string said = name == "English" ? name : Words.of(name);
        return WithinReach().Where(peer => peer.GetName().Contains(said, StringComparison.Ordinal)).OrderBy(peer => peer.GetName() != said);
    }

    InvalidOperationException NotThere(string name) => new($"\"{name}\" is not within reach. {OnTheScreen()}");

    string OnTheScreen() => $"On the screen: {string.Join(" | ", Names())}";
}
