namespace Korvo.UI;

/// <summary>
/// Something that can have a notification badge. It is identified by a path: the ids of all its parents and its own.
/// </summary>
public interface INotificationBadge
{
    [Unused]
    INotificationBadge BadgeInterface { get; }

    /// <summary>
    /// All ids under which this object can have a badge. The paths of its children contain only the first id.
    /// </summary>
    List<string> GetId();

    INotificationBadge GetParent();
    void SetParent(INotificationBadge parent);
}
