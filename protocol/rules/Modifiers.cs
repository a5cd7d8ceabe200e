namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

public static class Modifiers
{
    /// <summary>A value with the modifiers that are for no level in particular, as nearly all are.</summary>
    public static double Modify(
        this IModifiers modifiers,
        ModifierTargetType type,
        string targetId,
        double value,
        MathGroup group = MathGroup.general
    ) => modifiers.GetModifiedValue(type, targetId, 0, group, value);
}
