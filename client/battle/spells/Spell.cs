namespace Korvo.Battle;

using Korvo.Core;

/// <summary>A spell and its cooldown in a battle. The player's cards are in <see cref="Model.DeckModel"/>.</summary>
[Unused]
public sealed class Spell
{
    public string Id;
    public string Icon;
    public float Cooldown;
    public float MaxCooldown;
    public float Radius;

    /// <summary>The cooldown as a fraction of its maximum, from 0 to 1.</summary>
    public SpecialReactiveProperty<float> CooldownPercent { get; } = new();
}
