namespace Korvo.Game.DTO;

using Korvo.Protocol;
using Korvo.Settings.Content;

// The rune of a weapon, the enchantment of a helmet or armour, and the perks that come with them.
public partial class ItemArtifact
{
    readonly bool _isRuneEffectExistForItem;
    readonly bool _isEnchantsExistForItem;
    RuneTemplate _runeTemplate;
    RuneConfig _runeConfig;
    EnchantmentTemplate _enchantTemplate;
    EnchantConfig _enchantConfig;
    PerkDto _enchantPerk;

    /// <summary>The perks of the rune, followed by those of the piece itself.</summary>
    public List<PerkDto> Perks { get; } = [];
    public override bool IsHavePerks => IsHaveRune || Config.PerkTemplates.Count > 0;

    public override bool IsHaveRune => _runeTemplate != null;
    public override int RuneLevel => _runeTemplate?.Level ?? 0;

    [Unused]
    public override bool IsNeedShowRuneEmptySlot => !IsHaveRune && IsItemCanHaveRune();
    public string RuneId => _runeTemplate?.Id ?? "";
    public float RuneLevelDifference => IsHaveRune ? RuneLevel - ItemLevel : 0;
    public string RuneName => _runeConfig?.Name;
    public string RuneNameLocalized => GetText(RuneName);
    public string RuneIcon => _runeConfig?.Icon?.ToString();

    [Unused]
    public string RuneIconSmall => _runeConfig?.IconSmall?.ToString();
    public string RuneIconBattle => _runeConfig?.IconBattle?.ToString();
    public string RuneEffectId => GetRuneEffect()?.EffectId ?? "";

    [Unused]
    public string RuneEffectIcon => FirstPerk?.Icon ?? "";

    [Unused]
    public string RuneEffectBattleCardIcon => FirstPerk?.IconBattleCard ?? "";
    public string RuneEffectName => GetText(FirstPerk?.Name);
    public string RuneEffectDescription => GetText(FirstPerk?.Description);
    public bool IsCanHaveRune => IsItemCanHaveRune();
    public RuneEffectivenessType RuneEffectiveness => IsWeakRune();
    public bool IsShowLowRuneEffectivenessBlock =>
        RuneEffectiveness is RuneEffectivenessType.LOW_EFFECTIVE or RuneEffectivenessType.INEFFECTIVE;

    public bool IsLaboratoryCreated => IsLaboratoryBuildingCreated();

    public bool IsNeedLearnTechnology => IsItemCanHaveRune() && IsLaboratoryCreated && !IsEffectRequirementsComplete();

    public bool IsRuneButtonUnlocked => IsLaboratoryCreated && !IsNeedLearnTechnology;

    public override bool IsHaveEnchant => _enchantTemplate != null;

    [Unused]
    public override bool IsNeedShowEnchantEmptySlot => !IsHaveEnchant && IsItemCanHaveEnchant();
    public string EnchantId => _enchantTemplate?.Id;

    /// <summary>The characteristics that this piece's enchantment adds. They are rolled for each piece.</summary>
    public List<CharacteristicItem> EnchantCharacteristics { get; } = [];
    public bool IsCanHaveEnchant => IsItemCanHaveEnchant();
    public bool IsEnchantIneffective => IsHaveEnchant && !ImprovementRules.HasEffect(ItemLevel, _enchantTemplate.Level);
    public string EnchantIconSmall => _enchantConfig?.IconSmall?.ToString();
    public string EnchantName => _enchantConfig?.Name;
    public string EnchantNameLocalized => GetText(EnchantName);
    public bool IsEnchantHavePerk => _enchantPerk != null;

    [Unused]
    public string EnchantPerkName => _enchantPerk?.Name ?? "";
    public string EnchantPerkDescription => _enchantPerk?.Description ?? "";

    [Unused]
    public string EnchantPerkIcon => _enchantPerk?.Icon ?? "";

    PerkDto FirstPerk => Perks.Count > 0 ? Perks[0] : null;

    public ShortItemDto GetRuneDto() => GetCustomizationData()?.Rune;

    public EnchantReferenceClientView GetEnchantDto() => GetCustomizationData()?.Enchantment;

    [Unused]
    public List<InventoryItemDto> GetRunnedItems() =>
        _serverData.FindAll(record => IsItemsContainsRune(record.Customization));

    [Unused]
    public List<InventoryItemDto> GetEnchantedItems() =>
        _serverData.FindAll(record => IsItemsContainsEnchant(record.Customization));

    public static bool IsItemsContainsRune(CustomizationData customization) => customization?.Rune != null;

    public static bool IsItemsContainsEnchant(CustomizationData customization) => customization?.Enchantment != null;

    public bool IsItemCanHaveRune() =>
        Config.Slot == ArtifactSlot.MAIN_HAND && Config.Type != ArtifactType.Wpn_Shield && _isRuneEffectExistForItem;

    public bool IsItemCanHaveEnchant() =>
        Config.Slot is ArtifactSlot.HEAD or ArtifactSlot.BODY && _isEnchantsExistForItem;

    public bool IsRuneEffectExistForThisItem() =>
        IsWeapon && _context.Looks.ClientLogicConfig.RolesWithRunes.Contains(Config.UnitRole);

    public bool IsLaboratoryBuildingCreated() => _services.RequirementsController.IsLaboratoryCreated();

    public bool IsRuneTechnologyLearned() =>
        _context.Looks.ClientLogicConfig.BaseRuneTechnologies.Exists(id =>
            _services.TechnologyStorage.GetTechnology(id)?.Level > 0
        );

    public bool IsEffectRequirementsComplete() =>
        IsRuneTechnologyLearned()
        && _services.RuneController.IsItPossibleToCreateRune(this, out bool isComplete)
        && isComplete;

