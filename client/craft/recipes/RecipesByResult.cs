namespace Korvo.Game.Craft;

using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Logging;

/// <summary>The recipes of a building that the player can use now, by what they produce.</summary>
public sealed class RecipesByResult
{
    /// <summary>The recipes for each item. The last one produces the most.</summary>
    readonly Dictionary<string, List<CraftItem>> _craftItemsByResultId = [];

    /// <summary>The recipes for gear and catalysts, in any rarity.</summary>
    readonly Dictionary<string, CraftItem> _craftItemsByArtifactBaseId = [];

    public void Update(IEnumerable<CraftItem> recipes)
    {
        _craftItemsByResultId.Clear();
        _craftItemsByArtifactBaseId.Clear();
        foreach (var recipe in recipes)
        {
            if (recipe is not { RecipeType: RecipeTypes.ItemRecipe, IsRequirementsComplete: true })
                continue;
            if (recipe.MainItemResult.IsSupportBaseId)
                _craftItemsByArtifactBaseId[recipe.MainItemResult.BaseId] = recipe;
            else
                AddByResult(recipe);
        }
    }

    /// <summary>Returns null if the player cannot craft the item.</summary>
    /// <param name="resultItemId">The id of the item. For gear and catalysts, the base id.</param>
    public CraftItem Find(string resultItemId) =>
        _craftItemsByResultId.TryGetValue(resultItemId, out var sortedByCount)
            ? sortedByCount[^1]
            : _craftItemsByArtifactBaseId.GetValueOrDefault(resultItemId);

    void AddByResult(CraftItem recipe)
    {
        var result = recipe.MainItemResult;
        var sortedByCount = _craftItemsByResultId.GetOrAdd(result.ItemId);
        if (sortedByCount.Exists(other => other.MainItemResult.ItemCount == result.ItemCount))
            EngineConsole.Write($"Same count. Item id: {recipe.ItemId} count: {result.ItemCount}");

        int previous = sortedByCount.FindLastIndex(other => other.MainItemResult.ItemCount <= result.ItemCount);
        sortedByCount.Insert(previous + 1, recipe);
    }
}
