namespace Korvo.Game.DTO;

/// <summary>What was applied to an item: changes of its look, a rune and an enchantment.</summary>
public sealed class CustomizationData
{
    public List<SkinDto> Skins = [];
    public List<DyeDto> Dyes = [];
    public string TransmogTemplate;
    public string PatternId;
    public ShortItemDto Rune;
    public EnchantReferenceClientView Enchantment;
}

public sealed class SkinDto
{
    public string SkinTemplate;
    public string SkinUid;
}

public sealed class DyeDto
{
    public string DyeTemplate;
    public int LayerIndex;
}

/// <summary>An enchantment with the values that were rolled for this item.</summary>
public sealed class EnchantReferenceClientView : ShortItemDto
{
    public List<CharacteristicClientView> Characteristics;
}

public sealed class CharacteristicClientView
{
    public string Id;
    public float Value;
}
