namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>
/// A stack of notifications at the edge of the screen. New ones are added at the bottom, and the whole stack moves up
/// to make room.
/// </summary>
public sealed class SideNotificationSpawner : NotificationLayer
{
    const int ROW_COUNT = 4;
    const float MoveTime = 0.25f;

    [Authored("stack")]
    RectTransform _elementsContainer;
    readonly List<SideNotificationWidget> _displayedWidgets = [];
    readonly Dictionary<Type, Queue<SideNotificationWidget>> _pooledWidgets = [];
    Action OnNotificationComplete;
    Tween _animationSequence;

    /// <summary>How far the stack has moved up. This only grows, because each new row is added at the bottom.</summary>
    float positionOffset;

    [Inject]
    void Register(SpecialReactiveProperty<SideNotificationSpawner> holder) => holder.Value = this;

    public bool IsNotificationCanBeAdded() => _displayedWidgets.Count + LoadingCount < ROW_COUNT;

    /// <param name="completion">Called whenever there may be room for another notification.</param>
    public void CreateNotification(BaseSideNotificationData record, Action completion)
    {
        OnNotificationComplete = completion;
        if (GetPool(record).TryDequeue(out var pooled) && pooled)
            Add(pooled, record);
        else
            CreateWidget(record, widget => Add(widget as SideNotificationWidget, record));
    }

    Queue<SideNotificationWidget> GetPool(NotificationData record) => _pooledWidgets.GetOrAdd(record.GetType());

    void Add(SideNotificationWidget widget, BaseSideNotificationData record)
    {
        if (!widget)
        {
            OnNotificationComplete?.Invoke();
            return;
        }

        widget.SetData(record);
        _displayedWidgets.Add(widget);
        bool isAlone = _displayedWidgets.Count == 1;
        if (!isAlone)
            positionOffset += widget.GetYSize();
        Place(widget.Object.Rect);

        if (isAlone)
            StartShow(widget, record);
        else
            MoveUp(() => StartShow(widget, record));
    }

    void Place(RectTransform row)
    {
        row.Pivot = Vector2.Zero;
        row.AnchorMax = row.Pivot;
        row.AnchorMin = row.Pivot;
        row.AnchoredPosition = new(0, -positionOffset);
    }

    /// <summary>Moves the stack up. If it is still moving, the previous notification appears at once.</summary>
    void MoveUp(Action then)
    {
        var previousMove = _animationSequence;
        _animationSequence = _elementsContainer
            .SlideTo(_elementsContainer.AnchoredPosition with { Y = positionOffset }, MoveTime, Ease.InSine)
            .Unscaled()
            .OnEnd(then);
        previousMove?.Kill();
    }

    void StartShow(SideNotificationWidget widget, BaseSideNotificationData record)
    {
        if (widget)
            widget.Show(record, OnShowComplete);
        else
            _displayedWidgets.Remove(widget);
        if (_displayedWidgets.Count < ROW_COUNT)
            OnNotificationComplete?.Invoke();
    }

    void OnShowComplete(BaseNotificationWidget finished, NotificationData record)
    {
        var widget = (SideNotificationWidget)finished;
        _displayedWidgets.Remove(widget);
        GetPool(record).Enqueue(widget);
        OnNotificationComplete?.Invoke();
    }
}
