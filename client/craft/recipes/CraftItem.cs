namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.MiniGame;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// A recipe of the player, with the efficiency of its building and the player's mastery. Other parts of this class
/// contain what the recipe needs and costs, and the other ways to craft it.
/// </summary>
public partial class CraftItem : ShownItem, INotificationBadge
{
    public CraftRecipeDto recipeConfig;
    public ItemBase MainItemResult;
    public List<ItemBase> ItemResults;

    /// <summary>The work that the building does per hour, without modifiers.</summary>
    public int BuildingEfficiency;
    public bool IsFavourite;

    /// <summary>Whether the recipe could be created from its record. If false, do not use this object.</summary>
    public bool IsValid;
    public RecipeUpgradesData RecipeUpgradesData;

    readonly Services _services;
    INotificationBadge _parent;
    int _recipeProgress;
    int _groupSortOrder;

    public CraftItem(CraftRecipeDto recipe, int efficiency, int progress, ItemContext context, Services services)
        : base(context)
    {
        _services = services;
        IsValid = Update(recipe, efficiency, progress);
    }

    public override ItemType ItemType => ItemType.RECIPE;
    public override string ItemIcon =>
        string.IsNullOrEmpty(recipeConfig.Icon) ? MainItemResult.ItemIcon : recipeConfig.Icon;
    public override long BaseItemCount => 1;
    public override Rarity ItemRarity => MainItemResult.ItemRarity;

    /// <summary>The id of the record. It changes with each mastery level; <see cref="ItemId"/> does not.</summary>
    public override string Uid => recipeConfig.Id;
    public override string ItemId => recipeConfig.TemplateId;
    public override string MainCategory => "";
    public override string SubCatagory => "";
    public override int ItemLevel => MainItemResult.ItemLevel;
    public override string ItemNameLocalized => GetNameOrId(recipeConfig.Name);
    public override string LocalizedDescription => GetText(recipeConfig.Description);

    public RecipeTypes RecipeType => recipeConfig.RecipeType;
    public int CraftProgressNeed => recipeConfig.ProgressNeed;
    public int RecipesCount => 1;

    /// <summary>False for all recipes of the local server.</summary>
    public bool IsDonateRecipe => recipeConfig.IsDonate;

    [Unused]
    public bool IsNeedShowRarityNone => ItemRarity == Rarity.None;
    public bool IsResultItemSpell => MainItemResult is SpellItem or PlayerCurrency { IsSpell: true };

    /// <summary>In seconds.</summary>
    public int CraftTime => GetCraftTime(CraftProgressNeed);

    /// <summary>The chance of a merge in per cent, without a catalyst.</summary>
    public int MergeChance => MergeRules.GetChance(_context.Formulas, recipeConfig, ItemLevel);
    public long InventoryCount => GetInventoryItemCount();
    public float RecipesProgress => RecipeUpgradesData.CurrentCompletePercent;
    public string RecipesProgressText => RecipeUpgradesData.CurrentCompleteText;

    [Unused]
    public INotificationBadge BadgeInterface => this;

    public List<string> GetId() => [ItemId];

    public INotificationBadge GetParent() => _parent;

    public void SetParent(INotificationBadge parent) => _parent = parent;

    /// <summary>Updates the recipe. If the id of the record is the same, the record is not read again.</summary>
    /// <returns>False if the results of the recipe cannot be created. The object is then unchanged.</returns>
    public bool Update(CraftRecipeDto recipe, int efficiency, int progress)
    {
        if (recipeConfig == null || recipeConfig.Id != recipe.Id)
        {
            var results = CreateResults(recipe);
            if (results == null)
                return false;

            recipeConfig = recipe;
            ItemResults = results;
            MainItemResult = results[0];
            _priceItems = null;
            _speedUpItems = null;
            AllRequirements = CreateRequirements();
        }

        BuildingEfficiency = efficiency;
        UpdateFavouriteStatus();
        SetProgress(progress);
        IsMinigameCheckboxEnabled = Checkboxes.CheckOrAddRecipe(ItemId, defaultValue: true);
        return true;
    }

    /// <param name="newValue">How often the player has crafted the recipe.</param>
    public void SetProgress(int newValue)
    {
        if (RecipeUpgradesData == null)
        {
            RecipeUpgradesData = _services.UpgradeDataFactory.Create();
            RecipeUpgradesData.InitData(ItemId, newValue);
        }
        else if (newValue != _recipeProgress)
        {
            VantorLog.PrecreatedLogs.SendRecipeCountChangeLog(ItemId, newValue - _recipeProgress);
            RecipeUpgradesData.UpdateProgress(newValue);
        }
        _recipeProgress = newValue;
    }

    public void UpdateFavouriteStatus() => IsFavourite = _services.FavoritesStorage.IsRecipeInFavorits(ItemId);

    /// <summary>Sets the order of the recipe's group, which is a tab on the screen of the building.</summary>
    public void SetCategorySortOrder(int order) => _groupSortOrder = order;

