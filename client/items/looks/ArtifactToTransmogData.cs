namespace Korvo.Game.Skins;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A piece that is about to go, and the skins that come back from it.</summary>
public sealed class ArtifactToTransmogData(ItemArtifact artifact)
{
    public ItemArtifact Artifact { get; set; } = artifact;
    public List<ItemSkin> ReturnedItems { get; } = artifact.ReturnedItems;
    public bool IsHaveSkins => ReturnedItems.Count > 0;
}
