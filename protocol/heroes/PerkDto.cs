namespace Korvo.Game.DTO;

/// <summary>A skill that a hero has, or gets from an item, a rune or an enchantment.</summary>
public sealed class PerkDto
{
    public string Id;
    public string Name;
    public string Icon;
    public string IconBattleCard;
    public string Description;
    public bool Passive;
    public float Energy;
    public float Cooldown;
    public float CooldownMulti;

    /// <summary>The id of the item that the hero has the perk from; null for his own perks.</summary>
    public string FromArtifactId;
    public string FromRuneId;
    public string FromEnchantId;

    [JsonIgnore]
    public bool IsRunePerk => !string.IsNullOrEmpty(FromRuneId);

    [JsonIgnore]
    public bool IsEnchantPerk => !string.IsNullOrEmpty(FromEnchantId);

    [JsonIgnore]
    public bool IsArtifactPerk => !IsRunePerk && !IsEnchantPerk;
}
