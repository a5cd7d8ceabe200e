/*
 * Holds what an item looks and sounds like, and chooses the variant that fits the hero or the
 * item's rarity. The icon methods form a chain: the string version calls the one for an item,
 * which calls the search by rarity.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The texts, icons, sounds and models of an item.</summary>
public sealed class ArtifactConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public string Description;
    public ContentReference Icon;
    public ContentReference ModelTemplate;
    public PartData PartData;
    public PartData WomanPartData;
    public string DefaultDye;

    [Unused]
    public bool IgnoreMaleColorsWhenCopy;
    public List<RarityArtifactConfig> RaritySettings = [];
    public EventReference StartCollectSoundEvent;
    public EventReference EndCollectSoundEvent;

    /// <summary>
    /// Parts for women count only if they name a model. Without a ModelName, a woman gets PartData
    /// too.
    /// </summary>
    public PartData GetPartData(bool isWoman) =>
        isWoman && !string.IsNullOrEmpty(WomanPartData?.ModelName) ? WomanPartData : PartData;

    /// <summary>
    /// Null if RaritySettings has no entry for this rarity.
    /// </summary>
    public ContentReference GetSmallIcon(Rarity rarity) => RaritySettings.Find(x => x.Rarity == rarity)?.IconSmall;

    public ContentReference GetSmallIcon(ItemArtifactDTO item) => item == null ? null : GetSmallIcon(item.Rarity);

    /// <summary>
    /// A null item or a missing icon becomes an empty string, not null.
    /// </summary>
    public string GetSmallIconString(ItemArtifactDTO item) => GetSmallIcon(item)?.ToString() ?? "";
}

public sealed class RarityArtifactConfig : ConfigEntry
{
    public Rarity Rarity;
    public ContentReference IconSmall;
}
