namespace Korvo.Protocol;

using System.Reflection;
using System.Runtime.Serialization;
using Korvo.Core.DataProvider;

/// <summary>
/// The server's configuration of the game: its tables, and methods to find rows in them. These return the first row
/// that fits, or null if there is none. A new configuration is read into a separate object, on any thread;
/// <see cref="UpdateConfig"/> then only replaces the tables.
/// </summary>
[DataRoot("Dynamic")]
public sealed class DynamicConfig
{
    static readonly FieldInfo[] Tables = typeof(DynamicConfig).GetFields(BindingFlags.Instance | BindingFlags.Public);

    public event Action OnDataUpdated;

    public List<CityHouseUpgradeDTO> HouseUpgrades = [];
    public List<ItemArtifactDTO> ItemArtifacts = [];
    public List<SpellSlotConfig> SpellSlotTemplate = [];
    public List<WorkerLevelParamTemplateModel> WorkerLevelParam = [];
    public List<WorkerTemplateDto> WorkerTemplate = [];
    public List<UnitRarityDTO> UnitsRarity = [];
    public List<MapRegionDto> MapRegions = [];
    public List<CurrencyTemplateDto> CurrencyTemplate = [];
    public Dictionary<string, CharacteristicDto> Characteristics = [];
    public List<CraftRecipeDto> CraftRecipes = [];
    public List<BuildResourceModel> HouseResources = [];
    public List<PerkDto> UnitPerks = [];
    public List<PlayerSpellDTO> Spells = [];
    public List<TechnologyTemplateModel> TechnologyTemplate = [];
    public List<TechnologySchemeTemplateModel> TechnologyScheme = [];
    public List<CategoryTemplateDTO> CategoryTemplate = [];
    public List<UnitRoleTemplateDTO> UnitRolesSubroles = [];
    public Dictionary<int, List<UnlockContentDto>> UnlockOnLevel = [];
    public List<RuneTemplate> RuneTemplate = [];
    public List<EnchantmentTemplate> EnchantmentTemplates = [];
    public List<SocialMediaDTO> SocialMedia = [];
    public List<BuildingMasterClientView> BuildingMasters = [];
    public List<CitizenClientView> CitizenTemplates = [];
    public List<TowerMissionClientView> TowerMissions = [];
    public List<FactionTemplate> Factions = [];
    public List<UnitTokenInfoClientView> UnitTokenInfos = [];
    public List<VisualItemTemplate> ItemSkinTemplate = [];
    public List<CustomizationSlotTemplate> ItemSkinSlotTemplate = [];
    public List<InvestmentConfig> ClanInvestmentTemplates = [];
    public List<CatalystTemplateClientView> CatalystTemplates = [];
    public List<DyeTemplateDto> DyeTemplates = [];
    public List<TransmogTemplateDto> TransmogTemplates = [];
    public List<PatternTemplateDto> PatternTemplates = [];
    public List<ChestTemplateDto> ChestTemplates = [];
    public List<ModifierTemplateClientView> ModifierTemplates = [];
    public Dictionary<string, List<GrindBattleProgressionDTO>> GrindBattleProgressions = [];
    public List<GrindBuyResourceDTO> GrindBuyResources = [];
    public List<CraftBoosterTemplateModel> CraftBoosterTemplates = [];
    public List<TimeScrollTemplate> TimeScrollTemplates = [];
    public List<ShortItemDto> ClanCreatePrice = [];
    public List<DialogDTO> Dialogs = [];
    public GeneralParams GeneralParams;

    // The following maps are created from the tables above when a configuration is read.

    [JsonIgnore]
    public Dictionary<string, CraftRecipeDto> CraftRecipesMap = [];

    [JsonIgnore]
    public Dictionary<string, string> RecipesNameCache = [];

    [JsonIgnore]
    public Dictionary<string, List<CraftRecipeDto>> MasteryStepsMap = [];

    [JsonIgnore]
    public Dictionary<string, ItemArtifactDTO> ArtifactsMap = [];

    [JsonIgnore]
    public Dictionary<string, GrindBuyResourceDTO> GrindBuyResourcesMap = [];

    [JsonIgnore]
    public Dictionary<string, DialogDTO> DialogsMap = [];

    /// <summary>Messages for the log, for example about problems that did not prevent reading.</summary>
    [JsonIgnore]
    public List<string> Remarks = [];

    /// <summary>Whether a configuration from the server is in use. The game cannot run without one.</summary>
    [JsonIgnore]
    public bool IsLoaded { get; private set; }

    /// <summary>
    /// Adds the client's own tabs, so that they exist before the first configuration arrives. Each configuration that
    /// is read gets them too.
    /// </summary>
    public void Initialize() => ClientCategories.AddTo(CategoryTemplate);

    /// <summary>
    /// Replaces all tables, which is quick because the new ones are complete when they have been read. Each recipe
    /// keeps its first name for good, because players can still own recipes that are no longer in the tables.
    /// </summary>
    /// <param name="newConfig">
    /// A configuration that was read from JSON. It must not be used afterwards. Null (from an empty text) changes
    /// nothing.
    /// </param>
    public void UpdateConfig(DynamicConfig newConfig)
    {
        if (newConfig == null)
            return;

        var recipeNames = RecipesNameCache;
        foreach (var (templateId, name) in newConfig.RecipesNameCache)
            recipeNames.TryAdd(templateId, name);
        foreach (var table in Tables)
            table.SetValue(this, table.GetValue(newConfig));
        RecipesNameCache = recipeNames;

        IsLoaded = true;
        OnDataUpdated?.Invoke();
    }

    [OnDeserialized]
    void OnRead(StreamingContext context) => new DynamicConfigCompletion(this).CompleteConfig();

