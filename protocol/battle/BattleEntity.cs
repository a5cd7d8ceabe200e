namespace Korvo.Battle;

/// <summary>The state of one hero, monster, tower or projectile in a snapshot of a battle.</summary>
public sealed class BattleEntity
{
    [JsonProperty("i")]
    public string Id;

    /// <summary>In cells.</summary>
    [JsonProperty("p")]
    public Vector2 Position;

    [JsonProperty("vd")]
    public string VisualId;

    [JsonProperty("vid")]
    public List<BattleVisualDto> VisualItemsData;

    /// <summary>"battle_unit", "battle_tower" or "projectile".</summary>
    [JsonProperty("t")]
    public string Type;

    [JsonProperty("ti")]
    public int TeamId;

    [JsonProperty("te")]
    public BattleTeamEnum TeamSide;

    [JsonProperty("hp")]
    public int Health;

    [JsonProperty("hpm")]
    public int HealthMax;

    /// <summary>In cells per second. Effects can change it, unlike <see cref="DefaultSpeed"/>.</summary>
    [JsonProperty("sp")]
    public float Speed;

    [JsonProperty("dsp")]
    public float DefaultSpeed;

    [JsonProperty("lvl")]
    public int Level;

    [JsonProperty("tui")]
    public string TargetUnitId;

    /// <summary>The cell to which the unit was last pushed or pulled; null if it never was.</summary>
    [JsonProperty("tg")]
    public Vector2? TargetPosition;

    /// <summary>The cell to which the unit is walking. Sent only in debug battles.</summary>
    [JsonProperty("pn")]
    public Vector2? NextPosition;

    [JsonProperty("pt")]
    public Vector2[] PositionPath;

    /// <summary>The path to the unit's target. Sent only in debug battles.</summary>
    [JsonProperty("ppd")]
    public Vector2[] FullPathDebug;

    [JsonProperty("s")]
    public UnitState State;

    [JsonProperty("en")]
    public float Energy;

    [JsonProperty("enm")]
    public float EnergyMax;

    [JsonProperty("au")]
    public BattleEntityAura[] Auras;

    /// <summary>The size of the model; 1 is normal. The second letter of the JSON key is Cyrillic.</summary>
    [JsonProperty("sс")]
    public float Scale = 1;

    /// <summary>A text for developers about the unit's state. Sent only in debug battles.</summary>
    [JsonProperty("row")]
    public string RowData;

    [JsonProperty("cls")]
    public string Class;

    /// <summary>How ready the skill is, from 0 to 1.</summary>
    [JsonProperty("ac")]
    public float AbilityCooldown;

    [JsonProperty("rr")]
    public Rarity Rarity;

    [JsonProperty("pwr")]
    public int Power;

    [JsonProperty("bs")]
    public bool IsBoss;

    [JsonProperty("nm")]
    public string Name;

    [JsonProperty("tm")]
    public float Time;

    [JsonProperty("sz")]
    public int Size;
    public string CastId;

    [JsonProperty("ai")]
    public string AbilityId;

    /// <summary>True for all but heroes. Only heroes have visual items, as their models are built from gear.</summary>
    [JsonIgnore]
    public bool IsMonster => VisualItemsData is not { Count: > 0 };
}
