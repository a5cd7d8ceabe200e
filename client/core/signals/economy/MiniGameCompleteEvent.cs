namespace Korvo.Core.Signals;

/// <summary>The player has closed the result of the forge's mini game, and collects the item.</summary>
/// <param name="resultRarity">The rarity of the item.</param>
/// <param name="itemTemplateId">The id of the recipe.</param>
/// <param name="itemUIDs">The ids of the items that the recipe consumes.</param>
public sealed class MiniGameCompleteEvent(int resultRarity, string itemTemplateId, List<string> itemUIDs) : IGameSignal
{
    public readonly int ResultRarity = resultRarity;
    public readonly string ItemTemplateId = itemTemplateId;
    public readonly List<string> ItemUIDs = itemUIDs;
}
