namespace Korvo.Remote;

/// <summary>The result and the rewards of a battle.</summary>
public sealed class BattleResultModel : RemoteModel
{
    public string BattleId;
    public BattleType BattleType;
    public string MissionId;

    /// <summary>"Win" or "Lose".</summary>
    public string Status;
    public List<InventoryItemDto> Reward;
    public ShortItemDto Lootbox;
    public bool IsDoubleRewards;
    public List<UnitExpRewardModel> UnitExps;
    public List<UnitHealModel> UnitHeal;
    public bool IsAutoBattle;
}

/// <summary>The experience that a hero gained in a battle.</summary>
public sealed class UnitExpRewardModel
{
    public string UnitId;
    public long TotalGainedExp;
    public long CurrentExpBefore;
    public long CurrentExpAfter;
    public int CurrentLevelBefore;
    public int CurrentLevelAfter;

    /// <summary>The experience that completes each level, from the hero's old level to the new one.</summary>
    public List<long> ExpCap;

    [JsonIgnore]
    public bool IsLevelUp => CurrentLevelBefore < CurrentLevelAfter;
}

public sealed class UnitHealModel
{
    public string UnitId;
    public int HealthBefore;
    public int HealthAfter;
}
