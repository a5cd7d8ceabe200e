namespace Korvo.Game.DTO;

/// <summary>A spell that the player can cast in a battle.</summary>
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

    /// <summary>In seconds.</summary>
    public float Cooldown;

    /// <summary>In cells.</summary>
    public float Radius;
    public List<CharacteristicModel> Characteristics = [];
}

/// <summary>The value that the battle log shows for a spell.</summary>
public enum SpellLogType
{
    TotalDamageDealt,
    TargetCount,
}
