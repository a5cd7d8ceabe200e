namespace Korvo.Game.EconomicModifiers;

using Korvo.Extensions;

/// <summary>All modifiers (in names, also boosts) that change the same value of the same target.</summary>
public sealed class ComplexBoostData
{
    /// <summary>The modifiers that have a label. Buildings find their boosts by it.</summary>
    readonly Dictionary<string, List<BoostData>> _labelsMap = [];

    // These are lists, in spite of their names.
    public List<BoostData> AdditiveMap { get; } = [];
    public List<BoostData> MultiplicativeMap { get; } = [];

    public void AddModifier(BoostData boost)
    {
        GetModifiers(boost.EconomicMathType).Add(boost);
        if (!string.IsNullOrEmpty(boost.Label))
            _labelsMap.GetOrAdd(boost.Label).Add(boost);
    }

    List<BoostData> GetModifiers(ModifierMathType mathType) =>
        mathType == ModifierMathType.MULTIPLY ? MultiplicativeMap : AdditiveMap;

    /// <summary>
    /// Returns the sum of all modifiers, or only of those with one of these categories. The value 0.5 of a
    /// multiplicative one means 50 % more, so these are added up, too.
    /// </summary>
    public double GetValue(ModifierMathType mathType, List<ModificatorCategory> categories)
    {
        double sum = 0;
        foreach (var boost in GetModifiers(mathType))
            if (categories == null || categories.Contains(boost.Category))
                sum += boost.Value;
        return sum;
    }

    public bool TryGetBoostByLabel(string boostLabel, out List<BoostData> boosts) =>
        _labelsMap.TryGetValue(boostLabel, out boosts);

    public bool TryGetAllBoostsByCategory(ModificatorCategory category, out List<BoostData> boosts)
    {
        boosts =
        [
            .. AdditiveMap.Where(boost => boost.Category == category),
            .. MultiplicativeMap.Where(boost => boost.Category == category),
        ];
        return boosts.Count > 0;
    }

    /// <summary>Finds the first modifier of a category.</summary>
    public bool TryGetBoostByCategory(ModificatorCategory category, out BoostData boost)
    {
        boost =
            AdditiveMap.Find(candidate => candidate.Category == category)
            ?? MultiplicativeMap.Find(candidate => candidate.Category == category);
        return boost != null;
    }
}