    public CurrencyTemplateDto GetCurrencyConfig(string templateId) => CurrencyTemplate.Find(x => x.Id == templateId);

    public CityHouseUpgradeDTO GetHouseConfig(string houseId) => HouseUpgrades.Find(x => x.Id == houseId);

    /// <param name="primaryId">The id of a house.</param>
    public BuildResourceModel GetExtractedResourceConfig(
        string primaryId,
        string itemTemplateId,
        List<string> abTestGroups
    ) =>
        HouseResources.Find(x =>
            x.BuildId == primaryId && x.RewardPerHour?.GetValue(abTestGroups)?.Id == itemTemplateId
        );

    public WorkerTemplateDto GetWorkerConfig(string templateId) => WorkerTemplate.Find(x => x.Id == templateId);

    public RuneTemplate GetRuneConfig(string templateId) => RuneTemplate.Find(x => x.Id == templateId);

    public EnchantmentTemplate GetEnchantmentConfig(string templateId) =>
        EnchantmentTemplates.Find(x => x.Id == templateId);

    public ModifierTemplateClientView GetModifierConfig(string templateId) =>
        ModifierTemplates.Find(x => x.Id == templateId);

    public PlayerSpellDTO GetSpellConfig(string spellId) => Spells.Find(x => x.Id == spellId);

    public CategoryTemplateDTO GetCategoryConfig(string id) => CategoryTemplate.Find(x => x.ID == id);

    public UnitRoleTemplateDTO GetRoleConfig(string roleId) => UnitRolesSubroles.Find(x => x.Id == roleId);

    /// <param name="roleId">The class of a unit, in spite of the name.</param>
    public UnitRoleTemplateDTO GetRoleConfigByClass(string roleId) =>
        UnitRolesSubroles.Find(x => x.UnitClass == roleId);

    public List<UnitRoleTemplateDTO> GetRoleConfigsByClass(string classId) =>
        UnitRolesSubroles.FindAll(x => x.UnitClass == classId);

    public MissionDTO GetMission(string missionName) =>
        MapRegions
            .SelectMany(region => region.Campaign ?? [])
            .SelectMany(campaign => campaign.MissionInfos ?? [])
            .FirstOrDefault(x => x.Id == missionName);

    public BattleCampaignClientView FindCampaign(string missionId) =>
        MapRegions
            .SelectMany(region => region.Campaign ?? [])
            .FirstOrDefault(campaign => campaign.MissionInfos?.Exists(x => x.Id == missionId) == true);

    /// <summary>
    /// The expedition of a mission. Its id is a part of the mission's id, and never contains that of another
    /// expedition.
    /// </summary>
    public string FindExpedition(string missionId) =>
        missionId == null ? null : GrindBattleProgressions.Keys.FirstOrDefault(missionId.Contains);

    public BuildingMasterClientView GetBuildingMaster(string buildingType, int masterLevel) =>
        BuildingMasters.Find(x => x.Level == masterLevel && x.BuildingType == buildingType);

    public FactionTemplate GetFaction(FactionType factionType)
    {
        var id = factionType.ToString();
        return Factions.Find(x => x.Id == id);
    }

    public bool TryGetVisualItemTemplate(string itemId, out VisualItemTemplate template) =>
        (template = ItemSkinTemplate.Find(x => x.Id == itemId)) != null;

    public bool TryGetCatalystItemTemplate(string itemId, out CatalystTemplateClientView template) =>
        (template = CatalystTemplates.Find(x => x.Id == itemId)) != null;

    public bool TryGetSkinSlotTemplate(string itemId, out CustomizationSlotTemplate template) =>
        (template = ItemSkinSlotTemplate.Find(x => x.Id == itemId)) != null;

    public bool TryGetPerkTemplate(string itemId, out PerkDto template) =>
        (template = UnitPerks.Find(x => x.Id == itemId)) != null;

    public bool TryGetDyeTemplate(string templateId, out DyeTemplateDto template) =>
        (template = DyeTemplates.Find(x => x.Id == templateId)) != null;

    public bool TryGetPatternTemplate(string templateId, out PatternTemplateDto template) =>
        (template = PatternTemplates.Find(x => x.Id == templateId)) != null;

    public bool TryGetArtifactConfig(string artifactTemplate, out ItemArtifactDTO template)
    {
        template = null;
        return artifactTemplate != null && ArtifactsMap.TryGetValue(artifactTemplate, out template);
    }

    public ItemArtifactDTO FindFirstArtifactWithVisualId(string visualId) =>
        ItemArtifacts.Find(x => x.VisualId == visualId);

    public ItemArtifactDTO GetArtifactWithLowerRarity(string baseId, Rarity originalRarity) =>
        ItemArtifacts.Find(x => x.BID == baseId && x.Rarity + 1 == originalRarity);

    /// <summary>The records of a recipe from the first step of its mastery on, in order.</summary>
    public List<CraftRecipeDto> GetMasterySteps(string templateId) =>
        MasteryStepsMap.GetValueOrDefault(templateId) ?? [];

    /// <summary>The same gear in the next rarity. Null for the highest rarity, and for other kinds of items.</summary>
    public ItemArtifactDTO FindNextRarity(string templateId) =>
        ItemArtifacts.Find(x => x.ID == templateId) is { } gear
            ? ItemArtifacts.Find(x => x.BID == gear.BID && x.Rarity == gear.Rarity + 1)
            : null;

    public bool TryGetCraftBooster(string itemId, out CraftBoosterTemplateModel template) =>
        (template = CraftBoosterTemplates.Find(x => x.Id == itemId)) != null;

    public bool TryGetChestTemplate(string itemId, out ChestTemplateDto template) =>
        (template = ChestTemplates.Find(x => x.Id == itemId)) != null;
}
