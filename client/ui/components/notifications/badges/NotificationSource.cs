namespace Korvo.UI;

using Korvo.Game.DTO;

/// <summary>Base class of the client's badge sources. They rebuild their badges when their models change.</summary>
public abstract class NotificationSource : INotificationSource, IDisposable
{
    static long _idGenerator;

    protected readonly List<NotificationBadgeData> _notifications = [];

    public event Action OnSourceUpdated;

    public bool IsHaveNotifications => _notifications.Count > 0;

    public virtual List<NotificationBadgeData> GetNotifications() => _notifications;

    public virtual bool UnmarkNotification(NotificationBadgeData record) =>
        _notifications.Find(own => own.ClientUid == record.ClientUid) is { } found && _notifications.Remove(found);

    public virtual void RecreateNotification() { }

    [Unused]
    public virtual void LoadNotifications() { }

    public virtual void SaveNotifications() { }

    public virtual void Dispose() { }

    protected void ExecuteUpdate() => OnSourceUpdated?.Invoke();

    /// <param name="hierarchy">The path to the object: ids separated by ";".</param>
    protected static NotificationBadgeData Create(NotificationBadgeType type, string hierarchy) =>
        new()
        {
            ClientUid = GetNewId(),
            Type = type,
            IsClientNotification = true,
            Hierarchy = hierarchy,
            HierarchyList = [.. hierarchy.Split(';')],
        };

    /// <summary>Creates a badge without a path. Every object that shows this type has it.</summary>
    protected static NotificationBadgeData CreateForAll(NotificationBadgeType type)
    {
        var badge = Create(type, hierarchy: "");
        badge.HierarchyList = []; // Create has added one empty id, which matches no object.
        return badge;
    }

    protected static long GetNewId() => _idGenerator++;
}
