namespace Korvo.Game.DTO;

/// <summary>An enchantment that can be put on items of some kinds, with the range of its characteristics.</summary>
public sealed class EnchantmentTemplate
{
    public string Id;
    public string Type;
    public int Level;
    public string VisualId;
    public Rarity Rarity;
    public string Perk;
    public List<ShortItemDto> InstallCost = [];
    public long SellPrice;
    public FactionType Faction;
    public string MainCategory;
    public string SubCategory;
    public int EnergyForReplacement;
    public List<CharacteristicEnchantment> Characteristics = [];
    public List<ArtifactType> ItemTypes = [];
}

/// <summary>The range of the random value that an enchantment has for one characteristic.</summary>
public sealed class CharacteristicEnchantment
{
    public string Id;
    public string EnchantmentId;
    public string CharacteristicType;
    public int MinValue;
    public int MaxValue;
    public int Scale;
}
