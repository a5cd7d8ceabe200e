namespace Korvo.Game.DTO;

/// <summary>A spell that the player himself casts in battle.</summary>
public sealed class PlayerSpellDTO
{
    public string Id;
    public string BaseId;
    public string Name;
    public string Icon;
    public string Description;
    public string LogDescription;
    public string VisualId;
    public string LogDescriptionColor;
    public SpellLogType LogDescriptionType;
    public float Cooldown;
    public float Radius;
    public List<CharacteristicModel> Characteristics = [];
}

/// <summary>The number that the battle log tells about a spell.</summary>
public enum SpellLogType
{
    TotalDamageDealt,
    TargetCount,
}
