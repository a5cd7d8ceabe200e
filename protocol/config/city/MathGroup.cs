namespace Korvo.Game.EconomicModifiers;

/// <summary>Modifiers of one group are added up. The groups are applied one after the other.</summary>
public enum MathGroup
{
    general,
    first,
    second,
    third,
}
