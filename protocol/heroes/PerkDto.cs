namespace Korvo.Game.DTO;

/// <summary>A skill that a hero has, or gets from an item, a rune or an enchantment.</summary>
public sealed class PerkDto
{
    public string Id,
        Name,
        Icon,
        IconBattleCard,
        Description;
    public bool Passive;
    public float Energy,
        Cooldown,
        CooldownMulti;
    public string FromArtifactId,
        FromRuneId,
        FromEnchantId;

    [JsonIgnore]
    public bool IsRunePerk => !string.IsNullOrEmpty(FromRuneId);

    [JsonIgnore]
    public bool IsEnchantPerk => !string.IsNullOrEmpty(FromEnchantId);

    [JsonIgnore]
    public bool IsArtifactPerk => !IsRunePerk && !IsEnchantPerk;
}
