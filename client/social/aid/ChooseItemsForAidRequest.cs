namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The items that the player is about to give to another clan member.</summary>
public sealed class ChooseItemsForAidRequest(AidRequestEntity request, List<ItemBase> availableItems)
{
    public int AcceptedItemsCount;

    public AidRequestEntity RequestEntity => request;
    public string RequestId => request.Id;
    public ItemType RequestedItemType => request.RequestedItem.ItemType;
    public string RequestedItemTemplate => request.RequestedItem.ItemId;

    /// <summary>How many of the requested items the player has.</summary>
    public long TotalAbailableItemsCount => availableItems.Sum(item => item.ItemCount);

    /// <summary>How many items are still missing.</summary>
    public long RequestesItemsCount => request.NeedCount;
    public long HelpPointsPerOneItem => request.RequestedItem.AidRequestCost;
    public long TotalGainedHelpPoints => AcceptedItemsCount * HelpPointsPerOneItem;

    public string ItemIcon => request.RequestedItem.ItemIcon;
    public string ItemName => request.RequestedItem.ItemNameLocalized;
    public int ItemLevel => request.RequestedItem.ItemLevel;
    public Rarity ItemRarity => request.RequestedItem.ItemRarity;

    /// <summary>
    /// Returns the ids of the items to give. For a currency, this is a single id; for other items, one id per piece.
    /// </summary>
    public List<string> GetUsedItemsUids()
    {
        var uids = new List<string>();
        foreach (var item in availableItems)
        {
            if (item is ItemBaseStackable stack)
            {
                int missingCount = AcceptedItemsCount - uids.Count;
                uids.AddRange(stack.GetIdslist(missingCount));
            }
            else
            {
                // A currency: its pieces have no ids of their own.
                uids.Add(item.ItemId);
            }
        }
        return uids;
    }

    /// <summary>
    /// The runes and other improvements of the items to give. The receiver only gets plain items, so the improvements
    /// are lost.
    /// </summary>
    public List<ItemBase> LostItems
    {
        get
        {
            var given = GetUsedItemsUids();
            return
            [
                .. availableItems
                    .OfType<ItemArtifact>()
                    .Where(piece => given.Contains(piece.Uid))
                    .SelectMany(piece => piece.LostItems),
            ];
        }
    }

    public sealed class Factory : Factory<AidRequestEntity, List<ItemBase>, ChooseItemsForAidRequest>;
}
