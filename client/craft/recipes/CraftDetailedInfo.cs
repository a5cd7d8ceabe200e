namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.GrindBattles;
using Korvo.Protocol;

/// <summary>
/// Checks what is missing for a craft, and whether expeditions or other crafts can provide it. The result decides which
/// request or popup comes next. Each attempt needs a new instance.
/// </summary>
public sealed partial class CraftDetailedInfo(
    ArtifactsStorage artifactsStorage,
    DynamicConfig dynamicConfig,
    PlayerAccountInfo accountInfo,
    CraftStorage craftStorage,
    GrindBattlesStorage grindBattlesStorage,
    ItemFactory itemFactory
) : ChainPlan(dynamicConfig)
{
    /// <summary>Whether the item is crafted by hand at the forge instead of in a slot.</summary>
    public bool IsManualCraft;

    /// <summary>The number of battles for each expedition mission.</summary>
    public readonly Dictionary<string, int> UsedGrindMissions = [];

    readonly List<ShortItemDto> _usedGrindResources = [];
    readonly OrderedDictionary<string, ItemBase> _itemsWhatCanNotBeCrafted = [];

    List<GrindResourceInfo> _realGrindedResources = [];
    List<ItemBase> _grindItems;
    List<ItemBase> _costItems;
    CraftItem _recipe;
    long _foodCount;
    bool _isHaveAllResources;
    bool _isNeedOnlyFirstLevelGrind;
    bool _isAllFirstLevelResourcesCanBeGrinded;
    bool _isAnyFirstLevelItemConNotBeCrafted;
    bool _chainHaveGrindResources;
    bool _atLeastOneGrindConNotBeCompleted;
    bool _isAnyItemConNotBeCrafted;

    /// <summary>
    /// True if a single craft is planned instead of a chain, even if ingredients are missing. Chains need super premium
    /// and a fully mastered recipe.
    /// </summary>
    public bool IsSimpleCraft =>
        _isHaveAllResources
        || !(
            accountInfo.IsSuperPremium.Value
            && _isAllFirstLevelResourcesCanBeGrinded
            && !_isAnyFirstLevelItemConNotBeCrafted
            && _recipe.RecipeUpgradesData.IsMaxUpgradeReached
        );
    public bool IsNeedStartAutoBattle =>
        accountInfo.IsPremium.Value && _isNeedOnlyFirstLevelGrind && _isAllFirstLevelResourcesCanBeGrinded;
    public bool IsNeedStartComplexGrind =>
        _chainHaveGrindResources && !_isNeedOnlyFirstLevelGrind && !_atLeastOneGrindConNotBeCompleted;
    public bool IsNeedStartChainCraft =>
        !_isHaveAllResources && !_chainHaveGrindResources && !_isAnyItemConNotBeCrafted;
    public bool IsNeedShowRecipeAttention => _itemsWhatCanNotBeCrafted.Count > 0;
    public bool IsNeedShowGrindAttention => _atLeastOneGrindConNotBeCompleted && !IsNeedShowRecipeAttention;
    public bool IsNeedShowGrindButton => !_atLeastOneGrindConNotBeCompleted && !IsNeedShowRecipeAttention;

    /// <summary>
    /// The chance to win the planned battles. Only battles that the player is sure to win are planned.
    /// </summary>
    public AutoBattleProbability AutoBattleProbability => AutoBattleProbability.Pointless;

    /// <summary>
    /// The items that prevent the craft. If nothing prevents it, the items that expeditions will bring.
    /// </summary>
    public List<ItemBase> GrindResources
    {
        get
        {
            if (IsNeedShowRecipeAttention)
                return [.. _itemsWhatCanNotBeCrafted.Values];
            if (_atLeastOneGrindConNotBeCompleted)
                return CreateItems(_realGrindedResources.Where(info => !info.IsCanBeGrinded));
            return _grindItems ??= CreateItems(_realGrindedResources);
        }
    }

    public List<ItemBase> GrindCost =>
        _costItems ??= ItemBase.CreateItems(itemFactory, [ItemType.COIN.Of("food", _foodCount)]);

    public void SetCraftItem(CraftItem recipe) => _recipe = recipe;

    /// <summary>Checks only the ingredients of the recipe itself.</summary>
    public void DetectIsSimpleCraft()
    {
        UsedGrindMissions.Clear();
        _usedArtifactsData.Clear();
        _itemsWhatCanNotBeCrafted.Clear();
        _realGrindedResources.Clear();
        _isAllFirstLevelResourcesCanBeGrinded = true;

        bool lacksExpeditionMaterials = false;
        bool lacksOtherItems = false;
        foreach (var price in _recipe.PriceItems)
        {
            if (artifactsStorage.IsHaveItem(price, out _, compareVisualIdForArtifacts: false))
            {
                AddUsedPieces(price);
            }
            else if (FindExpedition(price) is { } expedition)
            {
                lacksExpeditionMaterials = true;
                _realGrindedResources.AddRange(
                    grindBattlesStorage.GetGrindResources(
                        [ToShortItem(price, price.ItemCount)],
                        out _,
                        UsedGrindMissions,
                        isNeedConsiderGold: false
                    )
                );
                bool canWin = grindBattlesStorage.FastGrindLogic.TryGetHighest100WinMission(expedition);
                _isAllFirstLevelResourcesCanBeGrinded &= canWin;
            }
            else
            {
                lacksOtherItems = true;
                if (!IsItemCanBeCrafted(price))
                    _itemsWhatCanNotBeCrafted.TryAdd(price.ItemId, price);
            }
        }

        _isHaveAllResources = !lacksExpeditionMaterials && !lacksOtherItems;
        _isNeedOnlyFirstLevelGrind = lacksExpeditionMaterials && !lacksOtherItems;
        _isAnyFirstLevelItemConNotBeCrafted = _itemsWhatCanNotBeCrafted.Count > 0;
        _atLeastOneGrindConNotBeCompleted = _realGrindedResources.Exists(info => !info.IsCanBeGrinded);
    }

    /// <summary>
    /// Checks the missing ingredients, and also the ingredients of the recipes that produce them. Keeps the items and
    /// expeditions that <see cref="DetectIsSimpleCraft"/> has already found to be out of reach.
    /// </summary>
    public void CollectUsedResourcesForChainCraft()
    {
        UsedGrindMissions.Clear();
        _usedArtifactsData.Clear();
        _usedGrindResources.Clear();
        _grindItems = null;
        _costItems = null;

        var missingMaterials = GetUsedGrindResources(); // also adds to _itemsWhatCanNotBeCrafted
        _chainHaveGrindResources = missingMaterials.Count > 0;
        _isAnyItemConNotBeCrafted = _itemsWhatCanNotBeCrafted.Count > 0;

        _realGrindedResources = grindBattlesStorage.GetGrindResources(
            missingMaterials,
            out _foodCount,
            UsedGrindMissions,
            isNeedConsiderGold: false
        );
        _atLeastOneGrindConNotBeCompleted |= _realGrindedResources.Exists(info => !info.IsCanBeGrinded);
    }

    GrindBuyResourceDTO FindExpedition(ItemBase item) => FindExpedition(item.ItemId);

    GrindBuyResourceDTO FindExpedition(string id) => Config.GrindBuyResourcesMap.GetValueOrDefault(id);

    List<ItemBase> CreateItems(IEnumerable<GrindResourceInfo> infos) =>
        [.. infos.Select(info => itemFactory.GetItem(info.Resource)).Where(item => item != null)];

    static ShortItemDto ToShortItem(ItemBase item, long count) => item.ItemType.Of(item.ItemId, count);

    public sealed class Factory : Factory<CraftDetailedInfo>;
}
