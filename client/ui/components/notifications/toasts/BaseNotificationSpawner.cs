namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Shows toasts and warnings. It reuses one widget for each class of toast, and a few for warnings. Each completion
/// callback is called exactly once, even if nothing could be shown.
/// </summary>
public class BaseNotificationSpawner : NotificationLayer
{
    const string DataName = "CurrentNotification";
    const int _warningNotificationsPoolLimit = 5;

    readonly Dictionary<Type, BaseNotificationWidget> _currentObjects = [];
    readonly Queue<BaseNotificationWidget> _warningWidgets = [];
    readonly Dictionary<BaseNotificationWidget, Action> _completions = [];
    BaseNotificationWidget _interrupted;
    Action _postponedShow;

    public BaseNotificationWidget GetFromCreated(NotificationData record) =>
        _currentObjects.GetValueOrDefault(record.GetType()).OrNull();

    /// <summary>Shows a toast at once. It replaces a toast of the same class.</summary>
    public void CreateNotification(NotificationData record, Action completion)
    {
        if (GetFromCreated(record) is { } widgetOfClass)
            StartShow(widgetOfClass, record, completion);
        else
            CreateWidget(
                record,
                widget =>
                {
                    // Keeps only one widget for each class: two toasts may have requested the first one at the same
                    // time.
                    if (GetFromCreated(record))
                        widget?.Object.Destroy();
                    else
                        _currentObjects[record.GetType()] = widget; // Null if it could not be created.
                    StartShow(GetFromCreated(record), record, completion);
                }
            );
    }

    /// <summary>Updates the text of the current toast. Its time is not extended.</summary>
    public void UpdateCurrent(NotificationData record) =>
        GetFromCreated(record)?.GetSubDataViewModel().SetData(record, DataName);

    public void CreateWarningNotification(WarningNotificationData record, Action completion)
    {
        if (_warningWidgets.Count < _warningNotificationsPoolLimit)
            CreateWidget(record, Use);
        else
            Use(_warningWidgets.Dequeue());

        void Use(BaseNotificationWidget widget)
        {
            if (!widget)
            {
                completion?.Invoke();
                return;
            }

            _warningWidgets.Enqueue(widget);
            widget.Transform.SetAsLastSibling();
            StartShow(widget, record, completion);
        }
    }

    /// <summary>
    /// Shows a notification. First ends the one that the widget is still showing. Without a widget, only calls back.
    /// </summary>
    void StartShow(BaseNotificationWidget widget, NotificationData record, Action completion)
    {
        if (!widget)
        {
            completion?.Invoke();
        }
        else if (widget == _interrupted)
        {
            // The callback of the interrupted toast has requested this one. It must wait until the toast that is just
            // starting has ended.
            _postponedShow += () => StartShow(widget, record, completion);
        }
        else
        {
            _interrupted = widget;
            widget.Stop();
            _completions[widget] = completion + _postponedShow;
            _interrupted = null;
            _postponedShow = null;

            widget.GetSubDataViewModel().SetData(record, DataName);
            widget.Show(record, OnShowComplete);
        }
    }

    void OnShowComplete(BaseNotificationWidget widget, NotificationData record)
    {
        if (_completions.Remove(widget, out var completion))
            completion?.Invoke();
    }
}
