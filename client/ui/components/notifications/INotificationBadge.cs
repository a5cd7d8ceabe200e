namespace Korvo.UI;

/// <summary>
/// Something that can carry a mark of news. Its place is told by its own ids and those of all its parents.
/// </summary>
public interface INotificationBadge
{
    INotificationBadge BadgeInterface { get; }

    /// <summary>The first one stands for it where it is a parent.</summary>
    List<string> GetId();

    INotificationBadge GetParent();
    void SetParent(INotificationBadge parent);
}
