namespace Korvo.Game.DTO;

/// <summary>What has been applied to an item: its looks, its rune and its enchantment.</summary>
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

/// <summary>An enchantment with the values that it has on this very item.</summary>
public sealed class EnchantReferenceClientView : ShortItemDto
{
    public List<CharacteristicClientView> Characteristics;
}

public sealed class CharacteristicClientView
{
    public string Id;
    public float Value;
}
