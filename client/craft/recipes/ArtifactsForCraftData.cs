namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>The gear that a recipe requires, and the player's pieces that would be used up for it.</summary>
public sealed class ArtifactsForCraftData
{
    public ItemArtifact PriceItem;
    public List<ItemArtifact> UsedArtifactsForCraft;
}
