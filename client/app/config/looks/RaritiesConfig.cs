namespace Korvo.Settings.Content;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The light effects on items of each rarity.</summary>
public sealed class RaritiesConfig
{
    public List<RarityConfig> RarityConfigs = [];

    public bool TryGetRarity(
        string itemVisualId,
        ArtifactType artifactType,
        Rarity rarity,
        bool isPvP,
        int level,
        out RaritySetData rarityData
    )
    {
        foreach (var config in RarityConfigs)
            if (
                config.Rarity == rarity
                && config.TryGetRaritySet(itemVisualId, artifactType, isPvP, level, out rarityData)
            )
                return true;
        rarityData = null;
        return false;
    }
}

public sealed class RarityConfig : ConfigEntry
{
    public Rarity Rarity;
    public List<RaritySetData> RaritySetDatas = [];

    /// <summary>
    /// Finds the light effect for an item. An effect for this item has priority over one for its type. The first match
    /// is used, so effects for higher levels must come first in the list.
    /// </summary>
    public bool TryGetRaritySet(
        string artifactId,
        ArtifactType artifactType,
        bool isPvP,
        int level,
        out RaritySetData rarityData
    )
    {
        rarityData =
            RaritySetDatas.Find(x => level >= x.ApplyFromLevel && x.IsCompatibleWithItem(artifactId))
            ?? RaritySetDatas.Find(x => level >= x.ApplyFromLevel && x.IsCompatibleWithItem(artifactType, isPvP));
        return rarityData != null;
    }
}
