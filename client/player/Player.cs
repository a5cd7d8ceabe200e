namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Achievements;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Quests;
using Korvo.Game.Skins;
using Korvo.Game.Spells;
using Korvo.Game.Technology;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// The client's copy of the player's state. The server sends the complete state at each login and after large changes.
/// It is copied into the models below. These objects are never replaced.
/// </summary>
[DataRoot("Player")]
public sealed class Player(
    PlayerHouses houses,
    UnitStorage unitStorage,
    CraftStorage craftStorage,
    ArtifactsStorage artifactsStorage,
    TechnologyStorage technologyStorage,
    CampaignStorage campaignsStorage,
    LadderStorage ladderStorage,
    SpellStorage spellsStorage,
    FavoritesStorage favoritesStorage,
    PlayerCurrencies playerCurrencies,
    PlayerAccountInfo accountInfo,
    PlayerLimits playerLimits,
    ActivityStorage activityStorage,
    SkinStorage skinStorage,
    PvPBattleInfo pvpBattleInfo,
    AccountInfoStorage accountInfoStorage,
    AchievementsStorage achievementsStorage,
    QuestData questData
)
{
    /// <summary>Raised after a complete state has been copied into the models.</summary>
    public event Action OnPlayerDataUpdated;

    public int ID { get; private set; }
    public string AccountId { get; private set; }

    /// <summary>The player's level on the game's web platform.</summary>
    public int PlatformLevel { get; private set; }

    public PlayerAccountInfo AccountInfo => accountInfo;
    public PvPBattleInfo PvPBattleInfo => pvpBattleInfo;
    public PlayerCurrencies PlayerCurrencies => playerCurrencies;
    public CampaignStorage CampaignsStorage => campaignsStorage;
    public ActivityStorage ActivityStorage => activityStorage;
    public TechnologyStorage TechnologyStorage => technologyStorage;
    public PlayerHouses Houses => houses;
    public CraftStorage CraftStorage => craftStorage;
    public UnitStorage UnitStorage => unitStorage;
    public ArtifactsStorage ArtifactsStorage => artifactsStorage;
    public LadderStorage LadderStorage => ladderStorage;
    public SpellStorage SpellsStorage => spellsStorage;
    public FavoritesStorage FavoritesStorage => favoritesStorage;
    public SkinStorage SkinStorage => skinStorage;
    public AccountInfoStorage AccountInfoStorage => accountInfoStorage;
    public AchievementsStorage AchievementsStorage => achievementsStorage;

    /// <summary>Becomes true when the server has sent the first state.</summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new(false);

    public FreeSlotsData FreeSlotsCount =>
        new(
            Math.Max(playerLimits.CraftSlotsCount - CraftStorage.AllActiveCraftCount, 0),
            playerLimits.CraftSlotsCount <= FreeSlotsData.MAX_SLOTS_WITH_PLUS
                && AccountInfo.TutorialStep.Value != Const.TutorialType.PreHard
        );

    /// <summary>What the player lacks for a first recipe for the selected slot; null if nothing is missing.</summary>
    public List<BaseRequirementItem> NeedsForSlot =>
        CraftStorage.GetRequirementsForSlot(ArtifactsStorage.CurrentSelectedSlot);

    /// <summary>A quest with an uncollected reward that fits into the selected slot; null if there is none.</summary>
    public BaseQuest RewardForSlot => questData.FindRewardForSlot(ArtifactsStorage.CurrentSelectedSlot);

    /// <summary>The goal for which the player has opened the list of recipes; null if there was no goal.</summary>
    public IGoal CraftGoal;
    public NextGoal NextGoal =>
        CraftGoal == null
            ? NextGoal.FindForBuildings(Houses.AllHouses, PlayerCurrencies)
            : NextGoal.Create(CraftGoal, PlayerCurrencies);

    /// <summary>
    /// Copies a complete state into the models. The order matters, because some models read from others. If the
    /// buildings, heroes or profile are missing in the state, their models are not changed. After an error in one part,
    /// the other parts are still copied.
    /// </summary>
    public Player FromDto(DynamicConfig cfg, PlayerDTO dto)
    {
        ID = dto.ID;
        AccountId = dto.AccountId;
        PlatformLevel = dto.Profile?.platformLevel ?? PlatformLevel;

        UpdatePart(
            "account",
            () =>
            {
                AccountInfoStorage.UpdateStorage(dto.AccountInfo);
                AccountInfo.Set(dto.AccountInfo);
            }
        );
        if (dto.PvPBattleInfo != null)
            PvPBattleInfo.Update(dto.PvPBattleInfo);
        FavoritesStorage.FavoritRecipes = dto.Profile?.craftFavorite ?? FavoritesStorage.FavoritRecipes;
        if (dto.CityHouses != null)
            UpdatePart(
                "city",
                () =>
                    Houses.Set(
                        dto.CityHouses,
                        dto.GetExtractedResources(cfg, AccountInfo.ABtestGroups, LogError),
                        dto.BuildingMasters
                    )
            );

        UpdatePart("currencies", () => PlayerCurrencies.UpdateAllResources(dto.Inventory, isDifference: false));
        UpdatePart("spells", () => SpellsStorage.UpdateData(dto.GetSpellSlotsData(), dto.Inventory));
        UpdatePart(
            "inventory",
            () =>
            {
                ArtifactsStorage.UpdateInventory(dto.Inventory, dto.Deck);
                ArtifactsStorage.UpdateCurrencies(PlayerCurrencies.AllResources);
                ArtifactsStorage.UpdateSpells(SpellsStorage.Spells);
                ArtifactsStorage.RecalculateInventoryCategories();
            }
        );

        UpdatePart("workers", () => UnitStorage.UpdateWorkers(dto.Workers, cfg, ArtifactsStorage.EquippedItems));
        if (dto.Deck != null)
            UpdatePart("heroes", () => UnitStorage.UpdateBattleUnits(dto.Deck, cfg, ArtifactsStorage.EquippedItems));
        ArtifactsStorage.ClearHeroNames();

        UpdatePart("crafts", () => CraftStorage.InitData(dto.CraftList, UnitStorage.AllWorkers));
        UpdatePart("technologies", () => TechnologyStorage.SetItems(dto.Techs));
        UpdatePart("ladder", () => LadderStorage.UpdateLadderRewards(dto.LadderReward));

        IsInited.Value = true;
        Faults.InvokeHandlers(OnPlayerDataUpdated, "A handler of OnPlayerDataUpdated failed");
        return this;
    }

    public void UpdatePvPBattleInfo(PvPBattleInfoDto dto) => PvPBattleInfo.Update(dto);

    public void UpdateLadder(LadderUpdateDto dto) => LadderStorage.LadderPlayerData.UpdateData(dto);

    static void UpdatePart(string part, Action update) =>
        Faults.RunSafely(update, $"The player's {part} could not be updated");

    static void LogError(string message) => VantorLog.LogError(LogCategory.PLAYER_STATE, message);
}
