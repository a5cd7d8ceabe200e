namespace Korvo.UI;

using Korvo.Game.ItemRequests;

/// <summary>"ItemRequestsStorage"</summary>
public sealed class ItemRequestsStorageSource(ItemRequestsStorage itemRequestsStorage)
    : DataSource<ItemRequestsStorage>(itemRequestsStorage);
