namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.UI.Windows;

/// <summary>
/// Tells the player something short without opening a window: toasts one at a time, warnings at once, and up to four
/// notes at the side. What is asked for while there is no place to show it waits for one, and toasts and notes also
/// until nobody speaks or celebrates.
/// </summary>
[DataRoot("Notifications")]
public sealed class NotificationController : IInitializable, IDisposable
{
    readonly SpecialReactiveProperty<NotificationSpawner> _spawner;
    readonly SpecialReactiveProperty<SideNotificationSpawner> _sideSpawner;
    readonly List<NotificationData> _toasts = [];
    readonly Queue<WarningNotificationData> _warnings = [];
    readonly Queue<BaseSideNotificationData> _sideNotes = [];
    readonly GameMessenger _gameMessenger;

    /// <summary>The one that was entered last.</summary>
    KorvoUIScreenNode _node;
    bool _mustToastsWait;
    bool _mustNotesWait;

    public NotificationController(
        SpecialReactiveProperty<NotificationSpawner> spawner,
        SpecialReactiveProperty<SideNotificationSpawner> sideSpawner,
        GameMessenger gameMessenger
    )
    {
        _gameMessenger = gameMessenger;
        _spawner = spawner;
        _sideSpawner = sideSpawner;
        spawner.OnlySubscribe(_ => BeginAnew());
        sideSpawner.OnlySubscribe(_ => ShowNextSideNote());
    }

    /// <summary>The toast on the screen.</summary>
    public NotificationData CurrentNotification { get; private set; }

    /// <summary>The warning that came last, until any warning has ended.</summary>
    public WarningNotificationData CurrentWarningNotification { get; private set; }

    public void Initialize()
    {
        Channel.Add<EnterNodeMessage>(OnEnterNode);
        _gameMessenger.Subscribe<NodeTransitionSignal>(OnTransitionEnded);
    }

    public void Dispose()
    {
        Channel.Remove<EnterNodeMessage>(OnEnterNode);
        _gameMessenger.Unsubscribe<NodeTransitionSignal>(OnTransitionEnded);
    }

    /// <summary>
    /// A text that is shown or waiting already does not come a second time; the one that is there says whether it is
    /// counted.
    /// </summary>
    public void ShowNotification(NotificationData notification)
    {
        var same = _toasts.Prepend(CurrentNotification).FirstOrDefault(notification.Equals);
        if (same == null)
        {
            _toasts.Add(notification);
            ShowNextToast();
        }
        else if (same.IsCanStack)
        {
            same.IncreaseStackCount();
            if (same == CurrentNotification)
                _spawner.Value.UpdateCurrent(same);
        }
    }

    /// <param name="key">Of its text.</param>
    /// <param name="isCounted">Coming again, it says how often it has come.</param>
    public void ShowToast(string key, bool isCounted = false, float seconds = 2) =>
        ShowNotification(
            new()
            {
                Text = key.Translate(),
                IsCanStack = isCounted,
                ShowTime = seconds,
            }
        );

    /// <summary>For a request whose errors are shown already: says when it has gone well.</summary>
    public Action<string> ToastIfDone(string key) =>
        error =>
        {
            if (error == ServerError.OK)
                ShowToast(key, isCounted: true);
        };

    /// <summary>Shows a warning. It is dropped while one is shown that does not stack.</summary>
    public void ShowWarningNotification(WarningNotificationData warning)
    {
        if (CurrentWarningNotification is { IsCanStack: false })
            return;
        _warnings.Enqueue(warning);
        ShowWarnings();
    }

    public void ShowSideNotification(BaseSideNotificationData note)
    {
        _sideNotes.Enqueue(note);
        ShowNextSideNote();
    }

    // Nobody waits for what an earlier spawner was showing.
    void BeginAnew()
    {
        CurrentNotification = null;
        CurrentWarningNotification = null;
        ShowNextToast();
        ShowWarnings();
    }

    void OnEnterNode(EnterNodeMessage message)
    {
        _node = message.Node;
        _mustNotesWait |= _node.Notices == Notices.None;
        if (_mustToastsWait || !_mustNotesWait && _node.Notices == Notices.All)
            return;
        _mustToastsWait = true;
        Interrupt();
    }

    /// <summary>
    /// Half of its time is enough to read it. Otherwise it comes again, before all that were asked for later.
    /// </summary>
    void Interrupt()
    {
        if (CurrentNotification is not { } toast || _spawner.Value.OrNull()?.GetFromCreated(toast) is not { } widget)
            return;
        toast.ReadableFor += widget.ReadableFor;
        if (toast.ReadableFor < toast.ShowTime / 2)
            _toasts.Insert(0, toast);
        widget.Stop();
    }

    /// <summary>
    /// In the next frame, one chest may lead on to another. Nobody could read what flashes up between the two.
    /// </summary>
    void OnTransitionEnded(NodeTransitionSignal signal) => Clock.Next(() => Clock.Next(GoOn));

    void GoOn()
    {
        _mustNotesWait = _node.Notices == Notices.None;
        _mustToastsWait = _node.Notices != Notices.All;
        if (_mustToastsWait)
            Interrupt(); // The first of its class may have been asked for too late to be there when the screen came.
        ShowNextSideNote();
        ShowNextToast();
    }

    void ShowNextToast()
    {
        if (_mustToastsWait || CurrentNotification != null || !_spawner.Value || _toasts is not [var toast, ..])
            return;
        _toasts.RemoveAt(0);
        CurrentNotification = toast;
        _spawner.Value.CreateNotification(
            toast,
            () =>
            {
                if (CurrentNotification == toast)
                    CurrentNotification = null;
                ShowNextToast();
            }
        );
    }

    void ShowWarnings()
    {
        while (_spawner.Value && _warnings.TryDequeue(out var warning))
        {
            CurrentWarningNotification = warning;
            _spawner.Value.CreateWarningNotification(warning, () => CurrentWarningNotification = null);
        }
    }

    void ShowNextSideNote()
    {
        var spawner = _sideSpawner.Value;
        if (!_mustNotesWait && spawner && spawner.IsNotificationCanBeAdded() && _sideNotes.TryDequeue(out var note))
            spawner.CreateNotification(note, ShowNextSideNote);
    }
}

/// <summary>What may be told while a screen is shown; all else waits.</summary>
public enum Notices
{
    All,

    /// <summary>Notes at the side. A toast would lie on what the screen shows.</summary>
    Side,
    None,
}
