namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>Applies the modifiers that a player has now. Those without a template have no effect.</summary>
/// <param name="priceMultipliers">By how many per cent the price of an item is increased, by its id.</param>
public sealed class ActiveModifiers(
    DynamicConfig config,
    List<ModifierDto> modifiers,
    Dictionary<string, int> priceMultipliers
) : IModifiers
{
    readonly (ModifierTemplateClientView Template, double Value)[] _modifiers =
    [
        .. from modifier in modifiers
        join template in config.ModifierTemplates on modifier.TemplateId equals template.Id
        select (template, modifier.MathValue),
        .. from price in priceMultipliers
        select (
            new ModifierTemplateClientView
            {
                TargetType = ModifierTargetType.item_price_multiplier,
                TargetId = price.Key,
                MathType = ModifierMathType.MULTIPLY,
            },
            (double)(price.Value / 100f)
        ),
    ];

    public double GetModifiedValue(
        ModifierTargetType type,
        string targetId,
        int level,
        MathGroup group,
        double sourceValue
    )
    {
        return IModifiers.Apply(sourceValue, GetTotal(ModifierMathType.ADDITIVE), GetTotal(ModifierMathType.MULTIPLY));

        // Added in the same order as on the client, so that both get the same rounding errors.
        double GetTotal(ModifierMathType math) => GetSum(math, targetId ?? "") + GetSum(math, IModifiers.AllTargets);

        double GetSum(ModifierMathType math, string target) =>
            _modifiers.Where(x => Affects(x.Template, target) && x.Template.MathType == math).Sum(x => x.Value);

        bool Affects(ModifierTemplateClientView template, string target) =>
            template.TargetType == type
            && (template.TargetId ?? "") == target
            && template.TargetLevel == level
            && template.MathGroup == group;
    }
}
