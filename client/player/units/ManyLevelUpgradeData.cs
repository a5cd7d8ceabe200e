namespace Korvo.Game.DTO;

/// <summary>The offer to upgrade a hero by several levels at once.</summary>
public sealed class ManyLevelUpgradeData
{
    public List<ItemBase> Cost = [];

    /// <summary>The level that the hero would reach, as the first entry.</summary>
    public int[] ResultLevel;

    public int Level => ResultLevel[0];
    public long CostSoft => Cost.Count > 0 ? Cost[0].ItemCount : 0;
}
