namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>
/// Selects a recipe from a reward. The reward contains only some of the recipe's data, so this also selects the full
/// recipe, for the recipe card.
/// </summary>
public sealed class ShortCraftItemCacheDataView : CacheItemDataView
{
    ItemFactory _itemFactory;

    [Inject]
    void Construct(ItemFactory itemFactory) => _itemFactory = itemFactory;

    protected override void UpdateCache(string cacheName, object newObjectData)
    {
        base.UpdateCache(cacheName, newObjectData);
        if (newObjectData is not ShortCraftItem recipe)
            return;

        var fullRecipe = _itemFactory.GetItem(recipe.RecipeConfig, efficiency: 0, progress: 0);
        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, fullRecipe);
    }
}
