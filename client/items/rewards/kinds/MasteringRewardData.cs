namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// A step of mastery. Only the last one, and one that opens a recipe which the player can use, get a screen.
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

    /// <summary>What the mastered recipe makes.</summary>
    public ItemBase MasteredItem;
    public RecipeUpgrade CurrentRecipeUpgrade;

    bool _isMaxLevelMasteringReceived;

    public override bool IsNeedShowSideNotification =>
        !_isMaxLevelMasteringReceived && NewRecipe is not { IsRequirementsComplete: true };

    /// <summary>
    /// It also puts what the step gives into the inventory, so it must not be called twice for one reward.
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
