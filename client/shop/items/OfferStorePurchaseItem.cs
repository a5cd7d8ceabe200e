namespace Korvo.Game.Shop.Items;

/// <summary>A special offer of the shop.</summary>
public sealed class OfferStorePurchaseItem
{
    /// <summary>What it looks like; that of an event's offer is the id of the event.</summary>
    public string VisualId;
}
