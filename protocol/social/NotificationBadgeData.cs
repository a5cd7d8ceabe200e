namespace Korvo.Game.DTO;

public sealed class NotificationBadgeData
{
    public string Id;

    /// <summary>The id of a badge that the client has created itself.</summary>
    public long ClientUid;
    public string ClientPayload;
    public bool IsClientNotification;
    public NotificationBadgeType Type;

    /// <summary>The path through tabs and lists to what the badge marks. The steps are separated by ";".</summary>
    public string Hierarchy;

    [JsonIgnore]
    public List<string> HierarchyList;
}
