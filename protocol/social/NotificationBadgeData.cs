namespace Korvo.Game.DTO;

public sealed class NotificationBadgeData
{
    public string Id;

    /// <summary>Badges that the client makes itself are told apart by this number.</summary>
    public long ClientUid;
    public string ClientPayload;
    public bool IsClientNotification;
    public NotificationBadgeType Type;

    /// <summary>The places that lead to the thing, separated by ";".</summary>
    public string Hierarchy;

    [JsonIgnore]
    public List<string> HierarchyList;
}
