namespace Korvo.Game.Shop.Items;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A special offer of the shop.</summary>
public sealed class OfferStorePurchaseItem() : ShownItem(ItemContext.Empty())
{
    /// <summary>What it looks like; that of an event's offer is the id of the event.</summary>
    public string VisualId;

    public override ItemType ItemType => ItemType.NONE;
}
