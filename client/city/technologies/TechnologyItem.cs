namespace Korvo.Game.Technology;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// A technology with all its levels. Texts, requirements and upgrades are those of the next level, or of the last one
/// if all are learned.
/// </summary>
public sealed class TechnologyItem(ItemFactory itemFactory, RequirementsController requirementsController)
    : INotificationBadge,
        IGoal
{
    const string LevelLabel = "barracks_screen_view.technology.level.label";
    const string Coins = PlayerCurrencies.SOFT;

    public TechnologyDto ServerData;

    /// <summary>The configs of all levels, from level 1 on.</summary>
    public List<TechnologyTemplateModel> Configs = [];
    public TechnologySchemeTemplateModel Scheme;

    INotificationBadge _parent;
    List<List<ItemBase>> _priceItems = [];

    /// <summary>For each level, the requirements that must all be met.</summary>
    List<List<BaseRequirementItem>> _allRequirements = [];

    /// <summary>For each level, the alternatives, of which one must be met.</summary>
    List<List<BaseRequirementItem>> _orRequirements = [];

    // Both count levels, and are only set in the root of a faction.
    int _technologiesCountInFraction;
    int _learnedTechnologiesInFraction;
    TechnologyConfig _technologyVisualConfig;

    /// <summary>The index of the next level, or of the last one if all are learned.</summary>
    int _Index => Math.Min(Level, Scheme.MaxLevel - 1);

    /// <summary>The config of the next level, or of the last one if all are learned.</summary>
    TechnologyTemplateModel _defaultConfig => Configs[Math.Clamp(_Index, 0, Configs.Count - 1)];

    [IsKey]
    public string Id => Scheme.Id;
    public int Level => ServerData.Level;
    public int NextLevel => Math.Min(Level + 1, Configs.Count);
    public List<int> LevelData => [Level, Configs.Count];

    [Unused]
    public int MaxUpgradeCount => Configs.Count;
    public bool IsMaxLevelReached => Level == Scheme.MaxLevel;
    public bool IsRootTechnology => Configs[0].TechNodeType == TechNodeType.FactionRoot;

    [Unused]
    public TechNodeType NodeType => _defaultConfig.TechNodeType;
    public FactionType Faction => _defaultConfig.Fraction;
    public bool IsSmall => _technologyVisualConfig?.IsSmall ?? false;

    // ---- texts ----

    public ContentReference Icon => IsOpen ? _technologyVisualConfig?.Icon : _technologyVisualConfig?.IconLocked;
    public string FactionName => Faction == FactionType.None ? "" : $"{Faction}.name".Translate();
    public string LocalizedName => _technologyVisualConfig?.NameKey.Translate() ?? "";

    [Unused]
    public string CurrentLevelLabel => $"{LevelLabel.Translate()} {Level}";

    [Unused]
    public string NextLevelLabel => $"{LevelLabel.Translate()} {Level + 1}";
    public string LocalizedDescription => GetText(_defaultConfig.TechnologyDetails?.Description);

    [Unused]
    public string LocalizedDescriptionNext =>
        GetText(_technologyVisualConfig?.GetDescription(Math.Min(Level + 1, Scheme.MaxLevel)));
    public List<BaseTechnologyUpgradeData> Upgrades => _defaultConfig.TechnologyDetails?.Upgrades;
    public List<TechnologyDetails> GetAllLevelDetails => Configs.ConvertAll(config => config.TechnologyDetails);

    public TechnologyAdditionalInfoType AdditionalInfoType =>
        _defaultConfig.TechnologyDetails switch
        {
            { RuneTemplateId.Length: > 0 } => TechnologyAdditionalInfoType.Rune,
            { RingTemplateId.Length: > 0 } => TechnologyAdditionalInfoType.Ring,
            _ => Configs.Count >= 2 ? TechnologyAdditionalInfoType.Levels : TechnologyAdditionalInfoType.None,
        };

    // ---- price and requirements ----

    /// <summary>The price of the next level; null if the last level is reached.</summary>
    public List<ItemBase> CurrentPrice => Level < _priceItems.Count ? _priceItems[Level] : null;

    [Unused]
    public List<ItemBase> CurrentGoldPrice => CurrentPrice?.FindAll(item => item.ItemId == Coins);

    string IGoal.GoalName => LocalizedName;
    ContentReference IGoal.GoalIcon => Icon;
    int IGoal.GoalLevel => NextLevel;
    List<ItemBase> IGoal.GoalPrice => CurrentPrice;

    public bool IsRequirementsComplete =>
        IsMaxLevelReached
        || requirementsController.IsRequirementsCompleted(_defaultConfig.Requirements)
            && requirementsController.IsAnyRequirementCompleted(_defaultConfig.RequirementsOr);

    public bool ShowOrRequirements =>
        _defaultConfig.RequirementsOr is { Count: > 0 } either
        && requirementsController.IsRequirementsCompleted(_defaultConfig.Requirements)
        && !requirementsController.IsAnyRequirementCompleted(either);

    [Unused]
    public bool IsBuildingRequirementComlete =>
        Current(_allRequirements)?.OfType<BuildingRequirementItem>().FirstOrDefault() is not { } building
        || IsMet(building);

    /// <summary>In spite of the name: whether something is missing, but not the building.</summary>
    [Unused]
    public bool IsNonBuildingRequirementsComplete => IsBuildingRequirementComlete && !IsRequirementsComplete;
    public bool IsCanUpgrade => !IsMaxLevelReached && IsRequirementsComplete;

    [Unused]
    public BaseRequirementItem CurrentRequirement => MissingRequirements.FirstOrDefault();

    /// <summary>The requirements that are not met yet, without the alternatives.</summary>
    public List<BaseRequirementItem> MissingRequirements =>
        Current(_allRequirements)?.FindAll(item => item != null && !IsMet(item)) ?? [];

    /// <summary>The alternatives for the next level, of which one must be met.</summary>
    public List<BaseRequirementItem> CurrentRequierements => Current(_orRequirements);

    // ---- display ----

    bool IsOpen => Level > 0 || IsRequirementsComplete;

    [Unused]
    public bool ShowLevelLabel => !IsMaxLevelReached && IsOpen;

    [Unused]
    public bool ShowDescriptionArrows => !IsMaxLevelReached && Level > 0;
    public bool ShowUnlockedBackground => IsOpen;
    public bool ShowNotCompleteBackground => IsOpen && !IsMaxLevelReached;

    [Unused]
    public bool ShowCompleteBackground => IsOpen && IsMaxLevelReached;

    /// <summary>For the root of a faction: the number of learned levels, and of all levels.</summary>
    [Unused]
    public List<int> LearnProgressData => [_learnedTechnologiesInFraction, _technologiesCountInFraction];

    [Unused]
    public float LearnProgress =>
        _technologiesCountInFraction == 0 ? 0 : (float)_learnedTechnologiesInFraction / _technologiesCountInFraction;

    [Unused]
    public INotificationBadge BadgeInterface => this;

    public List<string> GetId() => Configs.ConvertAll(config => config.Id);

    public INotificationBadge GetParent() => _parent;

    public void SetParent(INotificationBadge parent) => _parent = parent;

    // ---- initialization ----
    // TechnologyStorage sets Scheme and ServerData, and calls SetConfigs, before it calls the other methods.

    public void SetConfigs(List<TechnologyTemplateModel> configsList, TechnologyConfig technologyVisualConfig)
    {
        Configs = configsList;
        _technologyVisualConfig = technologyVisualConfig;
    }

    public void SetFractionData(int learnedCount, int totalCount)
    {
        _learnedTechnologiesInFraction = learnedCount;
        _technologiesCountInFraction = totalCount;
    }

    public void CreatePriceItems() =>
        _priceItems = Configs.ConvertAll(config => ItemBase.CreateItems(itemFactory, config.Price));

    /// <summary>Creates the requirements of all levels. A type that cannot be shown results in a null entry.</summary>
    public void CreateRequirements()
    {
        _allRequirements = Configs.ConvertAll(config => CreateItems(config.Requirements));
        _orRequirements = Configs.ConvertAll(config => CreateItems(config.RequirementsOr));

        List<BaseRequirementItem> CreateItems(List<ShortItemDto> requirements) =>
            [.. (requirements ?? []).Select(itemFactory.GetRequirementItem).Order()];
    }

    List<BaseRequirementItem> Current(List<List<BaseRequirementItem>> levels) => levels.ElementAtOrDefault(_Index);

    bool IsMet(BaseRequirementItem item) => requirementsController.IsRequirementsCompleted(item.Requirement);

    static string GetText(string key) => string.IsNullOrEmpty(key) ? "" : key.Translate();

    public sealed class TechnologyItemFactory : Factory<TechnologyItem>;
}

/// <summary>The type of additional information that is shown for a technology.</summary>
public enum TechnologyAdditionalInfoType
{
    None = 0,
    Rune = 1,
    Levels = 2,
    Ring = 3,
}
