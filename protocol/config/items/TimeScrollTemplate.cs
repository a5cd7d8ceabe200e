namespace Korvo.Game.DTO;

/// <summary>A scroll that puts modifiers on the city for a time.</summary>
public sealed class TimeScrollTemplate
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
    public List<ShortItemDto> ModifierTemplates = [];

    /// <summary>The price. Its first letter is the Cyrillic one (U+0421), here as on the wire.</summary>
    public long Сost;

    public int IngredientSortOrder;
    public int EnergyForReplacement;
}
