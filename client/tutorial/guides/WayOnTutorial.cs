namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// Shows hints while no other tutorial shows one: how to place heroes, how to start a round, and which button to press
/// after a battle or a reward.
/// </summary>
public sealed class WayOnTutorial : UberTutorialUnit
{
    const string PlacingView = "PreBattleScreenView";
    const float Pause = 0.5f;

    /// <summary>
    /// Whether <see cref="SwapUnitsInBattleTutorial"/> runs, too. Until the player has followed it, there is no hint to
    /// start the round.
    /// </summary>
    ValueInput<bool> WaitsForSwap;

    /// <summary>Whether to point at the next battle after a victory, instead of the way back to the town.</summary>
    ValueInput<bool> IsBattleNext;

    BattleStarterController _battleStarter;
    EnterNodeMessage _lastMessage;
    IDisposable _updateTimer;

    /// <summary>
    /// The object to which the hand points, and the card that it drags there, if any. Both are null without a hint.
    /// </summary>
    (SceneObject Card, SceneObject Place) _currentHint;

    [Inject]
    void Construct(BattleStarterController battleStarter) => _battleStarter = battleStarter;

    protected override void Definition()
    {
        base.Definition();
        WaitsForSwap = ValueInput(nameof(WaitsForSwap), false);
        IsBattleNext = ValueInput(nameof(IsBattleNext), false);
    }

    protected override void Subscribe()
    {
        base.Subscribe();
        // Checked regularly, because windows and cards appear gradually, and heroes are placed and removed.
        _updateTimer = Clock.Every(Pause, UpdateHint, unscaled: true);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _updateTimer.Dispose();
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        _lastMessage = message;
        Stop();
    }

    void UpdateHint()
    {
        bool isScreenOpen = _lastMessage is { isStarted: false, Node: not null };
        if (!isScreenOpen)
            return;

        var node = _lastMessage.Node;
        if (node.Name == PlacingNode)
        {
            ShowPlacingHint();
            return;
        }
        if (_battleStarter.BattleStartInProgress.Value)
        {
            Stop(); // The player has already pressed the button.
            return;
        }

        var button = node.UsedViews.Select(FindButton).FirstOrDefault(button => button != null);
        if (button == null)
            Stop();
        else
            ShowFrame(button.Object);
    }

    GoOnMark FindButton(ViewRef view)
    {
        var window = _transformsController.GetView(view.Name).OrNull();
        if (window == null)
            return null;

        var buttons = window.Object.GetComponentsInChildren<GoOnMark>(includeInactive: false).ToList();
        var battleButton = _flow.GetValue(IsBattleNext) ? buttons.Find(button => button.IsIntoBattle) : null;
        return battleButton ?? buttons.Find(button => !button.IsIntoBattle);
    }

    void ShowPlacingHint()
    {
        var battle = Scenes.Find("Scene_Battle")?.Container;
        if (battle == null)
            return;
        var ghosts = battle.Resolve<GhostsController>();
        bool isPlayerDragging = ghosts.CurrentGhost != null;
        if (isPlayerDragging)
            return;

        var next = ghosts.Ghosts.FirstOrDefault(ghost => !ghost.IsGhostOnField && ghost.PlayerUnit.UnitHP.Value > 0);
        if (next != null && battle.Resolve<RemoteBattleModel>().DeckModel.HasRoom)
        {
            var cell = FindCell(ghosts, battle.Resolve<GridVisualManager>(), next);
            if (cell != null)
            {
                ShowDrag(Find(PlacingView, "units_" + next.UnitId), cell.Object);
                return;
            }
        }

        bool isSwapMissing =
            _flow.GetValue(WaitsForSwap)
            && battle.Resolve<RoundController>().CurrentRoundId == 0
            && CanReplaceArcher(ghosts);
        if (isSwapMissing)
            Stop();
        else
            ShowTap(Find(PlacingView, "start_button"));
    }

    /// <summary>
    /// Whether there are still two archers on the field, and a warrior who could replace one of them.
    /// </summary>
    static bool CanReplaceArcher(GhostsController ghosts) =>
        ghosts.Ghosts.Count(ghost => ghost.IsGhostOnField && GetRole(ghost) == "role_archer") > 1
        && ghosts.Ghosts.Any(ghost => !ghost.IsGhostOnField && GetRole(ghost) == "role_warrior");

    static string GetRole(GhostUnit hero) => hero.PlayerUnit.ClassRole?.Id;

    /// <summary>Returns a free cell near the middle: in front for melee heroes, at the back for all others.</summary>
    static CellControllerBase FindCell(GhostsController ghosts, GridVisualManager field, GhostUnit hero)
    {
        var grid = field.CurrentGrid.Value;
        if (grid == null)
            return null;

        // X grows from the back to the front.
        bool isForBack = GetRole(hero) is "role_archer" or "role_mage" or "role_healer";
        float middle = grid.CurrentGrid.Max(cell => cell.Y) / 2f;
        return grid
            .CurrentGrid.Where(cell => ghosts.CheckCellToSpawn(cell.Cell))
            .MinBy(cell => (isForBack ? cell.X : -cell.X, Math.Abs(cell.Y - middle)));
    }

    /// <summary>Shows a frame and not the hand, because the hand would cover the rewards.</summary>
    void ShowFrame(SceneObject button) =>
        Show(
            card: null,
            button,
            overlay => SetFrame(overlay, TutorialObject.SelectorType.Button, button, isShowBlocker: false)
        );

    void ShowTap(SceneObject place) =>
        Show(card: null, place, overlay => ShowTaps(overlay, place, offset: Vector2.Zero, angle: 180));

    void ShowDrag(SceneObject card, SceneObject cell)
    {
        if (card) // Otherwise, it has not appeared yet.
            Show(card, cell, overlay => ShowDrag(overlay, card, cell));
    }

    void Show(SceneObject card, SceneObject place, Action<TutorialObject> showHint)
    {
        var overlay = _tutorialObject.Value.OrNull();
        if (!place || overlay == null)
            return; // The previous hint stays until the next place exists.
        if (_currentHint == (card, place))
            return;

        Stop();
        _currentHint = (card, place);
        overlay.Activate(deactivateBackButton: false);
        overlay.RemoveBlocker();
        showHint(overlay);
    }

    void Stop()
    {
        if (_currentHint.Place is null)
            return;
        _currentHint = default;
        HideHighlight();
    }
}
