/*
 * Works out the drag hint anew when the placing screen has opened, a ghost is dropped or a unit
 * has spawned. UpdateState finds the battle's services, asks GetSwapInfo for a warrior and an
 * archer, and then shows or stops the hand. The services come from the battle scene's container,
 * so they are looked up on demand and not injected. A _battleMessenger that isn't null means that
 * they were found and that both battle events are subscribed.
 */
namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>
/// Before the first round, shows how to drag a warrior onto an archer, as long as there are two archers on the field
/// and a warrior is left.
/// </summary>
public sealed class SwapUnitsInBattleTutorial : UberTutorialUnit
{
    const string Archer = "role_archer";
    const string Warrior = "role_warrior";
    const string OldBow = "wpn_bow_archer_01";

    UnitStorage _unitStorage;
    BattleMessenger _battleMessenger;
    GhostsController _ghostsController;
    GridVisualManager _gridProperty;
    RoundController _roundController;
    bool _isShown;

    [Inject]
    void Construct(UnitStorage unitStorage) => _unitStorage = unitStorage;

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        // FindBattle makes these subscriptions, so the messenger is null if no battle was found.
        // Clearing it afterwards makes a later FindBattle resolve and subscribe again.
        _battleMessenger?.Unsubscribe<GhostDropSignal>(OnGhostDrop);
        _battleMessenger?.Unsubscribe<BattleUnitSpawnedCompleteSignal>(OnUnitSpawned);
        _battleMessenger = null;
    }

    public override void Dispose()
    {
        // If the step ends while the hint is visible, the back button would otherwise stay
        // disabled.
        if (HasStarted)
            StopHand();
        base.Dispose();
    }

    void OnGhostDrop(GhostDropSignal signal) => UpdateState();

    void OnUnitSpawned(BattleUnitSpawnedCompleteSignal signal) => UpdateState();

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;
        if (message.isStarted)
            StopHand();
        else if (message.Node.Name == PlacingNode)
            UpdateState();
    }

    /// <summary>Finds the services of the current battle. Returns false if there is none.</summary>
    bool FindBattle()
    {
        // The stored services are reused while their GhostsController lives. After that the scene
        // is searched again, so a new battle gets its own services and subscriptions.
        if (_battleMessenger != null && _ghostsController.IsAlive)
            return true;
        var battle = Scenes.Find("Scene_Battle")?.Container;
        if (battle == null)
            return false;

        _battleMessenger = battle.Resolve<BattleMessenger>();
        _battleMessenger.Subscribe<GhostDropSignal>(OnGhostDrop);
        _battleMessenger.Subscribe<BattleUnitSpawnedCompleteSignal>(OnUnitSpawned);
        _ghostsController = battle.Resolve<GhostsController>();
        _gridProperty = battle.Resolve<GridVisualManager>();
        _roundController = battle.Resolve<RoundController>();
        return true;
    }

    void UpdateState()
    {
        if (!FindBattle())
            return;
        var info = GetSwapInfo();
        if (info.isNeedSwap && _roundController.CurrentRoundId == 0)
            ShowDrag(info);
        else
            StopHand();
    }

    /// <summary>
    /// With two archers on the field and one warrior in hand, the result asks for a swap. When the
    /// warrior has replaced an archer, the count is 1, and the empty result, whose isNeedSwap is
    /// false, stops the hand.
    /// </summary>
    TutorialSwapUnitInfo GetSwapInfo()
    {
        var archers = _ghostsController
            .Ghosts.Where(ghost => ghost.IsGhostOnField && ghost.PlayerUnit.ClassRole?.Id == Archer)
            .ToList();
        var warrior = _ghostsController.Ghosts.FirstOrDefault(ghost =>
            !ghost.IsGhostOnField && ghost.PlayerUnit.ClassRole?.Id == Warrior
        );
        if (archers.Count < 2 || warrior == null)
            return new();

        // Prefers the archer with the old bow, so that a better armed one stays. The fallback to
        // the first is valid because the count is at least 2 here.
        var archer = archers.Find(ghost => HasOldBow(ghost.PlayerUnit.UnitTemlate)) ?? archers[0];
        // No hint until this archer's unit exists. OnUnitSpawned calls UpdateState again, so the
        // hint can still follow.
        if (!archer.IsUnitCreated)
            return new();

        return new()
        {
            isNeedSwap = true,
            UnitPosition = archer.Position,
            UnitInHandTemplateId = warrior.PlayerUnit.Id,
        };
    }

    bool HasOldBow(string template) => _unitStorage.GetBattleUnitByTemplateId(template)?.ItemMainHand?.BaseId == OldBow;

    void ShowDrag(TutorialSwapUnitInfo info)
    {
        var card = _transformsController.GetTransform(
            new() { ViewName = "PreBattleScreenView", ObjectName = "units_" + info.UnitInHandTemplateId }
        );
        var cell = FindCell(info.UnitPosition);
        var overlay = _tutorialObject.Value.OrNull();
        // Leaves before the overlay or _isShown is touched, so a missing card or cell never
        // disables the back button.
        if (!card || cell == null || overlay == null)
            return;

        _isShown = true;
        overlay.Activate(deactivateBackButton: true);
        ShowDrag(overlay, card.Object, cell.Object);
    }

    CellControllerBase FindCell(Vector3 position)
    {
        var grid = _gridProperty.CurrentGrid.Value;
        if (grid == null)
            return null;

        var cell = grid.GetCellPosition(position);
        // Compares grid coordinates, not world positions. Find gives null if no cell matches, and
        // ShowDrag then gives up.
        return grid.CurrentGrid.Find(found => found.X == cell.X && found.Y == cell.Y);
    }

    // Also enables the back button, which the hint has disabled.
    void StopHand()
    {
        // Many callers come here with no hint visible. The _isShown flag makes those calls do
        // nothing, so they don't disturb an overlay that this tutorial hasn't activated.
        var overlay = _tutorialObject.Value.OrNull();
        if (!_isShown || overlay == null)
            return;

        _isShown = false;
        overlay.HandPointer.StopHandAnimation(GetType().Name);
        overlay.DeactivateBackButton(isDeactivate: false);
    }
}
