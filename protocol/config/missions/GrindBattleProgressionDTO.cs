namespace Korvo.Game.DTO;

/// <summary>A step in the progress of an expedition: a harder level, a lower price or higher rewards.</summary>
public sealed class GrindBattleProgressionDTO
{
    public string TemplateId;
    public int Order;
    public string MissionId;
    public UpgradeBattleType Type;

    /// <summary>The number of wins that complete the step.</summary>
    public long Requirements;
    public string MainIcon;
    public string SmallIcon;
    public string BigIcon;
    public string Description;
    public string UpgradeValue;
    public int Difficulty;
    public string Reward;
}

/// <summary>What a step in the progress of an expedition changes.</summary>
public enum UpgradeBattleType
{
    DifficultyUp,
    BreadCostDown,
    RewardUp,
    GoldRewardUp,
}
