namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>Gear that a recipe asks for, and the player's pieces that would go for it.</summary>
public sealed class ArtifactsForCraftData
{
    public ItemArtifact PriceItem;
    public List<ItemArtifact> UsedArtifactsForCraft;
}
