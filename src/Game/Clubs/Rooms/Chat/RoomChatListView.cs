using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Game;

/// <summary>The rows of a visit. The list follows its end unless the reader has scrolled up, and forgets its oldest rows.</summary>
public sealed class RoomChatListView : Roompart<RoomChatListView>
{
    /// <summary>Twice as many while the reader has scrolled up, so that nothing moves under their eyes.</summary>
    public const int mostRows = 150;

    /// <summary>In a rush the rows come in groups: each group is laid out once, however many are in it.</summary>
    const double secondsBetweenGroups = .2;

    const double holdDelay = .3;
    const double secondsOfNewMessageButton = 3;
    const double secondsOfAScroll = 1;

    /// <summary>A row was held, or clicked with the right button.</summary>
    public readonly Signal<RoomChatRow> held = new();

    readonly List<RoomChatRow> mChatMsgList = [];

    /// <summary>The next group. Of more than the list can hold, only the latest are ever shown.</summary>
    readonly List<RoomChatRow> coming = [];

    int nextNumber;
    Countdown untilNextGroup;
    Routine? holding;
    Routine? hiding;

    /// <summary>Only the reader leaves the end. The view also moves when panels come and go, and is then put back.</summary>
    bool isReadingBack;

    Countdown readerScrolls;

    public IReadOnlyList<RoomChatRow> rows => mChatMsgList;

    public void AppendOneMsg(RoomChatRow row)
    {
        row.number = nextNumber++;
        coming.Add(row);
        if (coming.Count > mostRows)
            coming.RemoveAt(0);
        if (row.sender.id == ownId || !untilNextGroup.IsRunning)
            showComing();
    }

    /// <summary>Nothing if the player has left the room meanwhile.</summary>
    public void doubt(RoomChatRow row)
    {
        if (!mChatMsgList.Contains(row))
            return;
        row.isInDoubt = true;
        view.talk.Show(mChatMsgList, build);
        Device.Announcer.Say(row.spoken, row);
    }

    /// <summary>The number of the newest row that fits.</summary>
    public int? find(Predicate<RoomChatRow> fits) => (coming.FindLast(fits) ?? mChatMsgList.FindLast(fits))?.number;

    public void jumpTo(int? number)
    {
        if (mChatMsgList.FindIndex(row => row.number == number) is not (>= 0 and var index))
            return;

        onReaderScrolls();
        view.talk.ScrollTo(index);
    }

    protected override void Created()
    {
        view.newMessageButton.onTap(onNewMessagesClick);
        host.left.Listen(this, clearData);
        view.talk.AddHandler(InputElement.PointerWheelChangedEvent, (_, _) => onReaderScrolls(), RoutingStrategies.Tunnel);
        view.talk.AddHandler(InputElement.KeyDownEvent, (_, _) => onReaderScrolls(), RoutingStrategies.Tunnel);
        view.talk.AddHandler(InputElement.PointerPressedEvent, (_, _) => onReaderScrolls(), RoutingStrategies.Tunnel);
        view.talk.AddHandler(InputElement.PointerMovedEvent, onPointerMoved, RoutingStrategies.Tunnel);
    }

    protected override void Update(float seconds)
    {
        if (coming.Count > 0 && !untilNextGroup.IsRunning)
            showComing();
        isReadingBack = !view.talk.IsAtEnd && (isReadingBack || readerScrolls.IsRunning);
        if (!isReadingBack && !view.talk.IsAtEnd)
            view.talk.ScrollToEnd();
    }

    void showComing()
    {
        untilNextGroup = Countdown.Of(secondsBetweenGroups);
        bool follows = !isReadingBack || coming.Exists(row => row.sender.id == ownId);
        mChatMsgList.AddRange(coming);
        if (coming.FindLast(row => row.kind != RoomChatRowType.welcome && row.sender.id != ownId) is { } newest)
            Device.Announcer.Say(newest.spoken, this);
        view.talk.Append(coming, build);
        coming.Clear();
        forgetOldest(keep: follows ? mostRows : 2 * mostRows);
        if (follows)
            onNewMessagesClick();
        else
            onNewMessageRecievedButtonEnabled();
    }

    void onReaderScrolls() => readerScrolls = Countdown.Of(secondsOfAScroll);

    void onPointerMoved(object? sender, PointerEventArgs move)
    {
        if (move.Properties.IsLeftButtonPressed)
            onReaderScrolls();
    }

    void onNewMessagesClick()
    {
        readerScrolls = default;
        isReadingBack = false;
        view.talk.ScrollToEnd();
        view.newMessageButton.IsVisible = false;
    }

    void onNewMessageRecievedButtonEnabled()
    {
        view.newMessageButton.IsVisible = true;
        hiding?.Stop();
        hiding = After(secondsOfNewMessageButton, () => view.newMessageButton.IsVisible = false);
    }

    void forgetOldest(int keep)
    {
        int surplus = Math.Max(0, mChatMsgList.Count - keep);
        mChatMsgList.RemoveRange(0, surplus);
        view.talk.RemoveFirst(surplus);
    }

    void clearData()
    {
        holding?.Stop();
        coming.Clear();
        mChatMsgList.Clear();
        view.talk.Clear();
        view.newMessageButton.IsVisible = false;
    }

    Control build(RoomChatRow row)
    {
        var made = RoomChatRowView.of(row);
        made.ContextRequested += (_, _) => held.Raise(row);
        made.AddHandler(InputElement.PointerPressedEvent, (_, _) => hold(row), RoutingStrategies.Tunnel);
        made.AddHandler(InputElement.PointerReleasedEvent, (_, _) => holding?.Stop(), RoutingStrategies.Tunnel);
        made.PointerExited += (_, _) => holding?.Stop();
        return made;
    }

    void hold(RoomChatRow row)
    {
        holding?.Stop();
        holding = After(holdDelay, () => held.Raise(row));
    }
}
