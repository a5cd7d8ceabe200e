namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;

/// <summary>
/// A merge, from the selection of the items to the result. The chance is only for display, because the server decides
/// the result.
/// </summary>
public sealed class MergeProcess(
    ItemFactory itemFactory,
    ArtifactsStorage artifactsStorage,
    DynamicConfig dynamicConfig,
    Formulas formulas
)
{
    /// <summary>Whether the player has sped up the merge. Nothing reads it yet.</summary>
    public bool IsNeedSpeedUp;

    string _usedCatalystUID = "";

    /// <summary>
    /// The items from which this merge takes what it uses up. They are chosen with the recipe, and stay the same when
    /// the inventory changes.
    /// </summary>
    List<ItemBase> _usedItems;

    public CraftItem CraftItem { get; private set; }
    public ItemCatalyst ItemCatalyst { get; private set; }

    /// <summary>Null before the merge starts and after the result was collected.</summary>
    public CraftSlot CraftSlot { get; private set; }
    public ItemBase FirstItem { get; private set; }

    /// <summary>
    /// The second item to merge. If both items are from the same stack, this is a placeholder object with a count of 0.
    /// </summary>
    public ItemBase SecondItem { get; private set; }
    public ItemBase RealResult { get; private set; }
    public bool IsResultCollected { get; private set; }
    public bool IsMergeSuccess { get; private set; }

    public bool ShowStartMergeButton => CraftSlot == null && !IsResultCollected;
    public bool IsCanShowCatalystSelector => ShowStartMergeButton;

    [Unused]
    public bool ShowPreliminaryResult => CraftSlot == null || IsMergeInProcess;
    public bool IsMergeInProcess => CraftSlot is { IsCraftInProcess: true };
    public bool ShowTakeButton => CraftSlot is { IsCanTakeResult: true } && !IsResultCollected;
    public bool IsHaveResources =>
        artifactsStorage.IsHaveItems(CraftItem.PriceItems, compareVisualIdForArtifacts: false);
    public bool IsLacking => ShowStartMergeButton && !IsHaveResources;

    [Unused]
    public bool IsBothItemsRequiredConfirm =>
        FirstItem is { IsConfirmRequired: true } && SecondItem is { IsConfirmRequired: true };

    /// <summary>Whether the merge can start without any decision of the player.</summary>
    public bool IsReadyToCraft100Sucess =>
        ShowStartMergeButton && IsHaveResources && IsSure && GetConfirmItemsCount() == 0;

    // ---- from the recipe to the result ----

    /// <summary>
    /// Sets the recipe, and chooses the items to merge. Called first, also for a merge that is running.
    /// </summary>
    public void SetCraftItem(CraftItem craftItem)
    {
        CraftItem = craftItem;
        UpdateDynamicBoostValue();
        var price = GetPriceItem();
        if (price == null)
            return;

        bool areItemsUsedUp = CraftSlot != null; // Never true yet, because the slot is always set afterwards.
        if (areItemsUsedUp)
        {
            FirstItem = CreatePlaceholder(count: 0);
            SecondItem = CreatePlaceholder(count: 0);
            return;
        }

        _usedItems = ChooseItems();
        FirstItem = UsedGear.ElementAtOrDefault(0) ?? CreatePlaceholder(count: 1);
        SecondItem = UsedGear.ElementAtOrDefault(1) ?? CreatePlaceholder(count: 0);

        ItemBase CreatePlaceholder(int count) => itemFactory.GetItem(price.ItemType.Of(price.ItemId, count));
    }

    /// <summary>Sets the slot of a merge that has started.</summary>
    public void SetProcessData(CraftSlot craftSlot)
    {
        CraftSlot = craftSlot;
        CraftItem = craftSlot?.craftItem ?? CraftItem;
    }

    public void SetRealResult(List<InventoryItemDto> rewards)
    {
        if (rewards is [var result, ..]) // a merge has only one result
            RealResult = itemFactory.GetItem(result);

        CraftSlot = null;
        IsResultCollected = true;
        if (RealResult != null) // A modifier can make the item even rarer than the recipe promises.
            IsMergeSuccess = RealResult.ItemRarity >= CraftItem.MainItemResult.ItemRarity;
    }

    // ---- the chance ----

    public int ChancePercent => GetChancePercent();
    public float ChanceShare => ChancePercent / (float)MergeRules.MaxChance;

    /// <summary>Whether the merge is sure to succeed without a catalyst. A catalyst would then be wasted.</summary>
    public bool IsSure => GetChancePercentWithoutCatalyst() == MergeRules.MaxChance;

    public int GetChancePercent()
    {
        if (ItemCatalyst == null)
            return GetChancePercentWithoutCatalyst();
        return MergeRules.GetChance(formulas, CraftItem.recipeConfig, CraftItem.ItemLevel, GetBoost(ItemCatalyst));
    }

    public int GetChancePercentWithoutCatalyst() => CraftItem.MergeChance;

    public float GetLevelFactor(ItemCatalyst itemCatalyst, ItemBase mainItemResult) =>
        MergeRules.GetLevelFactor(dynamicConfig.GeneralParams, mainItemResult.ItemLevel, itemCatalyst.ItemLevel);

    // ---- the merged items ----

    public ItemBase GetPriceItem() => CraftItem.PriceItems.FirstOrDefault();

    /// <summary>
    /// Returns the items that the merge will use up. Meaningless after its start, when they are gone.
    /// </summary>
    public List<ItemBase> GetUsedItems() => _usedItems ?? ChooseItems();

    /// <summary>
    /// Chooses as many pieces as the merge needs. For other items than gear, this is a whole stack.
    /// </summary>
    List<ItemBase> ChooseItems() =>
        GetPriceItem() switch
        {
            null => [],
            ItemArtifact gear => [.. artifactsStorage.GetArtifactsForCraft(gear)],
            var other => artifactsStorage.GetItemsForCraft(other.ItemId),
        };

    /// <summary>Returns the ids of the merged pieces. Despite the name, these can also be catalysts.</summary>
    public List<string> GetArtifactUIDs() => GetArtifactUIDs((int)(GetPriceItem()?.ItemCount ?? 0), GetUsedItems());

    public static List<string> GetArtifactUIDs(int priceCount, List<ItemBase> items) =>
        [.. items.OfType<ItemBaseStackable>().SelectMany(stack => stack.GetIdslist(priceCount)).Take(priceCount)];

    /// <summary>
    /// The customizations that will be lost with the merged items, for the question before the start. Skins are not
    /// lost; see <see cref="ReturnedItems"/>.
    /// </summary>
    public List<ItemBase> LostItems => [.. UsedGear.SelectMany(item => item.LostItems)];
    public List<ItemSkin> ReturnedItems => [.. UsedGear.SelectMany(item => item.ReturnedItems)];
    public bool IsAnythingLost => UsedGear.Any(item => item.IsAnythingLost);
    public bool IsHaveSkins => UsedGear.Any(item => item.IsHaveSkins);

    IEnumerable<ItemArtifact> UsedGear => GetUsedItems().OfType<ItemArtifact>();

    public int GetConfirmItemsCount() => GetConfirmItemsCount(GetUsedItems());

    public static int GetConfirmItemsCount(List<ItemBase> items) =>
        items.Count(item => item is ItemArtifact { IsConfirmRequired: true });

    // ---- catalysts ----

    public List<ItemCatalyst> AvailableCatalysts => GetCatalysts();
    public int AvailableCatalystsCount => GetCatalysts().Count;

    public void SetCatalyst(ItemCatalyst itemCatalyst)
    {
        ItemCatalyst = itemCatalyst;
        _usedCatalystUID = itemCatalyst?.GetFreeUID() ?? "";
    }

    public string GetUsedCatalystUID() => _usedCatalystUID;

    /// <summary>
    /// Returns the catalysts that can raise the chance of this merge. First updates how many pieces of each are free,
    /// because that depends on the merge.
    /// </summary>
    public List<ItemCatalyst> GetCatalysts()
    {
        ReserveMergedCatalysts();
        return artifactsStorage.Catalysts.FindAll(catalyst => catalyst.ItemCountForMergeTooltip >= 1);
    }

    /// <summary>
    /// In a merge of catalysts, the merged pieces cannot also raise the chance. So they are not shown as free.
    /// </summary>
    void ReserveMergedCatalysts()
    {
        var mergedUids = GetPriceItem() is ItemCatalyst ? GetArtifactUIDs() : [];
        foreach (var catalyst in artifactsStorage.Catalysts)
            catalyst.SetUsedUIDs(mergedUids.Count(catalyst.IsContainsItem));
    }

    void UpdateDynamicBoostValue() =>
        artifactsStorage.Catalysts.ForEach(catalyst => catalyst.SetDynamicBoostValue((int)GetBoost(catalyst)));

    float GetBoost(ItemCatalyst catalyst) =>
        MergeRules.GetCatalystBoost(
            CraftItem.recipeConfig,
            GetLevelFactor(catalyst, CraftItem.MainItemResult),
            catalyst.ChanceBoost
        );

    public sealed class Factory : Factory<MergeProcess>;
}
