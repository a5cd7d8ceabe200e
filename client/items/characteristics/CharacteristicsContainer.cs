namespace Korvo.Game.DTO;

using System.Collections;
using System.Globalization;
using System.Reflection;
using Korvo.Game.Controllers;
using Korvo.Protocol;

/// <summary>All characteristics of a hero, worker, item or spell. Containers can be added up and compared.</summary>
public sealed class CharacteristicsContainer
{
    public bool IsNeedShowCompareValuesAsResultValues;
    public bool IsNeedReplaceValueByLabel;

    readonly Formulas _formulas;
    List<string> _idsToHide = [];

    public CharacteristicsContainer() { }

    /// <param name="isNeedShowCompareValuesAsResultValues">
    /// If true, the texts show the values of the other object during a comparison.
    /// </param>
    /// <param name="isNeedReplaceValueByLabel">
    /// Whether to show a word such as "Fast" instead of numbers, if the config allows this.
    /// </param>
    public CharacteristicsContainer(
        DynamicConfig cfg,
        Formulas formulas,
        List<CharacteristicModel> list,
        bool isNeedShowCompareValuesAsResultValues,
        bool isNeedReplaceValueByLabel
    )
    {
        _formulas = formulas;
        IsNeedShowCompareValuesAsResultValues = isNeedShowCompareValuesAsResultValues;
        IsNeedReplaceValueByLabel = isNeedReplaceValueByLabel;
        Set(cfg, list, additive: false);
    }

    /// <summary>Reads the values from the object's public fields whose names are ids of characteristics.</summary>
    [Unused]
    public CharacteristicsContainer(DynamicConfig cfg, Formulas formulas, object sourceObject)
    {
        _formulas = formulas;
        All = MakeUniversal(cfg, sourceObject);
    }

    /// <summary>Functions that convert values for display, by id. Only used without <see cref="Formulas"/>.</summary>
    public Dictionary<string, Func<float, float>> OverrideFunctions { get; } = [];

    // The lists also contain characteristics
    //                                      All   NotHidden   FirstFour   ExcludeDefault, FirstSix
    // that the config hides                yes   no          no          no
    // with the default value               yes   yes         no          no
    // that Add has taken from an item      yes   no          yes         yes
    // that ForceHide names                 yes   yes         yes         no

    /// <summary>All characteristics, by id.</summary>
    public OrderedDictionary<string, CharacteristicItem> All { get; } = [];

    /// <summary>Sorted for display, like the lists below.</summary>
    public List<CharacteristicItem> NotHidden { get; } = [];
    public List<CharacteristicItem> ExcludeDefault => [.. VisibleStats.Where(stat => !IsForceHidden(stat.Config.Id))];
    public int ExcludeDefaultCount => ExcludeDefault.Count;

    /// <summary>Three characteristics, despite the name.</summary>
    [Unused]
    public List<CharacteristicItem> FirstFour => [.. VisibleStats.Take(3)];
    public List<CharacteristicItem> FirstSix => [.. ExcludeDefault.Take(6)];

    IEnumerable<CharacteristicItem> VisibleStats =>
        All.Values.Where(stat => !stat.IsDefaultValue && !stat.Config.IsHidden).Order();

    public CharacteristicItem GetStat(string statId) => All.GetValueOrDefault(statId);

    public void ForceHide(List<string> idsToHide) => _idsToHide = idsToHide;

    /// <summary>Applies the server's list. A characteristic without a config is stored, but never shown.</summary>
    /// <param name="list">The complete list. Characteristics that it lacks are removed.</param>
    /// <param name="additive">If true, adds the values to the existing ones. Otherwise, replaces them.</param>
    public void Set(DynamicConfig cfg, List<CharacteristicModel> list, bool additive)
    {
        foreach (var model in list)
        {
            if (model.Id == null)
                continue;

            if (All.TryGetValue(model.Id, out var stat))
            {
                stat.IsCreatedForCompare = false; // Otherwise, the end of a comparison would remove it.
                float value = additive ? stat.Values.FirstOrDefault() + model.Value : model.Value;
                SetValue(stat.Values, index: 0, value);
                continue;
            }

            var config = cfg.Characteristics.GetValueOrDefault(model.Id) ?? new() { Id = model.Id, IsHidden = true };
            stat = AddStat(model.Id, config, [model.Value]);
            stat.UseCompareValuesForResult = IsNeedShowCompareValuesAsResultValues;
            stat.IsNeedReplaceValueByLabel = IsNeedReplaceValueByLabel;
            AddToNotHidden(stat);
        }

        bool isAnyMissing = All.Count != list.Count;
        if (isAnyMissing)
            DelteElements([.. All.Keys.Where(id => !list.Exists(model => model.Id == id))]);
        CalculateDependentCharacteristics();
    }

    /// <summary>Adds the values of another container, such as those of an item to those of its hero.</summary>
    public void Add(CharacteristicsContainer container)
    {
        foreach (var (id, other) in container.All)
        {
            var stat = GetStat(id) ?? AddStat(id, other.Config, values: []);
            for (int i = 0; i < other.Values.Count; i++)
                SetValue(stat.Values, i, stat.Values.ElementAtOrDefault(i) + other.Values[i]);
        }
        CalculateDependentCharacteristics();
    }

