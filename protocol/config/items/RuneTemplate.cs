namespace Korvo.Game.DTO;

/// <summary>A rune. Its effect depends on the role of the item that contains it.</summary>
public sealed class RuneTemplate
{
    public string Id;
    public string VisualId;
    public int Level;
    public Rarity Rarity;
    public FactionType Faction;
    public string MainCategory;
    public string SubCategory;
    public bool IsVisible;
    public List<ShortItemDto> Cost = [];
    public List<RuneEffectConfig> Effects = [];
    public long SellCost;
    public int EnergyForReplacement;
    public int AidCost;
}

/// <summary>The effect of a rune in items for one role.</summary>
public sealed class RuneEffectConfig
{
    public string EffectId;
    public string RuneTemplateId;
    public string Name;
    public string Description;
    public string Icon;
    public string UnitRole;
    public List<string> Perks = [];
    public List<ShortItemDto> Requirements = [];
    public int SortOrder;
}
