namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>
/// Shows a mark while there is news of the thing that it is bound to; a static one, while there is any of its types.
/// The mark calls where something can be collected or answered, and is a quiet dot for all else.
/// </summary>
public sealed class NotificationBadgeDataView : BadgeDataView
{
    /// <summary>Nothing waits there: it is new, or could be better.</summary>
    static readonly HashSet<NotificationBadgeType> _quiet =
    [
        NotificationBadgeType.INVENTORY,
        NotificationBadgeType.UNIT_SLOT,
        NotificationBadgeType.BETTER_ITEM,
        NotificationBadgeType.NEW_RECIPE,
        NotificationBadgeType.DAILY_QUESTS_UPDATED,
    ];

    static int _idGenerator;

    bool _isBadgeStatic;
    List<BadgeActionData> _badgeData = [];

    [Authored("mark")]
    SceneObject _badgeObject;

    [Authored, Optional]
    SceneObject _call;

    [Authored, Optional]
    SceneObject _dot;
    int _id;

    // The short way to write entries that differ only in their types.
    [Authored]
    List<NotificationBadgeType> _types = [];

    [Authored, Optional]
    Button _readBy;

    [Unused]
    string _staticId;

    string UpdateName => "BadgeComponent" + _id;

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => _isBadgeStatic;

    protected override void Created()
    {
        _badgeData = [.. _badgeData, .. _types.Select(Entry)];
        _isBadgeStatic |= DataName == "";
        base.Created();
        _id = _idGenerator++;
        if (_isBadgeStatic)
            _viewModel.OrNull()?.AddToSimpleUpdateList(UpdateName, OnBadgesChanged);
        foreach (var entry in _badgeData)
            if (entry.ActionType == BadgeActionType.Click && entry.TargetButton)
                entry.TargetButton.Taken += () => OnClick(entry);
    }

    BadgeActionData Entry(NotificationBadgeType type) =>
        new()
        {
            TargetType = type,
            ActionType = _readBy ? BadgeActionType.Click : BadgeActionType.None,
            TargetButton = _readBy,
            StaticId = _staticId,
        };

    protected override void Destroyed()
    {
        if (_isBadgeStatic)
            _viewModel?.RemoveFromSimpleUpdateList(UpdateName, OnBadgesChanged);
        base.Destroyed();
    }

    protected override void OnBadgesChanged() => SetOutput(Data);

    protected override void SetOutput(object obj)
    {
        if (_isBadgeStatic)
        {
            Show(type => _notificationBadgeController.IsBadgeActive(type));
        }
        else if (obj is INotificationBadge badge)
        {
            _iBadge = badge;
            Show(type => _notificationBadgeController.IsBadgeActive(type, _iBadge));
        }
        else if (obj != null)
        {
            Show(_ => false);
        }
    }

    void Show(Func<NotificationBadgeType, bool> isThereNews)
    {
        bool isCalling = _badgeData.Exists(entry =>
            !_quiet.Contains(entry.TargetType) && isThereNews(entry.TargetType)
        );
        _badgeObject.SetActive(isCalling || _badgeData.Exists(entry => isThereNews(entry.TargetType)));
        _call.OrNull()?.SetActive(isCalling);
        _dot.OrNull()?.SetActive(!isCalling);
    }

    void OnClick(BadgeActionData entry)
    {
        if (_iBadge != null)
            _notificationBadgeController.Unmark(entry.TargetType, _iBadge);
        else if (!string.IsNullOrEmpty(entry.StaticId))
            _notificationBadgeController.Unmark(entry.TargetType, entry.StaticId);
    }
}
