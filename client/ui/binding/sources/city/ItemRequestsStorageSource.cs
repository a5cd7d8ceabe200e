/*
 * Lets data paths read ItemRequestsStorage through the inherited Object property.
 */
namespace Korvo.UI;

using Korvo.Game.ItemRequests;

public sealed class ItemRequestsStorageSource(ItemRequestsStorage itemRequestsStorage)
    : DataSource<ItemRequestsStorage>(itemRequestsStorage);
