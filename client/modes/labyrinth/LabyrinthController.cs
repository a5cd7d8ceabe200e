namespace Korvo.Game.Labyrinth;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Net;
using Korvo.SceneManagment;
using Korvo.Settings.Content;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The current run through the labyrinth, and the player's way in and out. Other parts of this class send requests and
/// analytics.
/// </summary>
[DataRoot("LabyrinthController")]
public sealed partial class LabyrinthController(
    UIMessenger uiMessenger,
    RemoteCommunication remoteCommunication,
    LabyrinthEntity.Factory entityFactory,
    ItemHelper itemHelper,
    RewardModel rewardModel,
    IReadOnlyReactiveProperty<LoadingWindow> loadingWindow,
    SpecialReactiveProperty<LabyrinthConstructor> dungeonInScene,
    SceneManager sceneManager,
    TimerController timerController,
    UnitStorage unitStorage,
    RequirementsController requirements,
    Lazy<Player> player,
    Lazy<BattleStarterController> battleStarter,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
) : IInitializable, IDisposable
{
    const string Timer = "LabyrinthFakeTimer";
    const string AvatarKey = "labyrinth_avatar";
    const string NoAvatar = "unknown;unknown";
    const string SceneName = "Scene_Labyrinth";
    const float TimeToShowLoading = 0.05f;
    const float TimeToHideLoading = 0.25f;

    readonly CompositeDisposable _subscriptions = new();
    readonly AsyncOperationList _asyncOperationList = new();
    LabyrinthData _labyrinthData;
    ABTestGroupsConfig.LabyrinthOpenData _labyrinthOpenData;

    /// <summary>True while the squad is walking to a cell.</summary>
    bool _isCellSelectDisabled;

    /// <summary>Raised when the server has sent a new state, or when the countdown of the run has ended.</summary>
    public event Action<LabyrinthData> OnLabyrinthUpdated;
    public event Action OnLabyrinthCellsUpdated;

    /// <summary>Null until the server has sent a run.</summary>
    public LabyrinthEntity LabyrinthEntity { get; private set; }
    public bool IsLabyrinthExist => _labyrinthData is { IsLabyrinthDisabled: false };
    public int LabyrinthSecondsLeft => IsLabyrinthExist ? LabyrinthEntity.FakeSecondsLeft : 0;

    /// <summary>
    /// The heroes who would enter the labyrinth now: the strongest ones. The server selects them by the same rule.
    /// </summary>
    public List<PlayerUnit> ReadyHeroes => [.. unitStorage.StrongestUnits];

    /// <summary>
    /// The recruits in the cell that the squad has entered. The player may have tapped another cell since.
    /// </summary>
    public List<LabyrinthUnit> OfferedUnits =>
        (LabyrinthEntity?.GetActiveCell() as SquadLabyrinthCell)?.CellUnits ?? [];

    /// <summary>The bounties from which the player must choose one, in the cell that the squad has entered.</summary>
    public List<BountyEntity> OfferedBounties =>
        (LabyrinthEntity?.GetActiveCell() as RelicLabyrinthCell)?.Bounties ?? [];

    /// <summary>
    /// Null while the scene of the labyrinth is not loaded. It is loaded together with the town and with each battle.
    /// </summary>
    LabyrinthConstructor Dungeon => dungeonInScene.Value.OrNull();

    public void Initialize()
    {
        Subscribe(TRY_OPEN_LABYRINTH, TryOpen);
        Subscribe(LABYRINTH_ENTER_CONFIRM, () => ShowLoading(() => StartLabyrynth(OpenView)));
        Subscribe(TRY_REFRESH_LABYRINTH, ReloadLabyrinth);
        Subscribe(TRY_OPEN_LABYRINTH_AFTER_BATTLE, ReturnFromBattle);

        void Subscribe(string message, Action handler) =>
            _subscriptions.Add(uiMessenger.Subscribe(message, _ => handler()));
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _asyncOperationList.Dispose();
    }

    // ---- updates from the server ----

    public void UpdateData(LabyrinthData record)
    {
        _labyrinthData = record;
        if (!record.IsLabyrinthDisabled)
        {
            // The client computes the size of the grid itself. Positions count from 1. RowCount is the number of columns,
            // and ColumnCount the number of rows.
            record.RowCount = (record.Cells ?? []).Select(cell => cell.PosX).DefaultIfEmpty().Max();
            record.ColumnCount = (record.Cells ?? []).Select(cell => cell.PosY).DefaultIfEmpty().Max();

            if (LabyrinthEntity is { IsStarted: true } run && run.Uid == record.Uid)
            {
                UpdateCells(record.Cells);
                run.UpdateTime(record.FinishDate);
                run.UpdateUnits(record.UsedCharacters);
                run.UpdateBounties(record.ActiveBounties);
            }
            else
            {
                LabyrinthEntity = entityFactory.Create(record);
            }
            ChooseAvatar(record);
        }
        RestartTimer();
        OnLabyrinthUpdated?.Invoke(record);
    }

    void UpdateCells(List<LabyrinthCellDto> cells)
    {
        var before = LabyrinthEntity.GetCurrentCell();
        LabyrinthEntity.UpdateCellStatuses(cells);
        if (LabyrinthEntity.GetCurrentCell() != before)
            LabyrinthEntity.PreviousCell = before;
        OnLabyrinthCellsUpdated?.Invoke();
    }

    void RestartTimer()
    {
        timerController.StopTimer(Timer);
        int seconds = LabyrinthSecondsLeft;
        if (seconds > 0)
            timerController.AddTimer(Timer, seconds, _ => OnLabyrinthUpdated?.Invoke(_labyrinthData));
    }

    /// <summary>
    /// Selects the strongest hero as the leader. The leader does not change if a stronger hero joins.
    /// </summary>
    void ChooseAvatar(LabyrinthData record)
    {
        string[] stored = Prefs.GetString(AvatarKey, NoAvatar).Split(';');
        if (stored is [var runId, var heroId, ..] && runId == record.Uid)
        {
            LabyrinthEntity.SetAvatarUnit(heroId);
            return;
        }
        if (!record.IsStarted)
            return;

        var heroes = (record.UsedCharacters ?? []).Where(unit => unit.TemplateId.Contains("hero"));
        var leader = heroes.MaxBy(unit => unit.GearScore);
        if (leader == null)
            return;

        Prefs.Set(AvatarKey, $"{record.Uid};{leader.Id}");
        LabyrinthEntity.SetAvatarUnit(leader.Id);
    }

    // ---- unlocking ----

    [Unused]
    public bool IsUnlockRequirementComplete => GetMissionRequirementStatus();

    [Unused]
    public string LabyrinthOpenLocale => OpenData?.UnlockDescriptionLocale;

    ABTestGroupsConfig.LabyrinthOpenData OpenData =>
        _labyrinthOpenData ??= FindOpenData(clientConfigs.Value.ABTestGroupsConfig);

    public string GetRequirementMissionId() => OpenData?.MissionId;

    public bool GetMissionRequirementStatus() =>
        requirements.IsRequirementsCompleted(ItemType.MISSION.Of(GetRequirementMissionId()));

    ABTestGroupsConfig.LabyrinthOpenData FindOpenData(ABTestGroupsConfig groups) =>
        player.Value.AccountInfo.ABtestGroups.Select(groups.GetLabyrinthOpenData).FirstOrDefault(found => found != null)
        ?? groups.LabyrinthOpenDatas.FirstOrDefault();

    // ---- entering and returning ----

    void TryOpen()
    {
        if (!IsLabyrinthExist)
            return;
        if (_labyrinthData.IsStarted)
        {
            OpenView(isStarted: true);
            return;
        }

        // The popup for unarmed heroes leads to the barracks, where the player can arm them.
        bool isAnyHeroUnarmed = unitStorage.JoinedUnits.Exists(hero => hero.WeaponType == ArtifactType.Unarmed);
        uiMessenger.Raise(isAnyHeroUnarmed ? SHOW_ENTER_LABYRINTH_NO_HEROES : SHOW_ENTER_LABYRINTH_CONFIRM);
    }

    void OpenView(bool isStarted)
    {
        if (!isStarted || Dungeon == null)
        {
            HideLoading(delay: 0);
        }
        else if (Dungeon.IsCreated)
        {
            // Undoes moves that the server has not confirmed, because the reply may have been lost with the connection.
            foreach (var cell in LabyrinthEntity.LabyrinthCellsList.Where(cell => cell.IsNear))
                Dungeon.UndoMove(cell);
            ShowDungeon();
        }
        else
        {
            ShowLoading(() => Clock.After(TimeToShowLoading, BuildAndShow, unscaled: true));
        }

        void BuildAndShow() => BuildDungeon(ShowDungeon);

        void ShowDungeon()
        {
            uiMessenger.Raise(SHOW_LABYRYNTH_NODE);
            HideLoading(TimeToHideLoading);
        }
    }

    void ReloadLabyrinth()
    {
        if (IsLabyrinthExist)
            ShowLoading(() => StartLabyrynth(OnStarted));

        void OnStarted(bool isStarted)
        {
            if (isStarted)
                BuildDungeon(() => HideLoading(delay: 0));
            else
                HideLoading(delay: 0);
        }
    }

    void ReturnFromBattle()
    {
        if (!IsLabyrinthExist || LabyrinthEntity.IsLabyrinthEnded || !_labyrinthData.IsStarted)
        {
            uiMessenger.Raise(SHOW_ACTIVITIES_SCREEN_NODE);
            ShowLabyrinthOver();
            return;
        }

        // The enemies stay silhouettes until the screen has opened.
        foreach (var cell in AvailableBattles)
            cell.IsForceShowDarkUnit = true;
        TryOpen();
    }

    /// <summary>
    /// Explains that the run is over. Otherwise, the player would not know why another screen has opened.
    /// </summary>
    public void ShowLabyrinthOver() => Error.ShowLightError("error_labyrinth_over");

    /// <summary>Reveals the enemies that the squad can reach. Called when the labyrinth's screen has opened.</summary>
    public void ClearForceShowDarkUnitStatus()
    {
        var hidden = AvailableBattles.Where(cell => cell.IsForceShowDarkUnit).ToList();
        foreach (var cell in hidden)
            cell.IsForceShowDarkUnit = false;
        if (hidden.Count > 0)
            OnLabyrinthCellsUpdated?.Invoke();
    }

    IEnumerable<BattleLabyrinthCell> AvailableBattles =>
        LabyrinthEntity
            ?.LabyrinthCellsList.OfType<BattleLabyrinthCell>()
            .Where(cell => cell.CellState == CellState.Available)
        ?? [];

    void BuildDungeon(Action onCreated)
    {
        var dungeon = Dungeon;
        if (dungeon == null)
        {
            HideLoading(delay: 0); // The player has switched to another scene.
            return;
        }

        sceneManager.SetActiveScene(SceneName);
        dungeon.CreateLabyrynth(_asyncOperationList, onCreated);
    }

    void ShowLoading(Action onShown)
    {
        if (loadingWindow.Value.OrNull() is { } window)
            window.ShowWindow(duration: 0, onShown);
        else
            onShown();
    }

    /// <summary>Hides the loading window. Does nothing if the window is not visible.</summary>
    void HideLoading(float delay)
    {
        if (delay > 0)
            Clock.After(delay, () => HideLoading(delay: 0), unscaled: true);
        else if (loadingWindow.Value.OrNull() is { Object.ActiveSelf: true } window)
            window.HideWindow(duration: 0, onComplete: null);
    }
}
