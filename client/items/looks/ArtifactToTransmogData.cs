namespace Korvo.Game.Skins;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A piece that a transmog would use up, and the skins that the player would get back from it.</summary>
public sealed class ArtifactToTransmogData(ItemArtifact artifact)
{
    public ItemArtifact Artifact { get; set; } = artifact;
    public List<ItemSkin> ReturnedItems { get; } = artifact.ReturnedItems;
    public bool IsHaveSkins => ReturnedItems.Count > 0;
}
