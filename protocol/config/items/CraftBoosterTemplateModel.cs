namespace Korvo.Game.DTO;

/// <summary>A booster, which moves a running craft forward at once.</summary>
public sealed class CraftBoosterTemplateModel
{
    public string Id;
    public string Name;
    public string Description;
    public string Icon;
    public string IconSmall;
    public int Level;
    public Rarity Rarity;
    public string MainCategory;
    public string SubCategory;
    public float ProgressIncrement;
    public long SellCost;
    public int IngredientSortOrder;
    public int EnergyForReplacement;
}
