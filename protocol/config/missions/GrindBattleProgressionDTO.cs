namespace Korvo.Game.DTO;

/// <summary>One step of a repeatable battle: wins open it, and it makes the battle harder, cheaper or richer.</summary>
public sealed class GrindBattleProgressionDTO
{
    public string TemplateId;
    public int Order;
    public string MissionId;
    public UpgradeBattleType Type;
    public long Requirements;
    public string MainIcon;
    public string SmallIcon;
    public string BigIcon;
    public string Description;
    public string UpgradeValue;
    public int Difficulty;
    public string Reward;
}

/// <summary>What a step of a repeatable battle changes.</summary>
public enum UpgradeBattleType
{
    DifficultyUp,
    BreadCostDown,
    RewardUp,
    GoldRewardUp,
}
