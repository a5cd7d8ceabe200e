namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.UI.Windows;

/// <summary>
/// Shows short messages without opening a window: toasts one at a time, warnings at once, and up to four notifications
/// at the side. They wait while there is no spawner. Toasts and side notifications also wait while a dialogue or a
/// reward is shown. Where a name only says "notification", it means a toast.
/// </summary>
[DataRoot("Notifications")]
public sealed class NotificationController : IInitializable, IDisposable
{
    readonly SpecialReactiveProperty<NotificationSpawner> _spawner;
    readonly SpecialReactiveProperty<SideNotificationSpawner> _sideSpawner;
    readonly List<NotificationData> _toasts = [];
    readonly Queue<WarningNotificationData> _warnings = [];
    readonly Queue<BaseSideNotificationData> _sideNotifications = [];
    readonly GameMessenger _gameMessenger;

    /// <summary>The node that was entered last.</summary>
    KorvoUIScreenNode _node;
    bool _areToastsPaused;
    bool _areSideNotificationsPaused;

    public NotificationController(
        SpecialReactiveProperty<NotificationSpawner> spawner,
        SpecialReactiveProperty<SideNotificationSpawner> sideSpawner,
        GameMessenger gameMessenger
    )
    {
        _gameMessenger = gameMessenger;
        _spawner = spawner;
        _sideSpawner = sideSpawner;
        spawner.OnlySubscribe(_ => OnSpawnerChanged());
        sideSpawner.OnlySubscribe(_ => ShowNextSideNotification());
    }

    /// <summary>The toast that is shown now.</summary>
    public NotificationData CurrentNotification { get; private set; }

    /// <summary>The latest warning; null after any warning has ended.</summary>
    public WarningNotificationData CurrentWarningNotification { get; private set; }

    public void Initialize()
    {
        Channel.AddHandler<EnterNodeMessage>(OnEnterNode);
        _gameMessenger.Subscribe<NodeTransitionSignal>(OnTransitionEnded);
    }

    public void Dispose()
    {
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);
        _gameMessenger.Unsubscribe<NodeTransitionSignal>(OnTransitionEnded);
    }

    /// <summary>
    /// Shows a toast. If the same text is already shown or waiting, no toast is added; if the existing one can stack,
    /// it counts the repetition.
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

    /// <param name="key">The key of the text.</param>
    /// <param name="isCounted">Whether a repeated toast shows how often it was repeated.</param>
    public void ShowToast(string key, bool isCounted = false, float seconds = 2) =>
        ShowNotification(
            new()
            {
                Text = key.Translate(),
                IsCanStack = isCounted,
                ShowTime = seconds,
            }
        );

    /// <summary>
    /// Returns a callback that shows a toast if a request has succeeded. For requests whose errors are shown elsewhere.
    /// </summary>
    public Action<string> CreateSuccessToast(string key) =>
        error =>
        {
            if (error == ServerError.OK)
                ShowToast(key, isCounted: true);
        };

    /// <summary>Shows a warning, or drops it if the current warning cannot stack.</summary>
    public void ShowWarningNotification(WarningNotificationData warning)
    {
        if (CurrentWarningNotification is { IsCanStack: false })
            return;
        _warnings.Enqueue(warning);
        ShowWarnings();
    }

    public void ShowSideNotification(BaseSideNotificationData note)
    {
        _sideNotifications.Enqueue(note);
        ShowNextSideNotification();
    }

    // Forgets the notifications of the previous spawner, so that they do not block new ones.
    void OnSpawnerChanged()
    {
        CurrentNotification = null;
        CurrentWarningNotification = null;
        ShowNextToast();
        ShowWarnings();
    }

    void OnEnterNode(EnterNodeMessage message)
    {
        _node = message.Node;

        // Notifications are only paused here. They continue when the transition has ended, so an earlier pause stays.
        _areSideNotificationsPaused |= _node.Notices == Notices.None;
        if (_areToastsPaused || _node.Notices == Notices.All)
            return;

        _areToastsPaused = true; // Before the toast ends, because its end would show the next one.
        InterruptToast();
    }

    /// <summary>
    /// Stops the current toast. If it was readable for less than half of its time, it is shown again before all other
    /// toasts.
    /// </summary>
    void InterruptToast()
    {
        if (CurrentNotification is not { } toast || _spawner.Value.OrNull()?.GetFromCreated(toast) is not { } widget)
            return;
        toast.ReadableFor += widget.ReadableFor;
        if (toast.ReadableFor < toast.ShowTime / 2)
            _toasts.Insert(0, toast);
        widget.Stop();
    }

    /// <summary>
    /// Waits two frames, because one reward screen may open the next. A notification between the two would disappear
    /// before anyone could read it.
    /// </summary>
    void OnTransitionEnded(NodeTransitionSignal signal) => Clock.NextFrame(() => Clock.NextFrame(ResumeNotifications));

    void ResumeNotifications()
    {
        _areSideNotificationsPaused = _node.Notices == Notices.None;
        _areToastsPaused = _node.Notices != Notices.All;
        if (_areToastsPaused)
            InterruptToast(); // This catches a toast whose widget was still loading when the screen was entered.
        ShowNextSideNotification();
        ShowNextToast();
    }

    void ShowNextToast()
    {
        bool isBlocked = _areToastsPaused || CurrentNotification != null || !_spawner.Value;
        if (isBlocked || _toasts.Count == 0)
            return;

        var toast = _toasts[0];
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

    void ShowNextSideNotification()
    {
        var spawner = _sideSpawner.Value;
        bool canShow = !_areSideNotificationsPaused && spawner && spawner.IsNotificationCanBeAdded();
        if (canShow && _sideNotifications.TryDequeue(out var note))
            spawner.CreateNotification(note, ShowNextSideNotification); // Calls back when there may be more room.
    }
}

/// <summary>Which notifications can appear while a screen is shown. The others wait.</summary>
public enum Notices
{
    All,

    /// <summary>Only notifications at the side. A toast would cover the content of the screen.</summary>
    Side,
    None,
}
