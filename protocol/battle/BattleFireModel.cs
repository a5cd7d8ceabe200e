namespace Korvo.Remote;

/// <summary>A hit of an attack, a skill or a spell, with the damage or healing for each target.</summary>
public sealed class BattleFireModel
{
    public string uid;
    public string spellId;
    public string spellVisualId;
    public string auraVisualId;
    public string ownerId;
    public string targetId;

    [JsonProperty("castTime")]
    public int castUpdates;
    public BattleAttackTarget[] dmgs;

    /// <summary>The cell on which a spell has landed; null for the attacks and skills of units.</summary>
    public Vector2? pos;

    /// <summary>The radius of a spell, in cells.</summary>
    public float scale;
}

public sealed class BattleAttackTarget
{
    [JsonProperty("t")]
    public string Target;

    [JsonProperty("d")]
    public int Damage;

    [JsonProperty("dm")]
    public int DamageMagic;

    [JsonProperty("h")]
    public int Heal;

    [JsonProperty("cr")]
    public bool IsCrit;

    [JsonProperty("dg")]
    public bool IsDodge;
}
