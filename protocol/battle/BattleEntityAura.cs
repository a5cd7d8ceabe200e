namespace Korvo.Battle;

/// <summary>A lasting effect on a battle unit. Two auras are equal if they have the same id.</summary>
public class BattleEntityAura : IEquatable<BattleEntityAura>
{
    [JsonProperty("id")]
    public string Id;

    [JsonProperty("vi")]
    public string VisualId;

    [JsonProperty("tg")]
    public string Tag;

    /// <summary>The fraction of its duration that is left, from 1 to 0. Always 1 for an aura without an end.</summary>
    [JsonProperty("lt")]
    public float LastTime;

    public bool Equals(BattleEntityAura other) =>
        ReferenceEquals(this, other)
        || other?.GetType() == typeof(BattleEntityAura) && GetType() == other.GetType() && Id == other.Id;

    public override bool Equals(object other) => Equals(other as BattleEntityAura);

    public override int GetHashCode() => Id?.GetHashCode() ?? 0;
}
