namespace Korvo.Game.ItemRequests;

using Korvo.Game.DTO;

// The items that the player gives to the citizen, and the items that the citizen accepts instead of the requested one.
public sealed partial class ItemRequest
{
    /// <summary>
    /// The player's items that would be handed over. <see cref="RequestedItem"/> only describes what is requested.
    /// </summary>
    List<ItemBase> _realItems = [];

    /// <summary>The index of the next item that the player must confirm.</summary>
    int _confirmIndex;

    // ---- replacement items ----

    /// <summary>
    /// The items that the citizen accepts instead of the requested one. The one with the highest price comes first.
    /// </summary>
    public List<ItemBase> ReplacementItems
    {
        get
        {
            bool hasFixedItem = ItemRequestType != ItemRequestType.buy || IsRequestForManyItems;
            if (hasFixedItem || _serverData.ReplacementInfo is not { Count: > 0 })
                return [];

            var items = _artifactsStorage.GetItemsForRequestReplace(
                RequestedItem?.ItemId,
                _serverData.ReplacementInfo,
                _serverData.RaritiesForReplace
            );
            items.Sort(RequestReplaceSort);
            return items;
        }
    }

    public static int RequestReplaceSort(ItemBase x, ItemBase y) => y.RequestCost.CompareTo(x.RequestCost);

    /// <summary>
    /// The first replacement that the player has enough energy for. If the energy is too low for all of them, the first
    /// one.
    /// </summary>
    public ItemBase GetBestItemForReplace
    {
        get
        {
            var items = ReplacementItems;
            return items.Find(HasEnergyFor) ?? items.FirstOrDefault();
        }
    }

    public string BestItemForReplaceIcon => GetBestItemForReplace?.ItemIconSmall ?? "";
    public int BestItemForReplaceCost => GetBestItemForReplace?.RequestReplaceCost ?? 0;
    public bool IsHaveEnergyForQuickReplace => GetBestItemForReplace is { } best && HasEnergyFor(best);
    public bool IsCanChangeItem => IsCanChangePrice && ReplacementItems.Count > 0;

    bool HasEnergyFor(ItemBase replacement) => Energy >= Math.Abs(replacement.RequestReplaceCost);

    // ---- items to hand over ----

    /// <summary>
    /// Sets the items that the player would hand over. The player must confirm some of them, one after the other: items
    /// of another rarity, and items with customizations that would be lost.
    /// </summary>
    /// <param name="items">
    /// In the order in which the storage uses them up. Those that need no confirmation come first.
    /// </param>
    public void SetRealUsedItem(List<ItemBase> items)
    {
        _realItems = items;
        _confirmIndex = items.TakeWhile(item => !IsConfirmNeeded(item)).Count();
    }

    public bool IsRarityOrConfirmRequired => _realItems.Exists(IsConfirmNeeded);
    public bool IsAllItemsConfirmed => _confirmIndex >= _realItems.Count;

    public void ConfirmCurrentItem() => _confirmIndex++;

    public ItemArtifact RealItemForConfirm => IsAllItemsConfirmed ? null : _realItems[_confirmIndex] as ItemArtifact;

    /// <summary>
    /// Whether the next item to confirm is rarer than requested. It cannot be less rare, because only items of at least
    /// the requested rarity are chosen.
    /// </summary>
    public bool IsRarityGreaterWhenRequired => !IsAllItemsConfirmed && IsOtherRarity(_realItems[_confirmIndex]);
    public ItemBase RealItem => _realItems.FirstOrDefault();

    public List<string> GetUsedItemUids()
    {
        var ids = new List<string>();
        foreach (var item in _realItems)
        {
            if (item is ItemBaseStackable stack && item.ItemCount > 1)
            {
                int missingCount = (int)Count - ids.Count;
                ids.AddRange(stack.GetIdslist(missingCount));
            }
            else
                ids.Add(item.Uid);
        }
        return ids;
    }

    /// <summary>Returns the requested template if no items were chosen. Our server does not need it.</summary>
    public string GetUsedItemTemplate() => _realItems.Count > 0 ? "" : RequestedItem?.ItemId ?? "";

    bool IsConfirmNeeded(ItemBase item) => item.IsConfirmRequired || IsOtherRarity(item);

    bool IsOtherRarity(ItemBase item) => RequestedItem != null && item.ItemRarity != RequestedItem.ItemRarity;
}
