namespace Korvo.Game.DTO;

using Korvo.Engine;

/// <summary>The effect of an enchantment on one type of gear.</summary>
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

/// <summary>
/// The effect on two types of gear. They are combined so that the long text of the perk is shown only once.
/// </summary>
public sealed class EnchantmentEffectMerged : EnchantmentEffect
{
    public string ItemTypeLocalization2;
    public ContentReference ItemTypeIcon2;
}
