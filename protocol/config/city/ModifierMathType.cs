namespace Korvo.Game.EconomicModifiers;

/// <summary>ADDITIVE adds to a value. MULTIPLY raises it by a fraction: 0.1 means 10 % more.</summary>
public enum ModifierMathType
{
    ADDITIVE,
    MULTIPLY,
}
