namespace Korvo.Game.EconomicModifiers;

using Korvo.Extensions;

/// <summary>All modifiers that change the same value of the same target.</summary>
public sealed class ComplexBoostData
{
    readonly Dictionary<string, List<BoostData>> _labelsMap = [];

    public List<BoostData> AdditiveMap { get; } = [];
    public List<BoostData> MultiplicativeMap { get; } = [];

    public void AddModifier(BoostData boost)
    {
        var map = boost.EconomicMathType == ModifierMathType.MULTIPLY ? MultiplicativeMap : AdditiveMap;
        map.Add(boost);
        if (string.IsNullOrEmpty(boost.Label))
            return;
        var labelled = _labelsMap.GetOrAdd(boost.Label);
        labelled.Add(boost);
    }

    /// <summary>Returns the sum of all modifiers, or only of those with one of these categories.</summary>
    public double GetValue(ModifierMathType mathType, List<ModificatorCategory> categories)
    {
        double sum = 0;
        foreach (var boost in mathType == ModifierMathType.MULTIPLY ? MultiplicativeMap : AdditiveMap)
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

    public bool TryGetBoostByCategory(ModificatorCategory category, out BoostData boost)
    {
        boost =
            AdditiveMap.Find(candidate => candidate.Category == category)
            ?? MultiplicativeMap.Find(candidate => candidate.Category == category);
        return boost != null;
    }
}
