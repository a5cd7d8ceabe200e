namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>
/// The modifiers of a player at one moment, straight from their records. One without a template has no effect.
/// </summary>
/// <param name="priceMultipliers">How many per cent an item costs more than usual, by its id.</param>
public sealed class ActiveModifiers(
    DynamicConfig config,
    List<ModifierDto> modifiers,
    Dictionary<string, int> priceMultipliers
) : IModifiers
{
    readonly (ModifierTemplateClientView Template, double Value)[] _all =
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
        return IModifiers.Apply(sourceValue, Total(ModifierMathType.ADDITIVE), Total(ModifierMathType.MULTIPLY));

        // Summed in the client's order, so that both round alike.
        double Total(ModifierMathType math) => Sum(math, targetId ?? "") + Sum(math, IModifiers.AllTargets);

        double Sum(ModifierMathType math, string target) =>
            _all.Where(x => Changes(x.Template, target) && x.Template.MathType == math).Sum(x => x.Value);

        bool Changes(ModifierTemplateClientView template, string target) =>
            template.TargetType == type
            && (template.TargetId ?? "") == target
            && template.TargetLevel == level
            && template.MathGroup == group;
    }
}
