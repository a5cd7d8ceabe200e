namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// The badges that lead the player to what he has not seen yet, in one list: those of the server and those of the
/// client's sources. A badge has a type and a path. Every object along the path shows the badge, and so does everything
/// inside the last one, but only the last one can mark it as read.
/// </summary>
public sealed class NotificationBadgeController(
    INotificationSource[] notificationSources,
    UIMessenger uiMessenger,
    GameMessenger gameMessenger,
    RemoteCommunication remoteCommunication
) : IInitializable, IDisposable
{
    /// <summary>The sources to which this service is subscribed.</summary>
    readonly List<INotificationSource> _clientNotificationSources = [];
    readonly List<NotificationBadgeData> _badgeData = [];
    List<NotificationBadgeData> _serverNotifications = [];

    /// <summary>The call of <see cref="OnChanged"/> in the next frame; null if the list has not changed.</summary>
    IDisposable _scheduledChange;

    /// <summary>Raised in the frame after the list has changed, once for all changes.</summary>
    public event Action OnChanged;

    public void Initialize()
    {
        foreach (var source in notificationSources)
        {
            source.OnSourceUpdated += Rebuild;
            _clientNotificationSources.Add(source);
        }
        gameMessenger.Subscribe<PlayerDataUpdateSignal>(OnPlayerDataUpdate);
    }

    public void Dispose()
    {
        foreach (var source in _clientNotificationSources)
            source.OnSourceUpdated -= Rebuild;
        _clientNotificationSources.Clear();
        gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(OnPlayerDataUpdate);
        _scheduledChange?.Dispose();
    }

    public void SetData(PlayerNotificationViewContainer container)
    {
        _serverNotifications = container.Notifications ?? [];
        foreach (var record in _serverNotifications)
            record.HierarchyList = [.. (record.Hierarchy ?? "").Split(';')];
        Rebuild();
        NotifyChanged();
    }

    void OnPlayerDataUpdate(PlayerDataUpdateSignal signal)
    {
        foreach (var source in _clientNotificationSources)
            Faults.RunSafely(source.RecreateNotification);
        Rebuild();
    }

    void Rebuild()
    {
        _badgeData.Clear();
        _badgeData.AddRange(_serverNotifications);
        foreach (var source in _clientNotificationSources)
            _badgeData.AddRange(source.GetNotifications());
        ScheduleOnChanged();
    }

    void ScheduleOnChanged() =>
        _scheduledChange ??= Clock.NextFrame(() =>
        {
            _scheduledChange = null;
            OnChanged?.Invoke();
        });

    /// <summary>
    /// Also raises the message for templates. It is for badges that the server has sent, or that were marked as read.
    /// </summary>
    void NotifyChanged()
    {
        ScheduleOnChanged();
        uiMessenger.Raise(GameEvents.NOTIFICATION_BADGE_UPDATED);
    }

    // ---- queries ----

    public bool IsBadgeActive(NotificationBadgeType type) => IsBadgeContains(type, hierarchy: null);

    // The first check saves the paths if there is no badge of this type at all.
    public bool IsBadgeActive(NotificationBadgeType type, INotificationBadge badge) =>
        IsBadgeActive(type) && GetAllHierarchies(badge).Exists(path => IsBadgeContains(type, path));

    /// <summary>Whether there is a badge for this object, for one of its parents or for an object inside it.</summary>
    /// <param name="hierarchy">The path of the object. If it is null, the badge can belong to any object.</param>
    public bool IsBadgeContains(NotificationBadgeType type, List<string> hierarchy)
    {
        foreach (var record in _badgeData)
            if (record.Type == type && (hierarchy == null || DoPathsMatch(record.HierarchyList, hierarchy)))
                return true;
        return false;
    }

    static bool DoPathsMatch(List<string> one, List<string> other)
    {
        int commonLength = Math.Min(one.Count, other.Count);
        for (int i = 0; i < commonLength; i++)
            if (one[i] != other[i])
                return false;
        return true;
    }

    /// <summary>
    /// The path of an object: the first id of each parent, from the outermost one down, and then its own.
    /// </summary>
    public List<string> GetHierarchyList(INotificationBadge badge) =>
        badge == null ? [] : [.. GetHierarchyList(badge.GetParent()), badge.GetId().FirstOrDefault()];

    /// <summary>The paths of an object, one for each of its ids.</summary>
    public List<List<string>> GetAllHierarchies(INotificationBadge badge)
    {
        var parents = GetHierarchyList(badge.GetParent());
        return badge.GetId().ConvertAll<List<string>>(id => [.. parents, id]);
    }

    // ---- marking as read ----

    /// <summary>Marks the badge with this path as read.</summary>
    /// <param name="staticId">The only id in the path.</param>
    public void Unmark(NotificationBadgeType type, string staticId) =>
        MarkAsRead(TryUnmark(type, [staticId]) is { } taken ? [taken] : []);

    /// <summary>Marks the badges of an object as read.</summary>
    public void Unmark(NotificationBadgeType type, INotificationBadge badge) =>
        MarkAsRead(GetNotificationUidsForSendToServer(type, badge));

    /// <summary>
    /// Marks the server's badges of several objects as read, in a single request. Those of the client's sources are not
    /// marked.
    /// </summary>
    public void Unmark(NotificationBadgeType type, IEnumerable<INotificationBadge> badges) =>
        SendToServer([.. badges.SelectMany(badge => GetNotificationUidsForSendToServer(type, badge))]);

    public void ReadAllMailNotifications() =>
        SendToServer(_serverNotifications.FindAll(record => record.Type == NotificationBadgeType.MAIL));

    /// <summary>Takes the badges of an object out of the list, until the next <see cref="Rebuild"/>.</summary>
    public List<NotificationBadgeData> GetNotificationUidsForSendToServer(
        NotificationBadgeType type,
        INotificationBadge badge
    ) => [.. GetAllHierarchies(badge).Select(path => TryUnmark(type, path)).Where(taken => taken != null)];

    /// <summary>Takes a badge with this path out of the list. Returns null if there is none.</summary>
    NotificationBadgeData TryUnmark(NotificationBadgeType type, List<string> path)
    {
        var taken = _badgeData.Find(badge => badge.Type == type && badge.HierarchyList.SequenceEqual(path));
        _badgeData.Remove(taken);
        return taken;
    }

    /// <summary>
    /// Marks badges as read, on the server and in the client's sources. Those of the server stay visible until it has
    /// sent a new list.
    /// </summary>
    void MarkAsRead(List<NotificationBadgeData> records)
    {
        SendToServer(records);
        bool isChanged = false;
        foreach (var record in records.Where(record => record.IsClientNotification))
        foreach (var source in _clientNotificationSources)
            isChanged |= source.UnmarkNotification(record);
        foreach (var source in _clientNotificationSources)
            source.SaveNotifications();
        Rebuild();
        if (isChanged)
            NotifyChanged();
    }

    void SendToServer(List<NotificationBadgeData> records)
    {
        List<string> ids = [.. records.Where(record => !record.IsClientNotification).Select(record => record.Id)];
        if (ids.Count == 0)
            return;
        remoteCommunication.InvokeEvent(
            RemoteEventName.notification_read,
            new ReadNotificationModel { Notifications = ids },
            reply =>
            {
                if (reply.Error != ServerError.OK)
                    VantorLog.LogError(LogCategory.UI, reply.Error);
                NotifyChanged(); // Also after an error, because the badges were taken out of the list.
            }
        );
    }
}