    [Unused]
    public ModifierTargetType GetTargetModifierType() => recipeConfig.SpeedModifier;

    /// <summary>Returns the speed of a craft: the work per hour, with all modifiers.</summary>
    public double GetModifiedEfficiency() =>
        CraftRules.GetSpeed(_context.Formulas, recipeConfig, ItemLevel, BuildingEfficiency);

    /// <summary>Returns the seconds that this amount of work takes. No craft is shorter than a minimum.</summary>
    public int GetCraftTime(int progressNeed)
    {
        double speed = CraftRules.LimitSpeed(GetModifiedEfficiency(), progressNeed);
        return CraftRules.RoundUpSeconds(CraftRules.GetSeconds(progressNeed, speed));
    }

    /// <summary>
    /// Returns how many items the player has that this recipe produces. For gear and catalysts, this includes all
    /// rarities, unless the recipe is a merge.
    /// </summary>
    public long GetInventoryItemCount()
    {
        bool includesAllRarities = MainItemResult is ItemArtifact or ItemCatalyst && RecipeType != RecipeTypes.Merge;
        return includesAllRarities
            ? _services.ArtifactsStorage.GetTotalItemCountByBaseId<ItemBase>(MainItemResult.BaseId)
            : _services.ArtifactsStorage.GetTotalItemCount(MainItemResult.ItemId);
    }

    /// <summary>
    /// Finds the recipe that the mastery of this recipe unlocks, even if the player has already unlocked it.
    /// </summary>
    public bool TryGetBetterRecipeId(out string betterRecipeId)
    {
        var step = RecipeUpgradesData.Upgrades.OfType<UnlockRecipeUpgrade>().FirstOrDefault();
        betterRecipeId = step?.NewRecipeId ?? "";
        return step != null;
    }

    [Unused]
    public bool IsChainCraftBlocked() => recipeConfig.IsExcludedFromChains;

    /// <summary>Sorts by building and group. Within a group, the best recipes come first.</summary>
    public override int CompareValues(ItemBase other)
    {
        if (other == null)
            return 1;

        int order = other is CraftItem recipe
            ? CompareRecipes(recipe)
            : CompareDescending((ItemType, ItemLevel), (other.ItemType, other.ItemLevel));
        if (order == 0)
            order = CompareDescending(ItemRarity, other.ItemRarity);
        return order != 0 ? order : string.CompareOrdinal(ItemId, other.ItemId);
    }

    int CompareRecipes(CraftItem other)
    {
        int order = BuildingOrder.CompareTo(other.BuildingOrder);
        if (order == 0)
            order = CompareDescending(_groupSortOrder, other._groupSortOrder);
        if (order == 0)
            order = CompareDescending(ItemLevel, other.ItemLevel);
        return order != 0 ? order : CompareQuality(other);
    }

    static int CompareDescending<T>(T value, T otherValue) => Comparer<T>.Default.Compare(otherValue, value);

    int BuildingOrder => TownHallBuilding.GetOrderValue(recipeConfig.HouseType);

    /// <summary>Donate recipes come first, then PvP gear, then the recipes that take longer.</summary>
    int CompareQuality(CraftItem other)
    {
        if (IsDonateRecipe != other.IsDonateRecipe)
            return IsDonateRecipe ? -1 : 1;

        if (
            MainItemResult is ItemArtifact gear
            && other.MainItemResult is ItemArtifact otherGear
            && gear.IsPvP != otherGear.IsPvP
        )
            return gear.IsPvP ? -1 : 1;
        return CompareDescending(CraftTime, other.CraftTime);
    }

    /// <summary>Creates the results of these four types, and skips all others, such as technologies.</summary>
    List<ItemBase> CreateResults(CraftRecipeDto recipe)
    {
        var results = new List<ItemBase>();
        foreach (var result in recipe.Result ?? [])
        {
            if (result.Type is not (ItemType.ITEM or ItemType.COIN or ItemType.RUNE or ItemType.CATALYST))
                continue;

            var item = _context.Factory.GetItem(result);
            if (item == null)
            {
                LogError($"Can't find recipe {recipe.Id} result item {result.Id}");
                return null;
            }
            results.Add(item);
        }

        if (results.Count == 0)
        {
            LogError("Can't create CraftItem because result count is 0. Recipe: " + recipe.Id);
            return null;
        }
        return results;
    }

    /// <summary>The services that recipes use.</summary>
    public sealed record Services(
        RequirementsController RequirementsController,
        FavoritesStorage FavoritesStorage,
        ArtifactsStorage ArtifactsStorage,
        CraftStorage CraftStorage,
        RecipeUpgradesData.Factory UpgradeDataFactory,
        CraftDetailedInfo.Factory DetailedInfoFactory,
        MiniGameRequestsStorage MiniGameStorage
    );

    public sealed class Factory : Factory<CraftRecipeDto, int, int, CraftItem>;
}
