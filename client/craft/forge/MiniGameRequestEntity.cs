namespace Korvo.MiniGame;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>
/// An offer to craft a recipe by hand. A run uses the same offer until its end, even if the server sends new offers.
/// </summary>
public sealed class MiniGameRequestEntity(MinigameModel serverData, ItemFactory itemFactory)
{
    public string Uuid => serverData.Uuid;
    public string RecipeTemplateId => serverData.TemplateId;

    [Unused]
    public ItemBase LowestQualityItem { get; } = serverData.BaseQuality is { } item ? itemFactory.GetItem(item) : null;

    /// <summary>The possible results, one for each rarity, from the best to the worst.</summary>
    public List<ItemBase> PossibleResult { get; } = [.. ItemBase.CreateItems(itemFactory, serverData.Items).Order()];

    public sealed class Factory : Factory<MinigameModel, MiniGameRequestEntity>;
}