    public RuneEffectivenessType IsWeakRune() =>
        IsHaveRune ? IsRuneWillBeWeak(RuneLevel, RuneId) : RuneEffectivenessType.NO_RUNE;

    /// <summary>
    /// Returns how well a rune would work in this weapon. A rune that is one level too low is only treated as weak if
    /// the player has already crafted a better one.
    /// </summary>
    public RuneEffectivenessType IsRuneWillBeWeak(int runeLevel, string runeId)
    {
        if (!ImprovementRules.HasEffect(ItemLevel, runeLevel))
            return RuneEffectivenessType.INEFFECTIVE;

        bool isWeak = ItemLevel > runeLevel && _services.CraftStorage.IsHaveBetterRecipe(runeId);
        return isWeak ? RuneEffectivenessType.LOW_EFFECTIVE : RuneEffectivenessType.EFFECTIVE;
    }

    public RuneEffectConfig GetRuneEffect() => _runeTemplate == null ? null : FindEffect(_runeTemplate);

    /// <summary>Replaces the records, and updates the rune and the enchantment from them.</summary>
    public override void SetServerData(List<InventoryItemDto> records)
    {
        base.SetServerData(records);

        if (IsHaveRune)
            CheckRuneConfig(); // The rune may have been replaced or removed.
        else if (GetRuneDto() != null)
            DetectRune();

        // An enchantment whose template is missing only has characteristics.
        bool wasEnchanted = IsHaveEnchant || EnchantCharacteristics.Count > 0;
        bool isEnchanted = GetEnchantDto() != null;
        if (wasEnchanted || isEnchanted)
            UpdateEnchantsData(updateOnly: IsHaveEnchant);
    }

    /// <summary>
    /// Sets the rune from the first record that has one. Returns false if no record has a rune, or if the rune has no
    /// effect in this piece.
    /// </summary>
    public bool DetectRune()
    {
        if (_serverData.Find(record => IsItemsContainsRune(record.Customization)) is not { } runed)
            return false;
        var template = GetRuneTemaplate(runed.Customization.Rune.Id);
        if (template != null)
            SetRune(template);
        else
            LogError($"Error when create ItemArtifact. Config {runed.TemplateId} for rune not found");
        return template != null;
    }

    /// <summary>
    /// Updates the rune after it was replaced or removed. Ignores a new rune that is missing in the config.
    /// </summary>
    public void CheckRuneConfig()
    {
        if (!IsHaveRune)
            return;
        if (GetRuneDto() is not { } rune)
            SetRune(null);
        else if (rune.Id != RuneId && GetRuneTemaplate(rune.Id) is { } template)
            SetRune(template);
    }

    /// <summary>
    /// Returns the template of a rune; null if the rune has no effect for the role of this piece. This is an error,
    /// unless the piece already has another rune.
    /// </summary>
    public RuneTemplate GetRuneTemaplate(string runeTemplateId)
    {
        if (_context.Config.GetRuneConfig(runeTemplateId) is not { } template)
            return null;
        if (FindEffect(template) != null)
            return template;
        if (!IsHaveRune)
            LogError($"Error when create ItemArtifact. Rune {template.Id} has no effect for item type {ArtifactType}");
        return null;
    }

    /// <summary>Collects the perks of the rune, followed by those of the piece itself.</summary>
    public void CreateRunePerks()
    {
        Perks.Clear();
        foreach (string id in GetRuneEffect()?.Perks ?? [])
            if (_context.Config.TryGetPerkTemplate(id, out var perk))
                Perks.Add(perk);
        Perks.AddRange(Config.PerkTemplates);
    }

    /// <summary>Reads the enchantment from the records.</summary>
    /// <param name="updateOnly">
    /// True if the piece is already enchanted. Such a piece has only one record, so this method does not search for the
    /// record with the enchantment.
    /// </param>
    public void UpdateEnchantsData(bool updateOnly)
    {
        EnchantCharacteristics.Clear();
        _enchantTemplate = null;
        _enchantConfig = null;
        _enchantPerk = null;

        var source = updateOnly ? First : _serverData.Find(record => IsItemsContainsEnchant(record.Customization));
        var enchantment = source?.Customization?.Enchantment;
        if (enchantment == null)
            return;

        var cfg = _context.Config;
        var template = cfg.EnchantmentTemplates.Find(template => template.Id == enchantment.Id);
        _enchantTemplate = template;
        if (template == null)
            LogError($"Template for enchant {enchantment.Id} not found");
        else
        {
            if (!string.IsNullOrEmpty(template.Perk) && !cfg.TryGetPerkTemplate(template.Perk, out _enchantPerk))
                LogError($"Perk {template.Perk} for encant {template.Id} not found");
            if (!_context.Looks.EnchantsConfig.TryGetEnchant(template.VisualId, out _enchantConfig))
                LogError($"Enchant config {template.VisualId} for artifact {source.TemplateId} not found");
        }

        foreach (var stat in enchantment.Characteristics ?? [])
            if (cfg.Characteristics.TryGetValue(stat.Id ?? "", out var config))
                EnchantCharacteristics.Add(new() { Config = config, Values = [stat.Value] });
        EnchantCharacteristics.Sort();
    }

    RuneEffectConfig FindEffect(RuneTemplate rune) => rune.Effects.Find(effect => effect.UnitRole == Config.UnitRole);

    void SetRune(RuneTemplate template)
    {
        _runeTemplate = template;
        _runeConfig = null;
        if (template != null)
            _context.Looks.RunesConfig.TryGetRune(template.VisualId, out _runeConfig);
        CreateRunePerks();
        CalculateGearScore();
    }
}
