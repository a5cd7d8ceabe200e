namespace Korvo.MiniGame;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>
/// The offer to make one recipe by hand. A run keeps its own, also when the server has sent others meanwhile.
/// </summary>
public sealed class MiniGameRequestEntity(MinigameModel serverData, ItemFactory itemFactory)
{
    public string Uuid => serverData.Uuid;
    public string RecipeTemplateId => serverData.TemplateId;

    [Unused]
    public ItemBase LowestQualityItem { get; } =
        serverData.BaseQuality is { } item ? itemFactory.GetItem(item, null) : null;

    /// <summary>One item for each rarity, the best first.</summary>
    public List<ItemBase> PossibleResult { get; } = [.. ItemBase.CreateItems(itemFactory, serverData.Items).Order()];

    public sealed class Factory : Factory<MinigameModel, MiniGameRequestEntity>;
}
