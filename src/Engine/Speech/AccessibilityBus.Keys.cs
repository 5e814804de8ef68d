using Avalonia.Input;
using Tmds.DBus.Protocol;

namespace Engine;

// A reader stops speaking at the next key, and has commands of its own. It hears of keys only from the program that gets them, and the
// window library tells it nothing.
public sealed partial class AccessibilityBus
{
    const int ShiftBit = 1 << 0;
    const int ControlBit = 1 << 2;
    const int AltBit = 1 << 3;

    /// <summary>With it, every key is a command to the reader.</summary>
    bool _isCommandKeyDown;

    public bool Takes(KeyEventArgs key)
    {
        bool isDown = key.RoutedEvent == InputElement.KeyDownEvent;
        int place = XKeys.PlaceOf(key.PhysicalKey), sign = XKeys.SignOf(key.PhysicalKey, key.KeySymbol);
        int held = HeldWith(key.KeyModifiers);
        Send(bus => bus.CallMethodAsync(Tell(isDown, sign, place, held)));
        if (key.Key == Key.Insert)
            _isCommandKeyDown = isDown;
        return _bus is not null && (_isCommandKeyDown || key.Key == Key.Insert || IsForReview(key));
    }

    static int HeldWith(KeyModifiers with) => (with.HasFlag(KeyModifiers.Shift) ? ShiftBit : 0)
        | (with.HasFlag(KeyModifiers.Control) ? ControlBit : 0)
        | (with.HasFlag(KeyModifiers.Alt) ? AltBit : 0);

    /// <summary>The block of numbers leads the reader through the page, unless it writes numbers.</summary>
    static bool IsForReview(KeyEventArgs key) =>
        key.PhysicalKey is >= PhysicalKey.NumPad0 and <= PhysicalKey.NumPad9 && key.Key is < Key.NumPad0 or > Key.NumPad9;

    /// <summary>It silences the reader like any other, and has no other effect.</summary>
    MessageBuffer KeyForNothing() => Tell(isDown: true, XKeys.Unknown, place: 0, held: 0);

    /// <summary>What is said next waits for the answer, or the reader would cut that off too.</summary>
    MessageBuffer Tell(bool isDown, int sign, int place, int held)
    {
        using var news = _bus!.GetMessageWriter();
        news.WriteMethodCallHeader(
            "org.a11y.atspi.Registry", "/org/a11y/atspi/registry/deviceeventcontroller", "org.a11y.atspi.DeviceEventController",
            "NotifyListenersSync", "(uiiiisb)");
        news.WriteStructureStart();
        news.WriteUInt32(isDown ? 0u : 1u);
        news.WriteInt32(sign);
        news.WriteInt32(place);
        news.WriteInt32(held);
        news.WriteInt32(Environment.TickCount);
        news.WriteString("");
        news.WriteBool(false);
        return news.CreateMessage();
    }
}
