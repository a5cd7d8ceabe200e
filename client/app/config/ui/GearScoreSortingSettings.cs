namespace Korvo.Settings;

using Korvo.Game.DTO;

/// <summary>What makes one piece of equipment better than another.</summary>
public sealed class GearScoreSortingSettings
{
    public float LevelMultiplier,
        RarityMultiplier,
        RuneMultiplier,
        PvpMultiplier,
        EqualGroupIdBoost;
    public List<ArtifactType> GroupBoostTypes = [];
}
