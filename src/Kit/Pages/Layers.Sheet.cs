using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Kit;

public sealed partial class Layers
{
    /// <summary>One view in its place, with the scrim that it lays over all below.</summary>
    public sealed class Sheet : Panel
    {
        /// <summary>Most waits are over before one could say what is awaited.</summary>
        const double SecondsOfQuiet = 1.5;

        static readonly IEffect Blur = new ImmutableBlurEffect(7);

        readonly Decorator _holder;
        readonly Occluder _occluder = new() { IsVisible = false };

        /// <summary>Leads the keyboard to where it was when this view was covered.</summary>
        Func<bool>? _wayBack;

        bool _isQuiet;

        internal Sheet(Control view, Level level)
        {
            View = view;
            Level = level;
            IsHitTestVisible = level != Level.Effects;
            Focusable = Holds;
            IsTabStop = false;
            KeyboardNavigation.SetTabIndex(this, -(int)level);
            KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Local);
            FocusAdorner = null;
            ClipToBounds = true;
            _holder = new Decorator { Child = view };
            Children.Add(_occluder);

            // A room has no scrim: even a clear one would have the whole page drawn anew in each frame of its slide.
            if (Holds && level != Level.Room)
                Children.Add(Scrim);
            Children.Add(_holder);

            _isQuiet = level == Level.Cover;
            if (_isQuiet)
                Frames.OfRun.After(SecondsOfQuiet, () => _isQuiet = false);
        }

        public Control View { get; }

        public Level Level { get; }

        public Border Scrim { get; } = new() { Background = Glass.Scrim };

        public Action? OnEscape { get; set; }

        public bool Holds => Level is >= Level.Room and <= Level.Alert;

        /// <summary>False while the view moves in or out. What lies behind a room that stands is not drawn.</summary>
        public bool IsInPlace
        {
            get;
            set
            {
                IsLeaving = field && !value;
                field = value;
                IsSliding = Level == Level.Room && !value;
                (Parent as Layers)?.Cover();
            }
        }

        public bool IsCovered
        {
            get;
            internal set
            {
                if (field == value)
                    return;
                field = value;
                IsHitTestVisible = !value;
                KeyboardNavigation.SetTabNavigation(this, value ? KeyboardNavigationMode.None : KeyboardNavigationMode.Local);
                Idle.SetIsPaused(this, value);
                if (value && IsKeyboardFocusWithin)
                    GiveKeyboardAway();

                // A reader loses its place in what it can't read any more, so it keeps that through a short wait.
                if (value && (Parent as Layers)?.Top is { Level: Level.Cover })
                    Frames.OfRun.After(SecondsOfQuiet, RefreshPeer);
                else
                    RefreshPeer();
            }
        }

        /// <summary>What Enter presses.</summary>
        internal Button? DefaultKey => !View.IsHitTestVisible ? null : this.GetVisualDescendants().OfType<Button>()
            .LastOrDefault(key => key is { IsDefault: true, IsEffectivelyVisible: true, IsEffectivelyEnabled: true });

        /// <summary>Its live texts are read out.</summary>
        internal bool IsHeard => !IsCovered && !IsLeaving && !_isQuiet;

        internal bool IsLeaving { get; private set; }

        /// <summary>The keyboard has been at one of its keys.</summary>
        internal bool IsExplored { get; private set; }

        /// <summary>A room slides as one kept picture.</summary>
        internal bool IsSliding
        {
            get;
            private set
            {
                field = value;
                if (Level == Level.Room)
                    Sharp.SetIsCached(View, value);
            }
        }

        internal bool IsBlurred
        {
            get => _holder.Effect is not null;
            set => _holder.Effect = value ? Blur : null;
        }

        /// <summary>
        /// A blurred view is kept as a picture, so that a tray moves over it at little cost, and so is one that a room uncovers.
        /// Under a room that comes it is only left out, which spares the painting of that picture.
        /// </summary>
        internal void LieUnder(Sheet? slidingRoom)
        {
            // Where a kept picture shrinks, the window library does not draw what it uncovers: pieces of the room would stay behind.
            bool isKept = !IsSliding && (IsBlurred || slidingRoom is { IsLeaving: true });
            Sharp.SetIsCached(this, isKept);
            _occluder.IsVisible = slidingRoom is not null && !isKept;
            _occluder.RenderTransform = slidingRoom?.View.RenderTransform;
        }

        /// <summary>Sets a room aside, or with null in its place.</summary>
        public void Slide(TranslateTransform? aside)
        {
            View.RenderTransform = aside;
            (Parent as Layers)?.FollowSlide();
        }

        internal void Release()
        {
            IsSliding = false;
            _holder.Child = null;
        }

        internal void ComeBackTo(Func<bool> place) => _wayBack = place;

        /// <summary>False if this view is covered, or the keyboard was in no use when it was.</summary>
        internal bool TakeKeyboardBack()
        {
            if (IsCovered || _wayBack is not { } goBack)
                return false;
            _wayBack = null;
            return goBack();
        }

        protected override AutomationPeer OnCreateAutomationPeer() => new SheetPeer(this);

        protected override void OnGotFocus(FocusChangedEventArgs e)
        {
            base.OnGotFocus(e);
            if (IsExplored || e.Source == this)
                return;
            IsExplored = true;

            // The reader follows the keyboard first, or it would read out the new name of what it is still at.
            Frames.OfRun.After(0, () => Spoken.Rename(this));
        }

        void RefreshPeer() => (ControlAutomationPeer.FromElement(this) as SheetPeer)?.Refresh();

        void GiveKeyboardAway()
        {
            var keyboard = TopLevel.GetTopLevel(this)?.FocusManager;
            _wayBack = keyboard?.GetFocusedElement() switch
            {
                TextBox field when FocusRing.IsOn(field) || Parent is Layers { IsTouched: false } => WayBackInto(field),
                Control key when FocusRing.IsOn(key) => WayBackTo(key),
                _ => null,
            };
            keyboard?.Focus(null);
        }

        /// <summary>A field that is reached by Tab selects its whole text, and the next letter would replace that.</summary>
        static Func<bool> WayBackInto(TextBox field)
        {
            bool hadRing = FocusRing.IsOn(field);
            var (start, end) = (field.SelectionStart, field.SelectionEnd);
            return () =>
            {
                bool isBack = hadRing ? FocusRing.Return(field) : field.Focus();
                (field.SelectionStart, field.SelectionEnd) = (start, end);
                return isBack;
            };
        }

        /// <summary>A list may build its rows anew meanwhile, and then has another key in the same place.</summary>
        static Func<bool> WayBackTo(Control key)
        {
            var list = key.FindAncestorOfType<RowList>();
            var place = list?.KeyboardPlace();
            return () => FocusRing.Return(key) || (place is { } known && list!.ReturnTo(known));
        }
    }
}
