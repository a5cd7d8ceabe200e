namespace Korvo.Game.DTO;

/// <summary>Single values of the economy that are in no table.</summary>
public sealed class GeneralParams
{
    /// <summary>The factor on a catalyst's effect for each level that the catalyst is below the result.</summary>
    public float LevelDifferenceMergeFactor;

    /// <summary>The factor on a catalyst's effect for each level that the catalyst is above the result.</summary>
    public float LevelDifferenceCatalystFactor;

    /// <summary>The rewards for rating the game, by the number of the question.</summary>
    public Dictionary<string, List<ShortItemDto>> RateUsRewards = [];
    public float EffectiveLevelThreshold;

    /// <summary>The price for collecting a craft although the storage is full.</summary>
    public ShortItemDto CraftUnlimitedCollectPrice;
}
