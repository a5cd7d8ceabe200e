namespace Korvo.Game.DTO;

/// <summary>A catalyst, which raises the chance of a merge.</summary>
public sealed class CatalystTemplateClientView
{
    public string Id;
    public string BaseId;
    public int Level;
    public Rarity Rarity;
    public string Name;
    public string Description;
    public string Icon;
    public string IconSmall;
    public string IconBaseSmall;

    /// <summary>In percent, for a result of the same level.</summary>
    public float BaseEffectiveChance;
    public long SellCost;
    public string MainCategory;
    public string SubCategory;
    public int EnergyForReplacement;
    public int AidCost;
}
