namespace Korvo.GrindBattles;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// The selected expedition: its difficulty, and how far the player is on its reward track. An expedition has several
/// levels, each with a mission, and one reward track for all of them. The other part of this class plans expeditions
/// for missing materials.
/// </summary>
public sealed partial class GrindBattlesStorage(
    DynamicConfig config,
    CampaignStorage campaignStorage,
    CacheDataController cache,
    UIMessenger uiMessenger,
    ItemFactory itemFactory,
    PlayerCurrencies playerCurrencies,
    FastGrindLogic fastGrindLogic
)
{
    string _currentMissionId;

    /// <summary>Whether <see cref="SetCurrentGrind"/> was called since the game was started.</summary>
    bool _storageFilled;

    public FastGrindLogic FastGrindLogic => fastGrindLogic;
    public List<ItemBase> CachedUnavailableItems => fastGrindLogic.CachedUnavailableItems;

    [Unused]
    public int BuyItemsCount => fastGrindLogic.BuyItemsCount;

    [Unused]
    public List<ItemBase> BuyPrice => fastGrindLogic.BuyPrice;

    /// <summary>The selected expedition; empty if there is none.</summary>
    public string CurrentGrindId { get; private set; } = "";

    /// <summary>
    /// The mission of the selected level. Only set to null from outside, by a popup that finds no mission.
    /// </summary>
    public BaseMission CurrentMission { get; set; }

    /// <summary>The index of the selected level, from 0 for the easiest.</summary>
    public int CurrentMissionDifficulty { get; private set; }
    public bool IsLastAutoBattle { get; set; }

    /// <summary>The steps of the reward track, which count the victories on all levels.</summary>
    public List<ItemGrindBattleProgress> ProgressItems { get; private set; } = [];

    /// <summary>The levels of the expedition, and which of them are open.</summary>
    public GrindMissionProgression CurrentProgress => campaignStorage.GetGrindProgress(CurrentGrindId);

    /// <summary>
    /// The steps of the reward track, without the first entry of the table, which is only the starting point.
    /// </summary>
    public List<GrindBattleProgressionDTO> CurrentGrindConfig =>
        config.GrindBattleProgressions.GetValueOrDefault(CurrentGrindId)?.Skip(1).ToList();

    [Unused]
    public bool IsCurrentMissionFirst => CurrentMissionDifficulty == 0;

    [Unused]
    public bool IsCurrentMissionLast => CurrentMissionDifficulty == CurrentProgress?.LevelsMissionId.Count - 1;
    public bool IsCurrentMissionLocked =>
        !Levels.Exists(level => level.IsUnlocked && level.MissionId == _currentMissionId);

    [Unused]
    public string LastAvailableDifficultyKey => DifficultyLocalizations.Get(GetLastAvailableDifficulty());
    public string DifficultLocalizationKey => DifficultyLocalizations.Get(CurrentMissionDifficulty);
    public string DifficultyIcon => DifficultyLocalizations.GetIcon(CurrentMissionDifficulty);
    public AutoBattleProbability AutoBattleProbability => CalculateProbability();

    public int WinsCount => GetWinsCount();
    public float NormalizedCurrentProgress => GetNormalizedCurrentProgress();
    public ItemGrindBattleProgress NextProgressItem => GetNextProgressItem();
    public bool IsAllProgressCompleted =>
        ProgressItems.LastOrDefault()?.Status == ItemGrindBattleProgress.ProgressStatus.Completed;
    public bool IsNeedShowProgressPointer => WinsCount >= 1 && !IsAllProgressCompleted;

    /// <summary>
    /// Whether the reward track is locked: the expedition is locked, or the player has selected an open level that is
    /// not the hardest one.
    /// </summary>
    public bool ProgressLocked
    {
        get
        {
            if (CurrentProgress is not { } progress)
                return false;
            bool isLevelClosed = Levels.Find(level => level.MissionId == _currentMissionId) is { IsUnlocked: false };
            return !progress.IsUnlocked || !isLevelClosed && _currentMissionId != HardestOpenMissionId;
        }
    }

    List<GrindMissionInfo> Levels => CurrentProgress?.LevelsMissionId ?? [];

    /// <summary>Empty while the expedition is locked. Its screen then shows the selected level as locked.</summary>
    string HardestOpenMissionId => Levels.FindLast(level => level.IsUnlocked)?.MissionId ?? "";

    /// <summary>
    /// Selects the mission's expedition. If <paramref name="forceSetMission"/> is false, selects the level that the
    /// player fought last instead of this mission.
    /// </summary>
    /// <param name="mission">A mission of an expedition.</param>
    public void SetCurrentGrind(BaseMission mission, bool forceSetMission)
    {
        _storageFilled = true; // TrySetCurrentAfterBattleGrind must not replace the player's selection.
        if (config.FindExpedition(mission.ID) is { } grindId)
        {
            CurrentGrindId = grindId;
            _currentMissionId = forceSetMission ? mission.ID : FindLastLevel() ?? mission.ID;
        }
        CurrentMissionDifficulty = GetDifficulty(_currentMissionId);

        var selectedMission = mission;
        if (_currentMissionId != mission.ID && TryGetMission(_currentMissionId, out var lastMission))
            selectedMission = lastMission;
        ApplySelection(selectedMission);
    }

    /// <summary>
    /// Finds the level that the player fought last. Returns null if there is no record about the expedition yet.
    /// </summary>
    string FindLastLevel()
    {
        var statistic = campaignStorage.GetGrindStatistic(CurrentGrindId);
        if (statistic == null)
            return null;

        // There may be no battle yet, or a step of the reward track may have replaced the mission since.
        string lastMissionId = statistic.LastMissionId;
        bool isMissing = CurrentProgress != null && !Levels.Exists(level => level.MissionId == lastMissionId);
        return isMissing ? HardestOpenMissionId : lastMissionId;
    }

    /// <summary>Selects the expedition of a battle that was started before the game was restarted.</summary>
    public void TrySetCurrentAfterBattleGrind(string missionId)
    {
        if (!_storageFilled && TryGetMission(missionId, out var mission))
            SetCurrentGrind(mission, forceSetMission: true);
    }

    /// <param name="difficulty">Counts from 1, like <see cref="GrindMissionInfo.Difficulty"/>.</param>
    public void SetFastGrindMission(BaseMission mission, int difficulty, string grindId)
    {
        CurrentGrindId = grindId;
        _currentMissionId = mission.ID;
        CurrentMissionDifficulty = difficulty - 1;
        ApplySelection(mission);
    }

    /// <summary>Selects the next or the previous level. The first level follows the last one.</summary>
    public void SetNextGrindMission(bool prev)
    {
        var levels = Levels;
        if (levels.Count == 0)
            return;

        // One step back is as many steps forward as there are other levels.
        int steps = prev ? levels.Count - 1 : 1;
        CurrentMissionDifficulty = (GetDifficulty(_currentMissionId) + steps) % levels.Count;
        _currentMissionId = levels[CurrentMissionDifficulty].MissionId;
        if (TryGetMission(_currentMissionId, out var mission))
            Select(mission);
        UpdateScreen();
    }

    /// <summary>Updates the mission of the current level, because a step of the reward track can replace it.</summary>
    public void UpdateCurrentMission()
    {
        if (string.IsNullOrEmpty(_currentMissionId))
            return;

        var level = Levels.ElementAtOrDefault(CurrentMissionDifficulty);
        string missionId = level?.MissionId ?? "";
        if (missionId == _currentMissionId)
            return;

        _currentMissionId = missionId;
        if (TryGetMission(missionId, out var mission))
            Select(mission);
    }

    public void SetLastBattleType(bool isAutoBattle) => IsLastAutoBattle = isAutoBattle;

    /// <summary>Whether the ids of both missions contain the id of the same expedition.</summary>
    public bool InOneGrind(string missionId1, string missionId2) =>
        missionId1 != null
        && missionId2 != null
        && config.GrindBattleProgressions.Keys.Any(id => missionId1.Contains(id) && missionId2.Contains(id));

    /// <summary>Whether the mission is the first one of its expedition. The map only shows this mission.</summary>
    /// <param name="template">The id of the expedition if the result is true, otherwise null.</param>
    public bool IsFirstGrind(string missionId, out string template)
    {
        string grindId = config.FindExpedition(missionId);
        bool isFirst =
            grindId != null && config.GrindBattleProgressions[grindId]?.FirstOrDefault()?.MissionId == missionId;
        template = isFirst ? grindId : null;
        return isFirst;
    }

    /// <summary>Finds a mission by its id, first in the selected campaign and then in all others.</summary>
    public bool TryGetMission(string missionId, out BaseMission mission)
    {
        mission =
            campaignStorage.CurrentRegion?.CurrentCampaign?.GetMission(missionId)
            ?? campaignStorage.FindMissionByName(missionId);
        return mission != null;
    }

    public bool RequiredBreadIsAvailable() =>
        CurrentMission?.BreadPrice is not { } bread || playerCurrencies.IsHave(bread.ItemId, bread.ItemCount);

    public AutoBattleProbability CalculateProbability() =>
        CurrentMission?.GetAutoBattleProbability() ?? AutoBattleProbability.Fail;

    public int GetDifficulty(string missionId) => Math.Max(Levels.FindIndex(level => level.MissionId == missionId), 0);

    [Unused]
    public int GetLastAvailableDifficulty() => Math.Max(Levels.FindLastIndex(level => level.IsUnlocked), 0);

    /// <summary>Returns the number of wins, but not more than the last step requires.</summary>
    public int GetWinsCount() =>
        Math.Min(
            ProgressItems.LastOrDefault()?.Requirements ?? 0,
            campaignStorage.GetGrindStatistic(CurrentGrindId)?.WinCount ?? 0
        );

    public ItemGrindBattleProgress GetNextProgressItem() => ProgressItems.Find(step => step.Requirements > WinsCount);

    /// <summary>The number of wins for the last step that the player has reached, and for the next step.</summary>
    public (int Low, int High) GetCurrentWinRange()
    {
        int low = ProgressItems.TakeWhile(step => step.Requirements <= WinsCount).LastOrDefault()?.Requirements ?? 0;
        return (low, NextProgressItem?.Requirements ?? low);
    }

    public float GetNormalizedCurrentProgress()
    {
        var (low, high) = GetCurrentWinRange();
        return high == low ? 1 : (float)(WinsCount - low) / (high - low);
    }

    void ApplySelection(BaseMission mission)
    {
        ProgressItems = [.. (CurrentGrindConfig ?? []).Select(itemFactory.GetItem)];
        Select(mission);
        UpdateScreen();
    }

    void Select(BaseMission mission)
    {
        CurrentMission = mission;
        cache.AddCacheData(UIConst.SELECTED_CAMPAIGN_MISSION_CACHE_NAME, mission);
    }

    void UpdateScreen() => uiMessenger.Raise(UIEvents.UIEventsName.UPDATE_MISSION_SCREEN);
}
