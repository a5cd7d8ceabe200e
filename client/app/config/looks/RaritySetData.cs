/*
 * Describes one rim light effect and tests whether it covers an item, by id or by type.
 * RarityConfig checks the level separately and prefers a match by id.
 */
namespace Korvo.Settings.Content;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A light effect for a rarity, and the items that have it.</summary>
public sealed class RaritySetData : ConfigEntry
{
    public List<string> CompatibleItems = [];
    public bool IsPvpCompatibleItems;
    public List<ArtifactType> CompatibleTypes = [];
    /// <summary>
    /// Inclusive: with 10, the effect applies at level 10 but not at 9.
    /// </summary>
    public int ApplyFromLevel;
    public ContentReference RarityTexture;
    public float RimSize;
    public float RimBlend;
    public float RimScale;
    public float RimPower;
    public Color RareColorA;
    public Color RareColorB;
    public Vector2 TextureOffset;
    public Vector2 TextureTiling;

    /// <summary>
    /// Filled at the first search by id, so CompatibleItems must be complete by then.
    /// </summary>
    HashSet<string> _compatibleItemsMap;

    public bool IsCompatibleWithItem(string artifactVisualId) =>
        (_compatibleItemsMap ??= CompatibleItems.ToSet("rarity set")).Contains(artifactVisualId);

    /// <summary>
    /// The type must be listed and the PvP flags must be equal.
    /// </summary>
    public bool IsCompatibleWithItem(ArtifactType artifactType, bool isPvP) =>
        isPvP == IsPvpCompatibleItems && CompatibleTypes.Contains(artifactType);

    /// <summary>
    /// Falls back to a default name if no texture is set.
    /// </summary>
    public string GetRarityTextureGUID() =>
        string.IsNullOrEmpty(RarityTexture?.AssetId) ? "fx_rarity" : RarityTexture.AssetId;
}
