namespace Korvo.Game.EconomicModifiers;

/// <summary>Whether a modifier adds or multiplies.</summary>
public enum ModifierMathType
{
    ADDITIVE,
    MULTIPLY,
}
