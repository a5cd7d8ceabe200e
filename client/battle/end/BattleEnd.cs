namespace Korvo.Battle;

using Korvo.App;
using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.GrindBattles;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>The data for the result screens of a battle, including which buttons they show.</summary>
[DataRoot("BattleEnd")]
public sealed class BattleEnd(
    LadderStorage ladderStorage,
    GrindBattlesStorage grindBattlesStorage,
    ItemFactory itemFactory,
    IPrefsStorageController prefsStorage,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    UnitStorage unitStorage,
    SmallQuestEntity smallQuest = null
)
{
    public const string Win = "Win";
    public const string Lose = "Lose";

    List<ItemBase> _rewards = [];
    List<ItemBase> _oldRewards = [];

    /// <summary>
    /// Whether <see cref="Rewards"/> still returns those of the previous automatic battle. The popup stays open between
    /// two battles, and shows them until it reveals the new ones.
    /// </summary>
    bool _showOldRewards;
    ItemChest _itemChest;
    MissionState _preBattleMissionState;
    IMission _currentMission;
    BattleLogsModel _logsModel;

    // ---- the result ----

    public BattleType BattleType { get; private set; }
    public bool IsAutoBattle { get; private set; }

    /// <summary><see cref="Win"/> or <see cref="Lose"/>; empty until the result is known. In a replay, always Lose.</summary>
    public string BattleResult { get; private set; } = "";
    public bool IsRewardsDoubled { get; private set; }
    public List<BattleExpRewardUnitData> ExpData { get; private set; } = [];
    public List<BattleHealUnitData> HealData { get; private set; } = [];

    public bool IsWin => BattleResult == Win;
    public bool IsPvP => BattleType is BattleType.RATING_PVP or BattleType.DUEL;
    public bool IsReplay => BattleType == BattleType.replay;
    public bool IsCampaignMission => BattleType is BattleType.PVE or BattleType.GRIND;
    public string ResultImageName => "battle_result_" + BattleResult;

    /// <summary>The rewards to show: only the chest if there is one, otherwise all rewards.</summary>
    public List<ItemBase> Rewards
    {
        get
        {
            if (_itemChest != null)
                return [_itemChest];
            if (_showOldRewards)
                return _oldRewards;
            return _rewards;
        }
    }

    public int RewardsCount => Rewards.Count;

    /// <summary>
    /// Whether to show tips, because there is nothing else to show. Rated battles and replays have something else in
    /// their place. In the labyrinth, they would be useless, because the player cannot improve his squad there.
    /// </summary>
    public bool IsNeedShowAdvice =>
        RewardsCount + ExpData.Count + HealData.Count == 0
        && !IsReplay
        && BattleType is not (BattleType.RATING_PVP or BattleType.LABYRINTH);

    /// <summary>
    /// The screen shows at most one of three tips: more stars, training or a better barracks. Training does not help a
    /// hero at the level limit of the barracks (<see cref="PlayerUnit.IsLevelLimitsReached"/>), and a better barracks
    /// does not help a hero at the limit of his stars (<see cref="PlayerUnit.IsMaxLevelReached"/>).
    /// </summary>
    public bool IsStarAdvised => unitStorage.StrongestUnits.Any(hero => hero.IsStarLevelUpAvailable);
    public bool IsTrainingAdvised =>
        !IsStarAdvised && unitStorage.StrongestUnits.Any(hero => !hero.IsLevelLimitsReached);
    public bool IsBarracksAdvised =>
        !IsStarAdvised && !IsTrainingAdvised && unitStorage.StrongestUnits.Any(hero => !hero.IsMaxLevelReached);
    public List<BattleLog> BattleLog => _logsModel?.BattleLog ?? [];

    [Unused]
    public bool IsShowBattleLog => BattleLog.Count > 0 && !IsAutoBattle;

    public void SetData(
        BattleType battleType,
        bool isAutoBattle,
        string battleResult,
        List<ItemBase> rewards,
        bool isRewardsDoubled,
        ItemChest itemChest,
        BattleLogsModel logsModel,
        List<BattleExpRewardUnitData> expData,
        List<BattleHealUnitData> healData,
        MissionState preBattleMissionState
    )
    {
        BattleType = battleType;
        IsAutoBattle = isAutoBattle;
        BattleResult = battleResult;
        IsRewardsDoubled = isRewardsDoubled;
        if (isAutoBattle)
        {
            _oldRewards = _rewards;
            _showOldRewards = true;
        }
        _rewards = rewards.FindAll(item => item.ItemCount != 0);
        _itemChest = itemChest;
        ExpData = expData;
        HealData = healData;
        _logsModel = logsModel;
        _preBattleMissionState = preBattleMissionState;
    }

    public void ShowRealRewards() => _showOldRewards = false;

    /// <summary>Called when the player has opened the chest, so that the other rewards are shown.</summary>
    public void RemoveChest() => _itemChest = null;

    public string GetPveChestEventName() => _itemChest?.OpenChestEvent ?? "";

    // ---- the mission ----

    /// <summary>
    /// Whether the updaters exist that add data to the result: <see cref="MissionBattleEndUpdater"/>, and in a battle
    /// also <see cref="TowerBattleEndUpdater"/> and <see cref="PvPBattleEndUpdater"/>. They are created together, and
    /// have not added anything yet, in spite of the name.
    /// </summary>
    public SpecialReactiveProperty<bool> IsAdditionalDataReceived { get; } = new(false);
    public IMission NextMission { get; set; }

    /// <summary>Whether the player can fight the lost battle again. It has nothing to do with replays.</summary>
    public bool IsCanReplayBattle { get; set; }
    public bool IsCanRepeatGrindBattle { get; set; }
    public bool IsCanStartNextBattle { get; set; }

    /// <summary>
    /// The mission that the player can fight again: that of this battle, which the updaters set, but the current step of
    /// an expedition.
    /// </summary>
    public IMission CurrentMission
    {
        get
        {
            if (IsNeedShowGrindProgress && grindBattlesStorage.CurrentMission is { } step)
                return step;
            return BattleType == BattleType.SMALL_QUEST ? smallQuest?.Mission : _currentMission;
        }
        set => _currentMission = value;
    }

    /// <summary>Whether the battle was a step of an expedition.</summary>
    public bool IsNeedShowGrindProgress => _currentMission?.GetBattleType() == BattleType.GRIND;
    public string MissionName => IsCampaignMission ? CurrentMission?.GetMissionName() ?? "" : "";
    public string FloorName => BattleType == BattleType.TOWER ? CurrentMission?.GetMissionName() ?? "" : "";
    public List<ItemBase> RestartPrice => GetRestartPrice() ?? [];
    public List<ItemBase> NextPrice => NextMission?.Price ?? [];
    public int NextEnemiesPower =>
        NextMission switch
        {
            BaseMission mission => mission.Power,
            TowerMissionData floor => floor.EnemiesPower,
            _ => 0,
        };

    /// <summary>The power of the heroes that the player can send into the next battle.</summary>
    public int NextUnitsPower =>
        NextMission switch
        {
            BaseMission mission => mission.UnitsPower,
            TowerMissionData floor => floor.UnitsPower,
            _ => 0,
        };

    List<ItemBase> GetRestartPrice()
    {
        if (IsAutoBattle)
            return CurrentMission?.AutoBattlePrice;
        return BattleType == BattleType.SMALL_QUEST ? smallQuest?.BattlePrice : CurrentMission?.Price;
    }

    // ---- the ladder ----

    public AccountLadderState PrebattleCalibrationState { get; set; }
    public LadderLeague PreBattleLadderLeague { get; set; }

    /// <summary>The leagues before and after a promotion or relegation; null if there was none.</summary>
    public LadderLeague PreviousTier { get; set; }
    public LadderLeague NextTier { get; set; }
    public LadderLeague CalibratedTier { get; set; }
    public List<ItemBase> ChangeTierReward { get; set; } = [];
    public int RatingStart { get; set; }
    public int RatingEnd { get; set; }
    public bool IsShowTierChange { get; set; }
    public bool IsTierUp { get; set; }
    public bool IsCalibrationEnd { get; set; }
    public bool IsCalibrationEarlyEnd { get; set; }
    public bool IsChestRewardCollected { get; set; }

    public LadderLeague ReachedTier => CalibratedTier ?? NextTier;
    public List<LadderLeague> Leagues => ladderStorage.LadderSeasonData.LadderLeagues;
    public LadderPlayerData Standing => ladderStorage.LadderPlayerData;

    /// <summary>Whether the screen needs space for a progress bar.</summary>
    [Unused]
    public bool IsNeedUseIndent =>
        IsNeedShowGrindProgress
        || IsPvP
            && (PrebattleCalibrationState != AccountLadderState.RANKING || IsCalibrationEarlyEnd || IsCalibrationEnd);

    // ---- buttons ----

    /// <summary>Whether buttons can be shown: true when the opening animation has finished.</summary>
    public bool IsShowBattleButtons { get; set; }

    /// <summary>Whether this victory has reached a stage whose content must be downloaded first.</summary>
    public bool IsNeedShowDownloadContentWarningButton =>
        IsShowBattleButtons && IsWin && WasMissionNew && HasMissionReachedNewStage;

    /// <summary>
    /// Whether the player had not won this campaign mission or floor of the tower before. Floors cannot be repeated.
    /// </summary>
    bool WasMissionNew =>
        BattleType == BattleType.TOWER || BattleType == BattleType.PVE && _preBattleMissionState == MissionState.Active;

    bool HasMissionReachedNewStage
    {
        get
        {
            var stage = clientConfigs.Value.StagesConfig.GetNextStage(CurrentMission?.MissionId, builtBuilding: "");
            return stage != null && stage.Id > prefsStorage.GetInt(PlayerPrefsConst.PLAYER_STAGE, 0);
        }
    }

    /// <summary>
    /// Whether the download can start. The player must open a chest first, because the game restarts for the download.
    /// </summary>
    public bool IsShowDownloadButton => IsNeedShowDownloadContentWarningButton && _itemChest == null;
    public bool IsChestReady =>
        !IsChestRewardCollected
        && IsShowBattleButtons
        && IsPvP
        && ladderStorage.LadderPlayerData.IsChestRewardAvailable;
    public bool IsPveMissionHaveChest => IsShowBattleButtons && _itemChest != null;
    public bool IsShowNextBattleButton =>
        !IsNeedShowDownloadContentWarningButton && IsShowBattleButtons && IsCanStartNextBattle && _itemChest == null;

    /// <summary>The text key of the close button. In the labyrinth, the player continues instead of leaving.</summary>
    public string WayOutKey => BattleType == BattleType.LABYRINTH ? "labyrinth.go_on" : "battle_result.leave";

    /// <summary>
    /// Whether to show the close button. The player must first open his chest and see his new league. A replay can be
    /// closed at once, before the opening animation has finished.
    /// </summary>
    public bool IsGoToCity =>
        !IsShowTierChange
        && (
            IsReplay
            || !IsNeedShowDownloadContentWarningButton && IsShowBattleButtons && !IsChestReady && _itemChest == null
        );
    public bool IsShowNextPVPBattleButton =>
        BattleType == BattleType.RATING_PVP && !IsShowTierChange && IsShowBattleButtons && !IsChestReady;
    public bool IsShowRepeatGrindButton => IsShowBattleButtons && IsCanRepeatGrindBattle;
    public bool IsShowReplayBattleButton =>
        !IsNeedShowDownloadContentWarningButton && IsShowBattleButtons && IsCanReplayBattle;

    /// <summary>
    /// Whether to show the button for the new league. After the ladder's chest, it appears when the ladder's new data
    /// has arrived.
    /// </summary>
    public bool IsShowTierChangeButton =>
        IsShowBattleButtons && IsShowTierChange && !ladderStorage.LadderPlayerData.IsChestRewardAvailable;
    public bool IsShowLogsButton => IsShowBattleButtons && _logsModel is { IsShowClientsLogs: true };

    // ---- missed rewards ----

    /// <summary>The rewards that did not drop, or for which the player had no storage space.</summary>
    public List<ItemBase> MissedRewards { get; } = [];
    public bool IsContainMissedRewards => MissedRewards.Count > 0;

    /// <summary>The rewards of the next battle for which the player has no storage space.</summary>
    public List<ItemBase> PossibleMissedRewards
    {
        get
        {
            if (BattleType != BattleType.RATING_PVP)
                return CurrentMission?.PossibleMissedRewards;
            return PrebattleCalibrationState == AccountLadderState.PLAYING
                ? ladderStorage.LadderPlayerData.LeagueData?.PossibleMissedRewards
                : null;
        }
    }
    public bool IsContainPossibleMissedRewards => PossibleMissedRewards is { Count: > 0 };

    /// <summary>Whether to show the notes about these rewards. Each note decides itself if it is visible.</summary>
    public bool IsNeedShowWarningBlock => IsContainMissedRewards || IsContainPossibleMissedRewards;

    /// <summary>
    /// The <see cref="PossibleMissedRewards"/> that would be lost. Gear is never lost, because a full storage still
    /// accepts it.
    /// </summary>
    public List<ItemBase> RewardsAtRisk => PossibleMissedRewards?.FindAll(item => !item.ItemType.IsPiece) ?? [];
    public bool IsAnyRewardAtRisk => RewardsAtRisk.Count > 0;

    /// <summary>
    /// The rewards that this battle could bring; null if there is no mission. Not those of <see cref="CurrentMission"/>,
    /// which may already be the next step of an expedition.
    /// </summary>
    List<ItemBase> ExpectedRewards
    {
        get
        {
            if (BattleType != BattleType.RATING_PVP)
                return CurrentMission == null ? null : _currentMission?.Reward;
            return PrebattleCalibrationState == AccountLadderState.RANKING
                ? null
                : PreBattleLadderLeague?.GuranteedRewards;
        }
    }

    /// <summary>Called before each automatic battle. All others have their own <see cref="BattleEnd"/>.</summary>
    public void ClearPreviousMissedRewards() => MissedRewards.Clear();

    /// <summary>Adds the expected rewards that the player has not received to <see cref="MissedRewards"/>.</summary>
    public void CheckMissedRewards()
    {
        // The contents of a chest are granted even beyond the storage limits.
        if (_itemChest != null)
            return;

        foreach (var expected in ExpectedRewards?.Where(item => item.ItemCount != 0) ?? [])
        {
            var received = _rewards.Find(item => item.ItemId == expected.ItemId);
            if (received == null)
            {
                MissedRewards.Add(expected);
                continue;
            }

            // If the storage is almost full, a part of a resource can be lost. Coins have no storage limit.
            bool hasStorageLimit = expected.ItemId != PlayerCurrencies.SOFT;
            if (hasStorageLimit && expected is PlayerChanceCurrency resource && received.ItemCount < resource.MinCount)
                MissedRewards.Add(CreateMissedReward(resource, (int)received.ItemCount));
        }
    }

    ItemBase CreateMissedReward(PlayerChanceCurrency expected, int received) =>
        itemFactory.GetItem(
            new ChanceShortItemDto
            {
                Item = expected.ItemType.Of(expected.ItemId, expected.ItemCount),
                DropChance = 1,
                MinCount = expected.MinCount - received,
                MaxCount = expected.MaxCount - received,
            }
        );
}
