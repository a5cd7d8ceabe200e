namespace Korvo.Game.DTO;

/// <summary>The single numbers of the economy that belong to no table.</summary>
public sealed class GeneralParams
{
    public float LevelDifferenceMergeFactor;
    public float LevelDifferenceCatalystFactor;
    public Dictionary<string, List<ShortItemDto>> RateUsRewards = [];
    public float EffectiveLevelThreshold;
    public ShortItemDto CraftUnlimitedCollectPrice;
}
