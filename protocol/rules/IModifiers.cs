namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>The modifiers of a player's economy, for the formulas that client and server share.</summary>
public interface IModifiers
{
    /// <summary>The target id of modifiers that apply to all targets.</summary>
    const string AllTargets = "all";

    /// <param name="level">Only modifiers for exactly this level are applied. Most are for level 0.</param>
    double GetModifiedValue(ModifierTargetType type, string targetId, int level, MathGroup group, double sourceValue);

    /// <summary>
    /// Adds the sum of the additive modifiers, then multiplies by 1 plus the sum of the factors. The result is not
    /// rounded, and never below 0.
    /// </summary>
    static double Apply(double sourceValue, double added, double factor) =>
        Math.Max((sourceValue + added) * Math.Max(1 + factor, 0), 0);
}
