namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.App;
using Korvo.Const.Battle;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>A cell of a battle. Before a fight, its colour shows whether a hero can be placed there.</summary>
public sealed class CellControllerBattle : CellControllerBase
{
    const string BaseColor = "_BaseColor";
    const float FadeSeconds = 0.5f;

    /// <summary>The alpha of the status plate, divided by that of the fence around the same obstacle.</summary>
    const float FenceAlphaDivisor = 2.5f;

    /// <summary>The model of a cell without a status.</summary>
    [Authored]
    SceneObject _normal;

    /// <summary>The plate whose colour shows the status of the cell.</summary>
    [Authored]
    SceneObject _status;

    /// <summary>The low, transparent fence around an obstacle, in the colour of its status.</summary>
    [Authored]
    SceneObject _statusOverride;

    [Authored, Optional]
    SceneObject _debug;

    /// <summary>The transparent colour to which an obstacle with a hole fades when the fight begins.</summary>
    [Authored]
    Color _blockedButHoleInUpdateColor;

    RendererSettingsController _rendererSettingsController;
    Material _statusMaterial;
    Material _cellXrayMaterial;
    BattleStatus _lastBattleStatus;

    [Inject]
    void Inject(RendererSettingsController rendererSettingsController) =>
        _rendererSettingsController = rendererSettingsController;

    public SceneObject CellObject => _normal;
    public override DebugPathObject DebugPathObject => field ??= Object.GetComponentInChildren<DebugPathObject>();

    /// <summary>The colour of the status plate; null while the plate is hidden.</summary>
    [Unused]
    public Color? ShownColor => _status.ActiveSelf ? StatusColor : null;

    /// <summary>Whether heroes can be placed: no fight is running, and the battle has not ended.</summary>
    bool IsPlacing => _lastBattleStatus is not (BattleStatus.Update or BattleStatus.End);

    CellsColors Colors => _rendererSettingsController.GetCellsColors();
    Color StatusColor
    {
        get => _statusMaterial.GetColor(BaseColor);
        set => _statusMaterial.SetColor(BaseColor, value);
    }

    protected override void Created()
    {
        _statusMaterial = _status.AsGroundMark();
        _cellXrayMaterial = _statusOverride.AsGroundMark();
    }

    public void ChangeStatusCell(bool isActive)
    {
        _status.SetActive(isActive);
        _normal.SetActive(!isActive);
    }

    public override void SetCellStatus(GridPosition ghostCell)
    {
        bool isStatusShown = IsPlacing && (IsObstacle || Type == CellType.FriendlySpawn);
        ChangeStatusCell(isStatusShown);
        _statusOverride.SetActive(IsPlacing && IsObstacle);
        if (!isStatusShown)
            return;

        var colors = Colors;
        StatusColor = Type switch
        {
            CellType.Blocked => colors._unavailableColor,
            CellType.BlockedButHole => colors._blockedButHoleColor,
            _ => Cell == ghostCell ? colors._ghostColor : colors._availableColor,
        };

        if (IsObstacle)
        {
            var fenceColor = Type == CellType.Blocked ? colors._colorXrayRed : colors._colorXray;
            _cellXrayMaterial.SetColor(BaseColor, fenceColor.WithAlpha(StatusColor.A / FenceAlphaDivisor));
        }
    }

    public override void BattleStatusUpdate(BattleStatus state)
    {
        _lastBattleStatus = state;
        if (IsPlacing) // SetCellStatus shows the status then.
            return;

        if (!IsObstacle)
        {
            ChangeStatusCell(isActive: false);
            return;
        }

        // An obstacle has no plate in the fight. Its status fades, while the fence disappears at the end.
        var transparentColor =
            Type == CellType.Blocked ? Colors._unavailableInUpdateColor : _blockedButHoleInUpdateColor;
        AnimateStatusColor(transparentColor, FadeSeconds)
            .OnComplete(() =>
            {
                _status.SetActive(false);
                _statusOverride.SetActive(false);
            });
    }

    public override void SetBusy(bool isBusy, Color debugColor)
    {
        if (!_debug)
            return;
        _debug.SetActive(isBusy);
        _debug.AsGroundMark().SetColor(BaseColor, debugColor);
    }

    Motion AnimateStatusColor(Color end, float seconds) =>
        Tween.To(() => StatusColor, color => StatusColor = color, end, seconds).OwnedBy(this);

    protected override void LoadProp(
        string address,
        Vector3 position,
        Action<SceneObject> onLoaded,
        Quaternion rotation
    ) =>
        ResourceManager.Instance.Instantiate(address, new(position, rotation, Transform.Parent)).OnLoadComplete +=
            task =>
            {
                if (task.Handle.IsValid() && task.Handle.Status == ContentStatus.Succeeded)
                    onLoaded(task.Handle.Result);
                else
                    VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, "Cannot load prop " + address);
            };

    // ---- unused ----

    /// <summary>The alpha values between which the colour of a cell pulses in the tutorial.</summary>
    [Authored]
    float _tutorialCellAlpha1;

    [Authored]
    float _tutorialCellAlpha2;

    [Unused]
    Tween _tutorialAnimation;

    [Unused]
    bool _isTutorialCell;

    [Unused]
    public override void ClearStatus()
    {
        if (!IsObstacle)
            ChangeStatusCell(isActive: false);
    }

    [Unused]
    public void StartTutorialAnimation()
    {
        StatusColor = StatusColor.WithAlpha(_tutorialCellAlpha1);
        _tutorialAnimation = Tween
            .To(
                () => StatusColor.A,
                alpha => StatusColor = StatusColor.WithAlpha(alpha),
                end: _tutorialCellAlpha2,
                seconds: 1
            )
            .OwnedBy(this)
            .Loop(yoyo: true);
        _isTutorialCell = true;
    }

    [Unused]
    public void StartObstacleAnimation()
    {
        var end = Type == CellType.Blocked ? Colors._unavailableBlinkColor : Colors._blockedButHoleBlinkColor;
        _tutorialAnimation = AnimateStatusColor(end, FadeSeconds).Loop(yoyo: true);
    }

    /// <summary>Does not stop the animation of an obstacle.</summary>
    [Unused]
    public void StopTutorialAnimation()
    {
        if (!_isTutorialCell)
            return;
        _tutorialAnimation.Kill(complete: true);
        StatusColor = Colors._availableColor;
    }
}
