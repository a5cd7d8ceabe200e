namespace Korvo.Settings.Content;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The glow that items of each rarity have on a hero.</summary>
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

/// <summary>The looks of one rarity.</summary>
public sealed class RarityConfig : ConfigEntry
{
    public Rarity Rarity;
    public List<RaritySetData> RaritySetDatas = [];

    /// <summary>A look that names the item wins over one that names its kind.</summary>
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
