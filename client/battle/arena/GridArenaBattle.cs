namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.App;
using Korvo.Battle.BattleSlot;
using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The board of a battle. Marks where heroes can stand, a dragged hero's path, and spell targets.</summary>
public sealed partial class GridArenaBattle : GridArenaBase
{
    /// <summary>The template for the cells of debug battles, instead of the usual one.</summary>
    [Authored]
    ContentReference _debugPref;

    /// <summary>The glow under the hero who is being placed.</summary>
    [Authored]
    ParticleSystem _gridGlow;

    /// <summary>The cells on which the tutorial allows heroes; empty if it allows all.</summary>
    readonly List<GridPosition> _tutorialCells = [];
    ResourceTask<Template> _cellTemplate;
    WorldGrid _worldGrid;
    RendererSettingsController _rendererSettingsController;

    /// <summary>Whether a hero is being dragged over a cell on which he can stand.</summary>
    bool _isCursorOnBattleField;

    /// <summary>Raised when the cells of a map have been created.</summary>
    public event Action OnUpdated;

    public override List<CellControllerBase> CurrentGrid { get; } = [];

    [Inject]
    void Construct(
        BattleMessenger battleMessenger,
        SpellBattleSlotController spellBattleSlotController,
        WorldGrid worldGrid,
        BattleEventsController battleEventsController,
        RendererSettingsController rendererSettingsController,
        BattleInviteCallbackModel invite
    )
    {
        if (invite.Debug)
            Pref = _debugPref;
        _worldGrid = worldGrid;
        _rendererSettingsController = rendererSettingsController;
        _spellBattleSlotController = spellBattleSlotController;
        _battleEventsController = battleEventsController;
        battleMessenger.Subscribe<ShowCellsStatusSignal>(ShowCellsStatus).AddTo(Object);
        battleMessenger.Subscribe<ClearCellsSignal>(ClearCells).AddTo(Object);
        battleMessenger.Subscribe<BattleStatusSignal>(BattleStatusChanged).AddTo(Object);
        battleMessenger.Subscribe<ShowPreliminaryPathSignal>(ShowPath).AddTo(Object);
        battleMessenger.Subscribe<HidePreliminaryPathSignal>(_ => HidePath()).AddTo(Object);
        battleMessenger.Subscribe<SpellCastedSignal>(OnSpellCasted).AddTo(Object);
        battleMessenger.Subscribe<AddCastSignal>(OnCastAdded).AddTo(Object);
    }

    protected override void Destroyed()
    {
        SetSpellMarksEnabled(false);
        HidePath();
        _defaultPool?.Dispose();
    }

    public GridPosition GetCellPosition(Vector3 worldPosition) => _worldGrid.GetCellPosition(worldPosition);

    /// <summary>Calls back when the template of the cells has loaded, or at once if it already has.</summary>
    public void WhenReady(Action onReady)
    {
        _cellTemplate ??= ResourceManager.Instance.Load<Template>(Pref).AddTo(Object);
        if (_cellTemplate.Handle.IsValid() && _cellTemplate.Handle.Status == ContentStatus.Succeeded)
            onReady();
        else
            _cellTemplate.OnLoadComplete += task =>
            {
                if (IsAlive && task.Handle.Result != null)
                    onReady();
            };
    }

    public void Spawn(BattleMapSettings mapSettings)
    {
        for (int i = _cellsParent.ChildCount - 1; i >= 0; i--)
            _cellsParent.Children[i].Object.Destroy();
        CurrentGrid.Clear();

        var template = _cellTemplate.Handle.Result;
        int width = mapSettings.MapWidth;
        for (int row = 0; row < mapSettings.MapHeight; row++)
        for (int column = 0; column < width; column++)
        {
            var cell = template.Instantiate(new(_cellsParent)).GetComponent<CellControllerBase>();
            // Columns and rows run in the negative directions. WorldGrid computes the same positions.
            cell.Transform.LocalPosition = new Vector3(column, 0, row) * -mapSettings.CellSizeModed;
            cell.Transform.LocalScale = new(mapSettings.CellSize);
            cell.X = mapSettings.IsReflected ? width - 1 - column : column;
            cell.Y = row;
            cell.Type = mapSettings.BattleMapGrid[cell.X][row];
            CurrentGrid.Add(cell);
        }

        SetProps(mapSettings.VisualProps, mapSettings.IsReflected);
        OnUpdated?.Invoke();
    }

