namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>
/// Shows whether there is a badge for the bound object. A static view is not bound, and shows whether there is any
/// badge of its types. If the player can collect or answer something, the badge is prominent; otherwise it is a small
/// dot.
/// </summary>
public sealed class NotificationBadgeDataView : BadgeDataView
{
    /// <summary>
    /// The types that show only a dot: something is new or could be better, but nothing waits for the player.
    /// </summary>
    static readonly HashSet<NotificationBadgeType> _minorTypes =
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

    // The types of badges, as a template lists them. Each type gets an entry in _badgeData.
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
        _badgeData = [.. _badgeData, .. _types.Select(CreateEntry)];

        // Without a data name, the view cannot be bound to an object.
        if (DataName == "")
            _isBadgeStatic = true;
        base.Created();

        _id = _idGenerator++; // Part of UpdateName.
        if (_isBadgeStatic)
            _viewModel.OrNull()?.AddToSimpleUpdateList(UpdateName, OnBadgesChanged);

        foreach (var entry in _badgeData)
            if (entry.ActionType == BadgeActionType.Click && entry.TargetButton)
                entry.TargetButton.ClickAccepted += () => OnClick(entry);
    }

    BadgeActionData CreateEntry(NotificationBadgeType type) =>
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

    void Show(Func<NotificationBadgeType, bool> hasBadge)
    {
        bool isCalling = _badgeData.Exists(entry =>
            !_minorTypes.Contains(entry.TargetType) && hasBadge(entry.TargetType)
        );
        bool hasAnyBadge = isCalling || _badgeData.Exists(entry => hasBadge(entry.TargetType));
        _badgeObject.SetActive(hasAnyBadge);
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
