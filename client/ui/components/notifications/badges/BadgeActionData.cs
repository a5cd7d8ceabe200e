namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>One type of badge that a view shows, and how it is read.</summary>
public sealed class BadgeActionData
{
    public NotificationBadgeType TargetType;
    public BadgeActionType ActionType;
    public Button TargetButton;

    /// <summary>The path that a click reads when the view shows no thing of its own.</summary>
    public string StaticId;
}

public enum BadgeActionType
{
    None = 0,
    Click = 1,
}
