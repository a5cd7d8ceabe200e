namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// A recipe that the tutorial or the ladder introduces. The container has the id of the recipe or of its template.
/// </summary>
public sealed class NewRecipeSoftTutorRewardData(
    ItemFactory itemFactory,
    PlayerHouses playerHouses,
    DynamicConfig config
) : RewardData(itemFactory)
{
    public CraftItem NewRecipe;

    public override void SetRewardContainer(BaseRewardContainer container)
    {
        if (container is not NewRecipeSoftTutorRewardContainer { NewRecipeId: var id })
            return;

        // The ladder gives the id of the recipe's template instead.
        var recipe =
            config.CraftRecipesMap.GetValueOrDefault(id ?? "")
            ?? config.CraftRecipes.Find(known => known.TemplateId == id);
        if (recipe != null)
            NewRecipe = CreateRecipe(recipe, playerHouses);
        else
            LogError($" Can't find new recipe id: {id} when creating NewRecipeSoftTutorRewardData");
    }

    public sealed class NewRecipeSoftTutorFactory : Factory<NewRecipeSoftTutorRewardData>;
}
