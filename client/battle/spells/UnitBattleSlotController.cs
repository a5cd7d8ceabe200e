/*
 * Extends the shared slot logic for unit cards with one piece of state, the ghost handed to
 * OnGhostCreated, which lives until the slot is unselected.
 */
namespace Korvo.Battle.BattleSlot;

using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.UI;

/// <summary>Handles the selection of a hero's card during a fight, and the ghost that was created for it.</summary>
public sealed class UnitBattleSlotController(
    RemoteCommunication remoteCommunication,
    UIMessenger uiMessenger,
    CacheDataController cacheDataController,
    IGridManager gridManager,
    BattleMessenger battleMessenger,
    BattleEventsController battleEventsController,
    GameMessenger gameMessenger
)
    : BaseBattleSlotController(
        remoteCommunication,
        uiMessenger,
        cacheDataController,
        gridManager,
        battleMessenger,
        battleEventsController,
        gameMessenger
    )
{
    /// <summary>
    /// Null while there is no ghost. This class destroys the object, so it owns it from the
    /// handover on.
    /// </summary>
    SceneObject _currentGhost;

    public override DeckSlotType SlotType => DeckSlotType.Unit;

    [Unused]
    public void OnGhostCreated(SceneObject ghost) => _currentGhost = ghost;

    protected override void SlotUnselected()
    {
        base.SlotUnselected();
        _currentGhost?.Destroy();
        // Drops the reference, so that unselecting again without a new ghost does not call Destroy
        // a second time.
        _currentGhost = null;
    }
}
