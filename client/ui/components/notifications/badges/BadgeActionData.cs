namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>One type of badge that a view shows, and which click marks the badge as read.</summary>
public sealed class BadgeActionData
{
    public NotificationBadgeType TargetType;
    public BadgeActionType ActionType;
    public Button TargetButton;

    /// <summary>The path of the badge that a click marks as read if the view is not bound to an object.</summary>
    public string StaticId;
}

public enum BadgeActionType
{
    None = 0,
    Click = 1,
}
