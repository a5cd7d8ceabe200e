namespace Korvo.Game.DTO;

/// <summary>A scroll that gives the player modifiers for a limited time.</summary>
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

    /// <summary>The price. The first letter of the name is Cyrillic (U+0421), also in the JSON.</summary>
    public long Сost;

    public int IngredientSortOrder;
    public int EnergyForReplacement;
}
