namespace Korvo.Core.Signals;

/// <summary>The player has looked at what he forged, and takes it.</summary>
/// <param name="resultRarity">A rarity.</param>
/// <param name="itemTemplateId">The recipe.</param>
/// <param name="itemUIDs">The pieces that it uses up.</param>
public sealed class MiniGameCompleteEvent(int resultRarity, string itemTemplateId, List<string> itemUIDs) : IGameSignal
{
    public readonly int ResultRarity = resultRarity;
    public readonly string ItemTemplateId = itemTemplateId;
    public readonly List<string> ItemUIDs = itemUIDs;
}
