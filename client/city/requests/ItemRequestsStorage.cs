namespace Korvo.Game.ItemRequests;

/// <summary>The trades that are offered in the city.</summary>
public sealed class ItemRequestsStorage
{
    /// <summary>By the citizen or the type of building that asks.</summary>
    public Dictionary<string, ItemRequest> Requests { get; } = [];

    public ItemRequest GetItemRequest(string targetId) => Requests.GetValueOrDefault(targetId);
}
