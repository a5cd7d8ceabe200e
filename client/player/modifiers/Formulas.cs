namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// Applies the player's modifiers (research, boosts, premium, events) to the numbers that the client shows. Because of
/// this, times, speeds, limits and prices are the same as on the server, which sends the values of the modifiers.
/// </summary>
/// <remarks>
/// "Boost" and "bonus" in names mean the same as "modifier". To compute a value, use <see cref="Modifiers.Modify"/>. If
/// you need a level or a category, use <c>GetModifiedValue</c>.
/// </remarks>
public sealed class Formulas : IModifiers, IInitializable, IDisposable
{
    const string ALL_TARGETS = IModifiers.AllTargets;
    const string MOVE_SPEED = "move_speed";

    static readonly List<ModifierGroup> NoGroups = [];

    readonly OrderedDictionary<ModifierTargetType, OrderedDictionary<string, List<ModifierGroup>>> _modifiersMap = [];
    readonly List<BoostData> _modifiersList = [];
    readonly DynamicConfig _dynamicConfig;
    readonly UIMessenger _uiMessenger;
    readonly GameMessenger _gameMessenger;

    List<ModifierDto> _serverBoostData = [];
    Dictionary<string, int> _priceMultipliers = [];
    bool _isDynamicConfigUpdated;

    /// <summary>Creates an instance without modifiers. It does not change any number.</summary>
    public Formulas() { }

    [Inject]
    public Formulas(DynamicConfig dynamicConfig, UIMessenger uiMessenger, GameMessenger gameMessenger)
    {
        _dynamicConfig = dynamicConfig;
        _uiMessenger = uiMessenger;
        _gameMessenger = gameMessenger;
    }

    /// <summary>Raised after all modifiers were updated.</summary>
    public event Action OnBoostsUpdated;

    /// <summary>Functions that convert the characteristics of heroes for display, by the characteristic's id.</summary>
    public Dictionary<string, Func<float, float>> OverrideFunctions { get; } = [];

    public void Initialize()
    {
        OverrideFunctions["btl_damage_min"] = UnitDamage;
        OverrideFunctions["btl_damage_max"] = UnitDamage;
        OverrideFunctions["btl_damage"] = UnitDamage;
        OverrideFunctions["hp"] = UnitHealth;
        OverrideFunctions[MOVE_SPEED] = MoveSpeed;
        OverrideFunctions["btl_attack_speed"] = AttackSpeed;
        OverrideFunctions["btl_armor_penetration"] = ArmorPenetration;
        _dynamicConfig.OnDataUpdated += OnConfigUpdated;
        _gameMessenger.Subscribe<ServerTimeUpdate>(OnServerTimeUpdated);
    }

    public void Dispose()
    {
        _dynamicConfig.OnDataUpdated -= OnConfigUpdated;
        _gameMessenger.Unsubscribe<ServerTimeUpdate>(OnServerTimeUpdated);
    }

    public void UpdateModifiers(List<ModifierDto> modifiers)
    {
        _serverBoostData = modifiers ?? [];
        if (_isDynamicConfigUpdated)
            CombineModifiers();
    }

    /// <param name="multipliers">By how many per cent the price of an item is raised, by the id of the item.</param>
    public void UpdatePriceMultipliers(Dictionary<string, int> multipliers)
    {
        _priceMultipliers = multipliers ?? [];
        if (_isDynamicConfigUpdated)
            CombineModifiers();
    }

    public double GetModifiedValue(
        ModifierTargetType type,
        string targetId,
        int level,
        MathGroup group,
        double sourceValue
    ) => GetModifiedValue(type, targetId, level, group, categories: null, sourceValue);

    public double GetModifiedValue(
        ModifierTargetType type,
        string targetId,
        int level,
        MathGroup group,
        ModificatorCategory category,
        double sourceValue
    ) => GetModifiedValue(type, targetId, level, group, [category], sourceValue);

    /// <inheritdoc cref="IModifiers.Apply"/>
    /// <param name="level">
    /// The level of the target. Only modifiers for exactly this level are applied. Most are for level 0.
    /// </param>
    /// <param name="group">Only modifiers of this group are applied.</param>
    /// <param name="categories">Only modifiers of these categories are applied; null for all.</param>
    public double GetModifiedValue(
        ModifierTargetType type,
        string targetId,
        int level,
        MathGroup group,
        List<ModificatorCategory> categories,
        double sourceValue
    )
    {
        double added = 0;
        double factor = 0;
        Collect(targetId);
        Collect(ALL_TARGETS);
        return IModifiers.Apply(sourceValue, added, factor);

        void Collect(string target)
        {
            if (!GetModifierData(type, target, level, group, out var boosts))
                return;
            added += boosts.GetValue(ModifierMathType.ADDITIVE, categories);
            factor += boosts.GetValue(ModifierMathType.MULTIPLY, categories);
        }
    }

    public bool GetModifierData(
        ModifierTargetType type,
        string targetId,
        int level,
        MathGroup group,
        out ComplexBoostData data
    )
    {
        foreach (var candidate in GetGroups(type, targetId))
        {
            if (candidate.Level != level || candidate.Group != group)
                continue;
            data = candidate.Boosts;
            return true;
        }
        data = null;
        return false;
    }

    /// <summary>Finds the first modifier of a category for a target, whatever its level.</summary>
    /// <param name="level">Not used.</param>
    /// <param name="templateStrictCompliance">If false, also searches the modifiers that apply to all targets.</param>
    public bool TryGetBoost(
        ModifierTargetType type,
        string template,
        int level,
        bool templateStrictCompliance,
        ModificatorCategory category,
        out BoostData boost
    )
    {
        boost = FindBoost(template);
        if (boost == null && !templateStrictCompliance)
            boost = FindBoost(ALL_TARGETS);
        return boost != null;

        BoostData FindBoost(string target)
        {
            foreach (var group in GetGroups(type, target))
                if (group.Boosts.TryGetBoostByCategory(category, out var found))
                    return found;
            return null;
        }
    }

