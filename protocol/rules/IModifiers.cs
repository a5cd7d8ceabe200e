namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>What modifies a player's economy. Formulas that client and server share are written against this.</summary>
public interface IModifiers
{
    /// <summary>The target of modifiers that hold for every target.</summary>
    const string AllTargets = "all";

    /// <param name="level">Only modifiers for exactly this level count; most are for level 0.</param>
    double GetModifiedValue(ModifierTargetType type, string targetId, int level, MathGroup group, double sourceValue);

    /// <summary>
    /// Adds what is to be added, then multiplies by the sum of all factors; never less than 0, and not rounded.
    /// </summary>
    static double Apply(double sourceValue, double added, double factor) =>
        Math.Max((sourceValue + added) * Math.Max(1 + factor, 0), 0);
}
