namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// Chooses the template variant for an object in a list. The rules for each class check members of the object, such as
/// its rarity, its state or a flag.
/// </summary>
public sealed class PrefabCollectionController : IInitializable, IDisposable
{
    List<TypeEntry> _registeredTypes = [];
    readonly Dictionary<Type, TypeEntry> _typeCache = [];

    /// <summary>The rules arrive later, when they have been loaded during the start of the game.</summary>
    public PrefabCollectionController(SpecialReactiveProperty<List<TypeEntry>> typesDatabase) =>
        typesDatabase.Subscribe(SetRules);

    // The rules arrive by themselves, and the service lives as long as the game.
    public void Initialize() { }

    public void Dispose() { }

    void SetRules(List<TypeEntry> rules)
    {
        if (rules == null)
            return;

        _registeredTypes = rules;
        _typeCache.Clear();
        foreach (var entry in _registeredTypes)
        {
            if (ModelTypes.Find(entry.TypeName) is not { } type)
                continue;
            _typeCache[type] = entry;
            for (int i = 0; i < entry.VariantList.Count; i++)
            {
                entry.VariantList[i].Index = i + 1;
                foreach (var condition in entry.VariantList[i].CompareData)
                    condition.ResolveMembers(type);
            }
        }
    }

    [Unused]
    public string GetClassName(object dataObject) => GetClassName(dataObject, prefabDatas: null);

    /// <summary>
    /// Returns the name of the first variant that matches the object, or the name of its class if that has no rules. If a
    /// table is given, it must also have a template for the variant.
    /// </summary>
    public string GetClassName(object dataObject, PrefabsCollection.PrefabMeta[] prefabDatas)
    {
        if (!_typeCache.TryGetValue(dataObject.GetType(), out var entry))
            return dataObject.GetType().Name;
        foreach (var variant in entry.VariantList)
        {
            bool isAvailable = prefabDatas == null || HasTemplate(prefabDatas, variant.Name);
            if (isAvailable && variant.Matches(dataObject))
                return variant.Name;
        }
        return entry.DefaultName;
    }

    // Loops instead of lambdas, here and below. Scrolling lists call these methods for every element, and a lambda
    // would allocate memory each time, even for the many classes without rules.
    static bool HasTemplate(PrefabsCollection.PrefabMeta[] table, string name)
    {
        foreach (var line in table)
            if (line.DataType == name)
                return true;
        return false;
    }

    /// <summary>Returns 0 if no variant matches.</summary>
    public int GetVariantIndex(object dataObject)
    {
        if (!_typeCache.TryGetValue(dataObject.GetType(), out var entry))
            return 0;
        foreach (var variant in entry.VariantList)
            if (variant.Matches(dataObject))
                return variant.Index;
        return 0;
    }

    [Unused]
    public List<string> GetAllNames(Type type) =>
        _typeCache.TryGetValue(type, out var entry)
            ? [entry.DefaultName, .. entry.VariantList.Select(v => v.Name)]
            : [type.Name];
}
