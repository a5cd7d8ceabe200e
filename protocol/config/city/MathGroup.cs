namespace Korvo.Game.EconomicModifiers;

/// <summary>Modifiers of one group count together; the groups are applied one after the other.</summary>
public enum MathGroup
{
    general,
    first,
    second,
    third,
}
