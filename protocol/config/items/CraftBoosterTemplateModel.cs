namespace Korvo.Game.DTO;

/// <summary>A time stone, which adds progress to a running craft.</summary>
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
