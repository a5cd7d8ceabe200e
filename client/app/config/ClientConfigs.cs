/*
 * Gathers the separate configurations in one object, so that code holding it can reach each
 * section through a field. The sections are created together with the object, so one that no data
 * has filled is an object with its own defaults and not null. The class adds hardly any logic:
 * lookups belong to the sections, and the one method here only forwards to its section.
 */
namespace Korvo.Settings.Content;

using Korvo.Game.Labyrinth;
using Korvo.MiniGame;
using Korvo.Settings.Models;

/// <summary>The names, icons, models and sounds of everything in the game, by the ids that the server uses.</summary>
public sealed class ClientConfigs
{
    /// <summary>
    /// Where the object is read from JSON by field name, the name of the field is the key, not the
    /// name of its type. Renaming a field therefore also means renaming its key in the data.
    /// </summary>
    public ModelSettings ModelSettings = new();
    public AnimatorLinkSettings AnimatorLinksSetting = new();
    public AbilitiesConfig AbilitiesConfig = new();
    public AurasConfig AurasConfig = new();
    public BattleModificationsConfig BattleModificationsConfig = new();
    public ArtifactsConfig ArtifactsConfig = new();
    public SkinsConfig Skins = new();
    public CurrenciesConfig CurrenciesConfig = new();
    public SpellsConfig SpellsConfig = new();
    public BuildingsConfig BuildingsConfig = new();
    public TechnologiesConfig TechnologiesConfig = new();
    public CharactersConfig Characters = new();
    public UnitsConfig Units = new();
    public CitizensConfig CitizensConfig = new();
    public RunesConfig RunesConfig = new();
    public EnchantsConfig EnchantsConfig = new();
    public SkinSlotsConfig SkinSlotsConfig = new();
    public StatisticsConfig StatisticsConfig = new();
    public AchievementsConfig AchievementsConfig = new();
    public EquipmentMap EquipmentMap = new();
    /// <summary>
    /// Holds only the rune settings: the technologies that unlock runes and the hero roles whose
    /// items can contain them.
    /// </summary>
    public ClientLogicConfig ClientLogicConfig = new();
    public DyesConfig DyesConfig = new();
    public ShieldPatternsConfig ShieldPatternsConfig = new();
    public ItemsTypeConfig ItemTypeConfig = new();
    public LocalizedSpritesConfig LocalizedSpriteConfig = new();
    public EmoticonsConfig EmoticonsConfig = new();
    public CampaignsConfig CampaignsConfig = new();
    public CityConfig CityConfig = new();
    public InGameEventsConfig InGameEventsConfig = new();
    public ChestsConfig ChestsConfig = new();
    public PremiumPromoCheckpointsConfig PremiumPromoCheckpointsConfig = new();
    public PremiumBonusesConfig PremiumBonusesConfig = new();
    public OffersConfig OffersConfig = new();
    public LabyrinthTileSetConfig LabyrinthTileSetConfig = new();
    public BountiesConfig BountiesConfig = new();
    public ClanHeraldicConfig ClanHeraldicConfig = new();
    /// <summary>
    /// Its list is private, so a link is reached through GetLinkById, which can return null.
    /// </summary>
    public EventLinks eventLinks = new();
    public RaritiesConfig RaritiesConfig = new();
    public AudioConfig AudioConfig = new();
    public DoubleOffersConfig DoubleOffersConfig = new();
    public ABTestGroupsConfig ABTestGroupsConfig = new();
    public ClanBossChestsConfig ClansBossChestsConfig = new();
    public ClanBossesConfig ClanBossesConfig = new();
    public LegacyBattlePassesConfig LegacyBattlePassesConfig = new();
    public UniquePurchasesConfig UniquePurchasesConfig = new();
    public UnitRolesConfig UnitRolesConfig = new();
    public ModifersVisualConfig ModifersVisualConfig = new();
    public InvestmentsVisualConfig InvestmentsVisualConfig = new();
    public TutorialPlayerNotReadyOverridesConfig TutorialPlayerNotReadyOverrideConfig = new();
    public StagesConfig StagesConfig = new();
    public MiniGameItemsConfig MiniGameItemsConfig = new();
    /// <summary>
    /// The field name differs from the type name here, as in ItemTypeConfig and
    /// ClansBossChestsConfig, so search for both when tracing a use.
    /// </summary>
    public MiniGameStatesConfig MiniGameStatesConfigConfig = new();
    public MiniGameStatesTemplateConfig MiniGameStatesTemplateConfig = new();

    /// <summary>
    /// A shortcut to the section's own lookup, which also decides what happens for an unknown id.
    /// </summary>
    public CitizenConfig GetCitizen(string id) => CitizensConfig.GetCitizen(id);
}