    public bool TryGetAllBoosts(ModifierTargetType type, ModificatorCategory category, out List<BoostData> boosts)
    {
        boosts = [];
        foreach (var group in GetGroups(type))
            if (group.Boosts.TryGetAllBoostsByCategory(category, out var found))
                boosts.AddRange(found);
        return boosts.Count > 0;
    }

    /// <summary>Finds the modifiers with a label. All of them are in the same group of the same target.</summary>
    public bool TryGetBoostByLabel(string boostLabel, out List<BoostData> boosts)
    {
        boosts = null;
        if (string.IsNullOrEmpty(boostLabel))
            return false;
        foreach (var type in _modifiersMap.Keys)
        foreach (var group in GetGroups(type))
            if (group.Boosts.TryGetBoostByLabel(boostLabel, out boosts))
                return true;
        return false;
    }

    [Unused]
    public bool TryGetAllBoostsByLabel(string boostLabel, ModifierTargetType type, out List<BoostData> boosts)
    {
        boosts = [];
        if (string.IsNullOrEmpty(boostLabel))
            return false;
        foreach (var group in GetGroups(type))
            if (group.Boosts.TryGetBoostByLabel(boostLabel, out var found))
                boosts.AddRange(found);
        return boosts.Count > 0;
    }

    public Func<float, float> GetFormula(string statName) => OverrideFunctions.GetValueOrDefault(statName);

    /// <summary>Whether a smaller value from the server is better than a larger one.</summary>
    public bool IsFormulaInverted(string statName) => statName == MOVE_SPEED;

    // Damage and health are shown as the server sends them.
    public float UnitDamage(float value) => value;

    public float UnitHealth(float value) => value;

    /// <summary>
    /// Converts the server's value, which is a time, to a speed, because players expect a higher value to be better.
    /// </summary>
    public float MoveSpeed(float value) => value == 0 ? 0 : (float)Math.Round(10.0 / value, 2);

    public float AttackSpeed(float value) => (float)Math.Round(value / 10.0, 2);

    public float ArmorPenetration(float value) => value * 100;

    /// <summary>Copies a list of all modifiers to the clipboard. For developers.</summary>
    public void CopyModifiersToBuffer() =>
        Device.Clipboard = string.Join(
            '\n',
            _modifiersList.Select(boost =>
                $"BonusId: {boost.BonusId} TargetType: {boost.TargetType} TargetTemplateId: {boost.TargetTemplateId} TargetLevel: {boost.TargetLevel} "
                + $"CategotyType: {boost.Category} Label: {boost.Label} EconomicMathType: {boost.EconomicMathType} Value: {boost.Value}"
            )
        );

    void OnConfigUpdated()
    {
        _isDynamicConfigUpdated = true;
        CombineModifiers();
    }

    void CombineModifiers()
    {
        _modifiersMap.Clear();
        _modifiersList.Clear();
        foreach (var dto in _serverBoostData)
        {
            var boost = new BoostData();
            boost.Init(dto, _dynamicConfig);
            AddNewModifier(boost);
        }
        foreach (var (itemId, percentage) in _priceMultipliers)
            AddNewModifier(
                new()
                {
                    TargetTemplateId = itemId,
                    IsPermament = true,
                    TargetType = ModifierTargetType.item_price_multiplier,
                    Category = ModificatorCategory.permanent,
                    Value = percentage / 100f,
                    MathGroup = MathGroup.general,
                    EconomicMathType = ModifierMathType.MULTIPLY,
                }
            );
        Faults.InvokeHandlers(OnBoostsUpdated, "A handler of OnBoostsUpdated failed");
        _uiMessenger.Raise(GameEvents.TEMPORARY_BONUSES_UPDATED);
    }

    void AddNewModifier(BoostData boost)
    {
        string target = boost.TargetTemplateId ?? "";
        var targets = _modifiersMap.GetOrAdd(boost.TargetType);
        var groups = targets.GetOrAdd(target);
        int index = groups.FindIndex(group => group.Level == boost.TargetLevel && group.Group == boost.MathGroup);
        if (index < 0)
        {
            // All groups of the first level come first, then those of the second, and so on. The order matters, because
            // TryGetBoost returns the first match.
            int last = groups.FindLastIndex(group => group.Level == boost.TargetLevel);
            index = last < 0 ? groups.Count : last + 1;
            groups.Insert(index, new(boost.TargetLevel, boost.MathGroup, new()));
        }
        groups[index].Boosts.AddModifier(boost);
        _modifiersList.Add(boost);
    }

    List<ModifierGroup> GetGroups(ModifierTargetType type, string targetId) =>
        _modifiersMap.TryGetValue(type, out var targets) && targets.TryGetValue(targetId ?? "", out var groups)
            ? groups
            : NoGroups;

    IEnumerable<ModifierGroup> GetGroups(ModifierTargetType type) =>
        _modifiersMap.TryGetValue(type, out var targets) ? targets.Values.SelectMany(groups => groups) : NoGroups;

    // Modifiers store their end in local time, so it is converted again.
    void OnServerTimeUpdated(ServerTimeUpdate signal)
    {
        try
        {
            foreach (var boost in _modifiersList)
                boost.InitTime();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"Formulas time update exception: {e}");
        }
    }

    readonly record struct ModifierGroup(int Level, MathGroup Group, ComplexBoostData Boosts);
}
