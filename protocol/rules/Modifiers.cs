namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

public static class Modifiers
{
    /// <summary>Applies the modifiers for level 0 to a value. Nearly all modifiers are for this level.</summary>
    public static double Modify(
        this IModifiers modifiers,
        ModifierTargetType type,
        string targetId,
        double value,
        MathGroup group = MathGroup.general
    ) => modifiers.GetModifiedValue(type, targetId, 0, group, value);
}
