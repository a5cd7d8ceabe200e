namespace Korvo.UI;

/// <summary>
/// Something that can carry a mark of news. Its place is told by its own ids and those of all its parents.
/// </summary>
public interface INotificationBadge
{
    [Unused]
    INotificationBadge BadgeInterface { get; }

    /// <summary>
    /// All ids under which the thing can carry a mark. In the paths of its children the first one stands for it.
    /// </summary>
    List<string> GetId();

    INotificationBadge GetParent();
    void SetParent(INotificationBadge parent);
}
