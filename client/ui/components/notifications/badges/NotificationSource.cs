namespace Korvo.UI;

using Korvo.Game.DTO;

/// <summary>A client's source of badges: rebuilds its list when its models change, and says so.</summary>
public abstract class NotificationSource : INotificationSource, IDisposable
{
    static long _idGenerator;

    protected readonly List<NotificationBadgeData> _notifications = [];

    public event Action OnSourceUpdated;

    /// <summary>Whether there is something to act on.</summary>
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

    /// <param name="hierarchy">The places that lead to the thing, separated by ";".</param>
    protected static NotificationBadgeData Create(NotificationBadgeType type, string hierarchy) =>
        new()
        {
            ClientUid = GetNewId(),
            Type = type,
            IsClientNotification = true,
            Hierarchy = hierarchy,
            HierarchyList = [.. hierarchy.Split(';')],
        };

    /// <summary>A mark without a path, which everything of its type carries.</summary>
    protected static NotificationBadgeData CreateForAll(NotificationBadgeType type)
    {
        var mark = Create(type, "");
        mark.HierarchyList = [];
        return mark;
    }

    protected static long GetNewId() => _idGenerator++;
}
