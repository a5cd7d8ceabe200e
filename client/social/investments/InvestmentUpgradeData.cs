namespace Korvo.Social;

/// <summary>The offer to finish several levels of an investment at once.</summary>
public sealed class InvestmentUpgradeData
{
    public bool IsCanUpgradeManyTimes;
    public int NewLevel;
    public long TotalCost;
}
