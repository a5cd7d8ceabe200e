namespace Korvo.Game.DTO;

/// <summary>Single values of the economy that are in no table.</summary>
public sealed class GeneralParams
{
    /// <summary>The factor for each level that a catalyst is below the result of a merge.</summary>
    public float LevelDifferenceMergeFactor;

    /// <summary>The factor for each level that a catalyst is above the result of a merge.</summary>
    public float LevelDifferenceCatalystFactor;

    /// <summary>By the number of the question.</summary>
    public Dictionary<string, List<ShortItemDto>> RateUsRewards = [];
    public float EffectiveLevelThreshold;

    /// <summary>The price for collecting a craft although the storage is full.</summary>
    public ShortItemDto CraftUnlimitedCollectPrice;
}
