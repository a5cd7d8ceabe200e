/*
 * Derives the price of the request from the item and the chosen count, and compares it with the
 * player's current credits, on each read.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A request for aid that the player is preparing.</summary>
public sealed class CreateAidRequestData(ItemBase targetItem, AidRequestsConroller aid)
{
    public ItemBase TargetItem => targetItem;
    /// <summary>
    /// Can be changed at any time; no event is raised, so displayed costs must be read again.
    /// </summary>
    public long RequestItemsCount = 1;

    public string ItemIcon => targetItem.ItemIcon;
    public string ItemName => targetItem.ItemNameLocalized;
    public int ItemLevel => targetItem.ItemLevel;
    public Rarity ItemRarity => targetItem.ItemRarity;

    public int CostPerItem => targetItem.AidRequestCost;
    public long TotalCost => RequestItemsCount * CostPerItem;
    public long AvailableCreditsCount => aid.CreditsCount;
    /// <summary>
    /// Exactly enough is sufficient: 3 items at 20 each need 60 credits, and 59 fail.
    /// </summary>
    public bool IsAffordable => TotalCost <= AvailableCreditsCount;

    public sealed class Factory : Factory<ItemBase, CreateAidRequestData>;
}
