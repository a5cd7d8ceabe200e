namespace Korvo.Game.DTO;

using Korvo.Engine;

/// <summary>What an enchantment gives to one kind of equipment.</summary>
public class EnchantmentEffect
{
    public string ItemTypeLocalization;
    public ContentReference ItemTypeIcon;
    public bool IsHavePerk;
    public string PerkIcon;
    public string PerkName;
    public string PerkDescription;
    public List<CharacteristicItem> Characteristics;
}

/// <summary>The same for two kinds, so that a long perk is told once.</summary>
public sealed class EnchantmentEffectMerged : EnchantmentEffect
{
    public string ItemTypeLocalization2;
    public ContentReference ItemTypeIcon2;
}