    /// <summary>Starts a comparison. If a container lacks a characteristic, its value there is 0.</summary>
    /// <param name="isNeedShowCompareValuesAsResultValues">
    /// If true, the texts show the values of the other container. Pass the same value as to the constructor: this one
    /// only applies to characteristics that were missing.
    /// </param>
    public void AddCompareContainer(
        CharacteristicsContainer compareContainer,
        bool isNeedShowCompareValuesAsResultValues
    )
    {
        foreach (var (id, other) in compareContainer.All)
        {
            if (!All.TryGetValue(id, out var stat))
            {
                stat = AddStat(id, other.Config, CreateZeros(other));
                stat.IsCreatedForCompare = true;
                stat.UseCompareValuesForResult = isNeedShowCompareValuesAsResultValues;
                // IsNeedReplaceValueByLabel stays false: only heroes and workers are compared, and they show numbers.
                AddToNotHidden(stat);
            }
            stat.CompareValues = other.Values;
        }

        foreach (var (id, stat) in All)
            if (!compareContainer.All.ContainsKey(id))
                stat.CompareValues = CreateZeros(stat);
        CalculateDependentCharacteristics();

        static List<float> CreateZeros(CharacteristicItem like) => [.. new float[like.Values.Count]];
    }

    /// <summary>
    /// Ends the comparison. The other container is then empty, too: callers only create it for one comparison.
    /// </summary>
    public void ClearCompareValues()
    {
        foreach (var stat in All.Values)
        {
            stat.CompareValues?.Clear();
            stat.CompareValues = null;
        }
        DelteElements([.. All.Keys.Where(id => All[id].IsCreatedForCompare)]);
    }

    /// <summary>Creates a characteristic and adds it to <see cref="All"/>.</summary>
    CharacteristicItem AddStat(string id, CharacteristicDto config, List<float> values)
    {
        var stat = new CharacteristicItem { Config = config, Values = values };
        All[id] = stat;
        stat.SetOverrideFunc(GetOverrideFunction(id), IsFormulaInverted(id));
        return stat;
    }

    /// <summary>Inserts the characteristic at its place, unless the config hides it.</summary>
    void AddToNotHidden(CharacteristicItem stat)
    {
        if (stat.Config.IsHidden)
            return;
        int next = NotHidden.FindIndex(other => stat.CompareTo(other) < 0);
        NotHidden.Insert(next < 0 ? NotHidden.Count : next, stat);
    }

    Func<float, float> GetOverrideFunction(string statName) =>
        _formulas != null ? _formulas.GetFormula(statName) : OverrideFunctions.GetValueOrDefault(statName);

    bool IsFormulaInverted(string id) => _formulas?.IsFormulaInverted(id) ?? false;

    bool IsForceHidden(string id) => _idsToHide?.Contains(id) ?? false;

    void DelteElements(List<string> toDelete)
    {
        foreach (string id in toDelete)
            All.Remove(id);
        SynchronizeNotHidden();
    }

    /// <summary>Removes the characteristics from <see cref="NotHidden"/> that <see cref="All"/> lacks.</summary>
    void SynchronizeNotHidden() => NotHidden.RemoveAll(stat => !All.ContainsValue(stat));

    /// <summary>
    /// Updates the characteristics that consist of others. Their DependentCharacteristics are these others.
    /// </summary>
    void CalculateDependentCharacteristics()
    {
        foreach (var stat in All.Values.Where(stat => stat.Config.IsDependent))
        {
            int place = 0;
            foreach (string id in stat.DependentCharacteristics)
            // A copy, because a characteristic can be composed of itself.
            foreach (float value in GetStat(id)?.Values.ToArray() ?? [0])
                SetValue(stat.Values, place++, value);
        }
    }

    /// <summary>Replaces a value. If the list is too short, appends the value.</summary>
    static void SetValue(List<float> values, int index, float value)
    {
        if (index < values.Count)
            values[index] = value;
        else
            values.Add(value);
    }

    [Unused]
    public void Add(DynamicConfig cfg, List<CharacteristicModel> list) => Set(cfg, list, additive: true);

    /// <summary>Creates a characteristic for each public field of the object whose name is the id of one.</summary>
    [Unused]
    static OrderedDictionary<string, CharacteristicItem> MakeUniversal(DynamicConfig cfg, object sourceObject)
    {
        var all = new OrderedDictionary<string, CharacteristicItem>();
        foreach (var field in sourceObject.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            if (!cfg.Characteristics.TryGetValue(field.Name, out var config))
                continue;

            // A field contains either several values or a single one.
            object value = field.GetValue(sourceObject);
            IEnumerable values = value as Array ?? new[] { value };
            all[field.Name] = new()
            {
                Config = config,
                Values = [.. values.Cast<object>().Select(x => Convert.ToSingle(x, CultureInfo.InvariantCulture))],
            };
        }
        return all;
    }
}
