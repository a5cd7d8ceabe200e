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
        if (mastered?.Result is [var result, ..]) // A recipe has only one result.
            MasteredItem = _itemFactory.GetItem(result);

        var step = mastered?.UpgradeData;
        if (step != null)
            CurrentRecipeUpgrade = upgradeFactory.CreateRecipeUpgrade(step);
        if (step?.Type == RecipeUpgradeType.NewRecipe)
        {
            if (config.CraftRecipesMap.TryGetValue(step.NewRecipeId ?? "", out var newRecipe))
                NewRecipe = CreateRecipe(newRecipe, playerHouses);
            else
                LogError($" Can't find new recipe id: {step.NewRecipeId} when creating mastering reward data");
        }

        // The server sends these changes of the inventory only with this reward.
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
