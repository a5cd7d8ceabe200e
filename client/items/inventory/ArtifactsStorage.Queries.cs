namespace Korvo.Game.ProfileWindow;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Protocol;

// Finds items, checks whether the player has enough to pay, and selects the pieces to pay with. Changes nothing.
public sealed partial class ArtifactsStorage
{
    // The first letter of this name is the Cyrillic "с", not the Latin "c".
    readonly List<ItemCraftBooster> _сraftSpeedupItems = [];
    bool _isNeedUpdateCraftSpeedups = true;

    /// <summary>The catalysts, sorted by their effect on the current merge. The weakest comes first.</summary>
    public List<ItemCatalyst> Catalysts => [.. OwnedCatalysts.OrderBy(catalyst => catalyst.DynamicBoostValue)];

    /// <summary>The number of different catalysts. Several pieces of the same catalyst are counted once.</summary>
    public int AvailableCatalystsCount => OwnedCatalysts.Count();

    /// <summary>The black stones, the strongest first. This is a cached list, which callers must not change.</summary>
    public List<ItemCraftBooster> CraftSpeedupItems
    {
        get
        {
            if (!_isNeedUpdateCraftSpeedups)
                return _сraftSpeedupItems;
            _сraftSpeedupItems.Clear();
            _сraftSpeedupItems.AddRange(
                AllItems
                    .Values.OfType<ItemCraftBooster>()
                    .Where(stone => stone.ItemCount >= 1)
                    .OrderByDescending(stone => stone.Progress)
            );
            _isNeedUpdateCraftSpeedups = false;
            return _сraftSpeedupItems;
        }
    }

    public int CraftSpeedupItemsCount => CraftSpeedupItems.Count;

    IEnumerable<ItemArtifact> Artifacts => AllItems.Values.OfType<ItemArtifact>();
    IEnumerable<ItemCatalyst> OwnedCatalysts =>
        AllItems.Values.OfType<ItemCatalyst>().Where(catalyst => catalyst.ItemCount >= 1);

    public bool IsHaveCraftBooster() => CraftSpeedupItemsCount > 0;

    public ItemBase GetItem(string UIDorTemplate) => AllItems.GetValueOrDefault(UIDorTemplate ?? "");

    /// <summary>Finds an item by its key, or by the id of any piece in its stack.</summary>
    public ItemBase GetItemByUid(string uid) =>
        GetItem(uid) ?? AllItems.Values.OfType<ItemBaseStackable>().FirstOrDefault(item => item.HasRecord(uid));

    /// <summary>
    /// Finds a piece of gear, even if a hero is wearing it. A stack is only found by the id of its first piece.
    /// </summary>
    public ItemArtifact GetArtifactByUID(string uid) =>
        Artifacts.Concat(EquippedItems.Values.OfType<ItemArtifact>()).FirstOrDefault(item => item.Uid == uid);

    public ItemArtifact GetArtifactByUID(string uid, string templateId) =>
        GetItem(uid) as ItemArtifact ?? GetItem(templateId) as ItemArtifact;

    [Unused]
    public ItemArtifact GetLockedArtifactByUID(string uid, string templateId) =>
        GetArtifactByUID(uid, templateId + LOCK_POSTFIX);

    public ItemArtifact GetArtifactByUIDIncludeEquipped(string uid, string templateId) =>
        EquippedItems.GetValueOrDefault(uid ?? "") as ItemArtifact ?? GetArtifactByUID(uid, templateId);

    public ItemArtifact GetArtifact(string artifactTemplateId) =>
        Artifacts.FirstOrDefault(item => item.ItemId == artifactTemplateId);

    public ItemSkin GetSkinItemByTemplate(string itemTempateId) => GetItem(itemTempateId) as ItemSkin;

    /// <summary>Returns the skins that are applied to pieces.</summary>
    public List<ItemSkin> GetAllSkins() => [.. EquippedItems.Values.OfType<ItemSkin>()];

    /// <summary>Returns the pieces with this appearance, except for worn and locked ones.</summary>
    public List<ItemArtifact> GetArtifactsWithVisualId(string targetVisualId) =>
        [.. Artifacts.Where(item => !item.IsLocked && item.IsVusualIdEqualsToTarget(targetVisualId))];

    public List<ItemArtifact> GetArtifactsByTemplateId(
        ItemArtifact artifactForFind,
        string templateId,
        bool excludeSkinneditems
    ) =>
        [
            .. Artifacts.Where(item =>
                item.ItemId == templateId
                && !item.IsLocked
                && !(excludeSkinneditems && item.IsHaveVisualCustomization)
                && item.Config.Type == artifactForFind.Config.Type
                && item.Config.Slot == artifactForFind.Config.Slot
            ),
        ];

    public List<T> GetArtifactsByBaseId<T>(
        string baseId,
        Rarity minimalRarity,
        bool ignoreLockStatus,
        bool excludeSkinnedItems
    )
        where T : ItemBase =>
        [
            .. AllItems
                .Values.OfType<T>()
                .Where(item =>
                    item.BaseId == baseId
                    && item.ItemRarity >= minimalRarity
                    && (ignoreLockStatus || !item.IsLocked)
                    && !(excludeSkinnedItems && item.IsHaveVisualCustomization)
                ),
        ];

    /// <summary>Counts all pieces of a template, including locked and customized ones.</summary>
    public long GetTotalItemCount(string templateId) =>
        SumCounts(AllItems.Values.Where(item => item.ItemId == templateId));

    /// <summary>
    /// Counts the pieces in the template's main stack. Locked and customized pieces are not in this stack.
    /// </summary>
    public long GetItemCountByTemplate(string tempplateId) => GetItem(tempplateId)?.ItemCount ?? 0;

