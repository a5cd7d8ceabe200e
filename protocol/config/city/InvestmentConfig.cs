namespace Korvo.Game.DTO;

/// <summary>A permanent bonus that players of a clan buy with coins, level by level.</summary>
public sealed class InvestmentConfig
{
    public string TemplateId;
    public int SortOrder;
    public List<InvestmentLevelConfig> Levels = [];
}

/// <summary>One level of an investment, paid in stages or at once.</summary>
public sealed class InvestmentLevelConfig
{
    public int Level;
    public string Modifier;
    public double BonusValue;
    public List<long> StagesCost = [];
    public long LevelCost;
    public string Icon;
    public string Description;
    public string DisplayFormat;
}
