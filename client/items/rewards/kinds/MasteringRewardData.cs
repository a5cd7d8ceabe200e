namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// A mastery level of a recipe. The last level gets a screen, and so does a level that unlocks a recipe which the
/// player can use now. All others get a side notification.
/// </summary>
public sealed class MasteringRewardData(
    ItemFactory itemFactory,
    PlayerHouses playerHouses,
    RecipeUpgradeItemFactory upgradeFactory,
    DynamicConfig config,
    ItemHelper itemHelper
) : RewardData(itemFactory)
{
    public CraftItem NewRecipe;

    /// <summary>The item that the mastered recipe produces.</summary>
    public ItemBase MasteredItem;
    public RecipeUpgrade CurrentRecipeUpgrade;

    bool _isMaxLevelMasteringReceived;

    public override bool IsNeedShowSideNotification =>
        !_isMaxLevelMasteringReceived && NewRecipe is not { IsRequirementsComplete: true };

    /// <summary>
    /// Sets the data, and adds the level's rewards to the inventory. Because of this, it must only be called once for
    /// each reward.
    /// </summary>
    public override void SetRewardContainer(BaseRewardContainer container)
    {
        base.SetRewardContainer(container);
        if (container is not RecipeMasteringRewardContainer mastering)
            return;
        var mastered = GetMasteredRecipe(mastering);
        if (mastered?.Result is [var made, ..])
            MasteredItem = _itemFactory.GetItem(made, null);
        if (mastered?.UpgradeData is { } step)
            CurrentRecipeUpgrade = upgradeFactory.CreateRecipeUpgrade(step);
        if (mastered?.UpgradeData is { Type: RecipeUpgradeType.NewRecipe, NewRecipeId: var id })
        {
            if (config.CraftRecipesMap.TryGetValue(id ?? "", out var recipe))
                NewRecipe = CreateRecipe(recipe, playerHouses);
            else
                LogError($" Can't find new recipe id: {id} when creating mastering reward data");
        }
        if (mastering.Reward is { Count: > 0 })
            itemHelper.MakenIventoryChanges(mastering.Reward);
    }

    CraftRecipeDto GetMasteredRecipe(RecipeMasteringRewardContainer mastering)
    {
        bool isKnown = config.CraftRecipesMap.TryGetValue(mastering.NewCraftId ?? "", out var recipe);
        if (!isKnown)
            LogError($" Can't find recipe {mastering.NewCraftId} while create MasteringRewrdData.");
        _isMaxLevelMasteringReceived = isKnown && mastering.IsMaxMastering;
        return recipe;
    }

    public sealed class MasteringFactory : Factory<MasteringRewardData>;
}
