namespace Korvo.Battle;

/// <summary>An effect that lasts on a battle unit; two are equal when they have the same id.</summary>
public class BattleEntityAura : IEquatable<BattleEntityAura>
{
    [JsonProperty("id")]
    public string Id;

    [JsonProperty("vi")]
    public string VisualId;

    [JsonProperty("tg")]
    public string Tag;

    [JsonProperty("lt")]
    public float LastTime;

    public bool Equals(BattleEntityAura other) =>
        ReferenceEquals(this, other)
        || other?.GetType() == typeof(BattleEntityAura) && GetType() == other.GetType() && Id == other.Id;

    public override bool Equals(object other) => Equals(other as BattleEntityAura);

    public override int GetHashCode() => Id?.GetHashCode() ?? 0;
}
