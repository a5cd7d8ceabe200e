namespace Korvo.Battle;

/// <summary>The state of one hero, monster, tower or projectile in a step of a battle.</summary>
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

    [JsonProperty("sp")]
    public float Speed;

    [JsonProperty("dsp")]
    public float DefaultSpeed;

    [JsonProperty("lvl")]
    public int Level;

    [JsonProperty("tui")]
    public string TargetUnitId;

    [JsonProperty("tg")]
    public Vector2? TargetPosition;

    [JsonProperty("pn")]
    public Vector2? NextPosition;

    [JsonProperty("pt")]
    public Vector2[] PositionPath;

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

    /// <summary>The second letter of its key is Cyrillic.</summary>
    [JsonProperty("sс")]
    public float Scale = 1;

    [JsonProperty("row")]
    public string RowData;

    [JsonProperty("cls")]
    public string Class;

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

    /// <summary>Heroes are built from what they wear, everything else from its own model.</summary>
    [JsonIgnore]
    public bool IsMonster => VisualItemsData is not { Count: > 0 };
}
