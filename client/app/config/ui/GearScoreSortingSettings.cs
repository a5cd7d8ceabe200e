namespace Korvo.Settings;

using Korvo.Game.DTO;

/// <summary>What makes one piece of equipment better than another.</summary>
public sealed class GearScoreSortingSettings
{
    public float LevelMultiplier;
    public float RarityMultiplier;
    public float RuneMultiplier;
    public float PvpMultiplier;
    public float EqualGroupIdBoost;
    public List<ArtifactType> GroupBoostTypes = [];
}