    public long GetTotalItemCountByBaseId<T>(string baseId)
        where T : ItemBase =>
        SumCounts(GetArtifactsByBaseId<T>(baseId, Rarity.Common, ignoreLockStatus: false, excludeSkinnedItems: true));

    public long GetSkinCount(string templateId) => _skinsCount.GetValueOrDefault(templateId ?? "");

    /// <summary>Whether the player has enough to pay this price.</summary>
    /// <param name="totalCount">The number of suitable pieces that the player has.</param>
    /// <param name="compareVisualIdForArtifacts">
    /// If true, every piece of gear with the same appearance is suitable.
    /// </param>
    public bool IsHaveItem(ItemBase item, out long totalCount, bool compareVisualIdForArtifacts)
    {
        long? count = item switch
        {
            SpellItem => AllItems.Values.OfType<SpellItem>().FirstOrDefault(item.EqualsByItemId)?.ItemCount,
            ItemArtifact gear => SumCounts(
                compareVisualIdForArtifacts ? GetArtifactsWithVisualId(gear.Config.VisualId) : GetCandidates(gear)
            ),
            _ => GetItem(item.ItemId) is { IsLocked: false } stored ? stored.ItemCount : null,
        };
        totalCount = count ?? 0;

        // If the item is missing in the inventory, not even a price of 0 can be paid.
        bool isInInventory = count != null;
        return isInInventory && totalCount >= item.ItemCount;
    }

    public bool IsHaveItems(List<ItemBase> recipePriceItems, bool compareVisualIdForArtifacts) =>
        recipePriceItems.TrueForAll(item => IsHaveItem(item, out _, compareVisualIdForArtifacts));

    public List<ItemBase> GetUnavailableItems(List<ItemBase> recipePriceItems) =>
        recipePriceItems.FindAll(item => !IsHaveItem(item, out _, compareVisualIdForArtifacts: false));

    public bool IsHavePartOrAllItems(List<ItemBase> recipePriceItems) =>
        recipePriceItems.Exists(item =>
            IsHaveItem(item, out long count, compareVisualIdForArtifacts: false) || count > 0
        );

    public List<ItemBase> GetItemsForCraft(string itemId) => GetItem(itemId) is { } item ? [item] : [];

    /// <summary>Returns the pieces that a craft would use up, the cheapest first. They may be too few.</summary>
    public List<ItemArtifact> GetArtifactsForCraft(ItemArtifact priceItem)
    {
        var chosen = new List<ItemArtifact>();
        var candidates = GetCandidates(priceItem)
            .Where(item => item.ItemRarity is >= Rarity.Common and <= Rarity.Astral) // Not without a rarity.
            .OrderByCheapest(item => item.Customizations, item => item.ItemRarity);
        foreach (var item in candidates)
        {
            chosen.Add(item);
            if (SumCounts(chosen) >= priceItem.ItemCount)
                break;
        }
        return chosen;
    }

    /// <summary>Returns those pieces for a craft that the player must confirm before they are used up.</summary>
    [Unused]
    public List<ItemArtifact> GetUsedItemsWithConfirm(ItemBase item) =>
        item is ItemArtifact gear ? GetArtifactsForCraft(gear).FindAll(used => used.IsConfirmRequired) : [];

    /// <summary>
    /// Returns the items that a citizen accepts instead of the requested one. If several pieces have the same template,
    /// only returns the one with the least valuable customizations.
    /// </summary>
    public List<ItemBase> GetItemsForRequestReplace(
        string requestedItem,
        List<BaseReplacementInfo> replacementInfo,
        List<Rarity> rarities
    )
    {
        var offered = new OrderedDictionary<string, ItemBase>();
        foreach (var rule in replacementInfo)
        foreach (var item in AllItems.Values)
        {
            if (item.IsLocked || item.ItemId == requestedItem)
                continue;
            bool isTaken = rule switch
            {
                ArtifactReplacemenReplacetInfo { ItemType: ItemType.ITEM } kinds => item is ItemArtifact gear
                    && kinds.ArtifactTypes.Contains(gear.ArtifactType)
                    && rarities.Contains(item.ItemRarity)
                    && (!offered.TryGetValue(item.ItemId, out var held) || IsLessCustomized(item, held)),
                { ItemType: ItemType.CATALYST } => item is ItemCatalyst && rarities.Contains(item.ItemRarity),
                _ => item.ItemType == rule.ItemType,
            };
            if (isTaken)
                offered[item.ItemId] = item;
        }
        return [.. offered.Values];

        static bool IsLessCustomized(ItemBase item, ItemBase held) =>
            GetCustomizationValue(item) < GetCustomizationValue(held);

        // A changed appearance is more valuable than a rune, and a rune is more valuable than an enchantment.
        static int GetCustomizationValue(ItemBase item) =>
            (item.IsHaveVisualCustomization ? 4 : 0) + (item.IsHaveRune ? 2 : 0) + (item.IsHaveEnchant ? 1 : 0);
    }

    List<ItemArtifact> GetCandidates(ItemArtifact price) =>
        price.BaseIdAsTemplate
            ? GetArtifactsByBaseId<ItemArtifact>(
                price.BaseId,
                price.ItemRarity,
                ignoreLockStatus: false,
                excludeSkinnedItems: false
            )
            : GetArtifactsByTemplateId(price, price.ItemId, excludeSkinneditems: false);

    static long SumCounts(IEnumerable<ItemBase> items) => items.Sum(item => item.ItemCount);
}
