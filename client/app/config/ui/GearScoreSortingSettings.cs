namespace Korvo.Settings;

using Korvo.Game.DTO;

/// <summary>The factors that determine which item is better.</summary>
public sealed class GearScoreSortingSettings
{
    public float LevelMultiplier;
    public float RarityMultiplier;
    public float RuneMultiplier;
    public float PvpMultiplier;
    public float EqualGroupIdBoost;
    public List<ArtifactType> GroupBoostTypes = [];
}