    protected override void AllPropsLoaded()
    {
        _rendererSettingsController.SetShadowSettings();
        VantorLog.Log(LogCategory.BATTLE, "Props loading complete");
    }

    public void SetDefaultCellsStatus() => UpdateCells(ghostCell: WorldGrid.NoCell);

    /// <summary>
    /// Updates the marks that show where heroes can stand. Skips cells that the tutorial does not allow, because
    /// <see cref="SetTutorialCells"/> has removed their marks.
    /// </summary>
    /// <param name="ghostCell">The cell under the dragged hero.</param>
    void UpdateCells(GridPosition ghostCell)
    {
        foreach (var cell in CurrentGrid)
            if (IsAllowedByTutorial(cell.Cell))
                cell.SetCellStatus(ghostCell);
    }

    void ShowCellsStatus(ShowCellsStatusSignal signal)
    {
        UpdateCells(signal.GhostCell);
        if (!signal.IsPlayerPoint)
        {
            if (_gridGlow.IsPlaying)
                HidePath();
            _gridGlow.Stop();
            _isCursorOnBattleField = false;
        }
        else if (!IsAllowedByTutorial(signal.GhostCell))
        {
            _gridGlow.Stop();
        }
        else if (GetCell(signal.GhostCell) is { } ghostCell)
        {
            _gridGlow.Transform.Position = ghostCell.Transform.Position;
            _isCursorOnBattleField = true;
            if (!_gridGlow.IsPlaying)
                _gridGlow.Play();
        }
    }

    void ClearCells(ClearCellsSignal signal)
    {
        _isCursorOnBattleField = false;
        _gridGlow.Stop();
        SetDefaultCellsStatus();
        HidePath();
    }

    void BattleStatusChanged(BattleStatusSignal signal)
    {
        SetSpellMarksEnabled(signal.BattleStatus == BattleStatus.Update);
        foreach (var cell in CurrentGrid)
            cell.BattleStatusUpdate(signal.BattleStatus);
        // Shows again where heroes can stand, because the next round may use the same board.
        if (signal.BattleStatus == BattleStatus.WaitingForOpponent)
            SetDefaultCellsStatus();
    }

    // ---- the tutorial ----

    bool IsAllowedByTutorial(GridPosition cell) => _tutorialCells.Count == 0 || _tutorialCells.Contains(cell);

    [Unused]
    IEnumerable<CellControllerBattle> BattleCells => CurrentGrid.OfType<CellControllerBattle>();

    [Unused]
    public void SetTutorialCells(IEnumerable<Vector2> cells)
    {
        ClearTutorialCells();
        _tutorialCells.AddRange(cells.Select(ToCell));
        foreach (var cell in BattleCells)
            if (_tutorialCells.Contains(cell.Cell))
                cell.StartTutorialAnimation();
            else if (cell.Type == CellType.FriendlySpawn)
                cell.ClearStatus();
    }

    [Unused]
    public void ClearTutorialCells()
    {
        _tutorialCells.Clear();
        foreach (var cell in BattleCells)
            cell.StopTutorialAnimation();
        SetDefaultCellsStatus();
    }

    [Unused]
    public void AnimateObstacleCells()
    {
        foreach (var cell in BattleCells.Where(cell => cell.IsObstacle))
            cell.StartObstacleAnimation();
    }

    [Unused]
    public void ClearFriendlyCells()
    {
        foreach (var cell in CurrentGrid.Where(cell => cell.Type == CellType.FriendlySpawn))
            cell.ClearStatus();
    }

    static GridPosition ToCell(Vector2 point) => new((int)point.X, (int)point.Y);
}
