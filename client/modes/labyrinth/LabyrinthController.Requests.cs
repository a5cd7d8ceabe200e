/*
 * Turns the player's actions into requests and merges the replies into LabyrinthEntity and the
 * inventory. MoveToSelectedCell first walks the squad in the scene, and Activate then picks the
 * request by the type of the cell. Cells without a choice go through Move. Cells with a choice go
 * through OpenChoice, after which AddUnit, AddBounty or ResurrectUnit acts on the active cell.
 * Replies update the cells first, because the popups and the analytics read the new state. The
 * squad walks before the server agrees, so a refusal must be undone in the scene.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Rewards;
using Korvo.Logging;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

// Sends the player's actions in the labyrinth to the server, and applies the server's replies.
public sealed partial class LabyrinthController
{
    /// <summary>
    /// The callback also gets a refusal, as false, so that the caller can hide the loading window.
    /// A labyrinth must have been received before the call, because the request takes its id.
    /// </summary>
    public void StartLabyrynth(Action<bool> callback) =>
        SendRequest<RemoteModel>(
            RemoteEventName.activation_labyrinth,
            new LabyrinthStartModel { LabyrinthId = _labyrinthData.Id },
            _ =>
            {
                callback?.Invoke(true);
                ReportGeneration();
            },
            () => callback?.Invoke(false)
        );

    // ---- selecting and entering cells ----

    public void SelectCell(LabyrinthCell cell)
    {
        if (_isCellSelectDisabled)
            return;

        LabyrinthEntity.SelectCell(cell);
        uiMessenger.Raise(LABYRINTH_CELL_SELECTED);
    }

    public void DeselectCell() => LabyrinthEntity.DeselectCell();

    public void MoveToSelectedCell()
    {
        var cell = LabyrinthEntity.SelectedCell;
        if (_isCellSelectDisabled || cell == null || Dungeon == null)
            return;

        // Another cell can be selected when the camera has followed the leader.
        _isCellSelectDisabled = true;
        // Both the walk and the action use the local cell, so a later selection cannot redirect
        // them. Selecting and moving stay blocked until moveEndLongAction runs, which keeps a
        // second walk from starting during the first.
        Dungeon.MoveUnitToCell(
            cell,
            moveEndAction: () => Activate(cell),
            moveEndLongAction: () => _isCellSelectDisabled = false
        );
    }

    void Activate(LabyrinthCell cell)
    {
        switch (cell)
        {
            case RewardLabyrinthCell:
                OpenChest(cell);
                break;
            case FountainLabyrinthCell:
                UseFountain(cell);
                break;
            case BattleLabyrinthCell battle:
                Fight(battle);
                break;
            case SquadLabyrinthCell:
                OpenChoice(cell, SHOW_ADD_UNIT_TO_SQUAD_POPUP_NODE);
                break;
            case RelicLabyrinthCell:
                OpenChoice(cell, SHOW_ADD_BOUNTY_POPUP_NODE);
                break;
            case ResurrectLabyrinthCell:
                OpenChoice(cell, SHOW_RESURRECT_POPUP_NODE);
                break;
            default:
                // Handles cells that have no action of their own: the squad just enters, and the
                // reply may still change the inventory.
                Move(
                    cell,
                    RemoteEventName.labyrinth_move_to_cell,
                    reply => UpdateInventory(reply.SpentItems, reply.AddedItems)
                );
                break;
        }
    }

    /// <summary>
    /// CheckFinish is passed as onComplete, so it runs after the cells are updated and the chest's
    /// reward is added. The reward for finishing the labyrinth therefore comes second.
    /// </summary>
    void OpenChest(LabyrinthCell cell) =>
        Move(
            cell,
            RemoteEventName.labyrinth_get_reward,
            reply =>
            {
                UpdateInventory(reply.SpentItems, reply.AddedItems);
                var found = new LabyrinthChestRewardContainer { Reward = reply.AddedItems ?? [] };
                rewardModel.AddRewards(found, "Labyrinth reward", isNeedCreateFlyItems: false);
                ReportMove(cell);
            },
            CheckFinish
        );

    void UseFountain(LabyrinthCell cell) =>
        Move(
            cell,
            RemoteEventName.labyrinth_fountain,
            reply =>
            {
                UpdateInventory(reply.SpentItems, reply.AddedItems);
                LabyrinthEntity.UpdateUnits(reply.Units);
                ReportMove(cell);
            }
        );

    void Fight(BattleLabyrinthCell cell) =>
        Move(
            cell,
            RemoteEventName.join_labyrinth_battle,
            reply =>
            {
                UpdateInventory(reply.SpentItems, added: null);
                ReportMove(cell);
                if (cell.Mission != null)
                    battleStarter.Value.TryStartMission(cell.Mission, isAutoBattle: false, checkPlayerHeroes: false);
            }
        );

    /// <summary>Opens the popup of a cell that offers a choice.</summary>
    void OpenChoice(LabyrinthCell cell, string popup)
    {
        // The squad may already be in the cell, if the player has closed the game before choosing.
        if (cell.CellState == CellState.Selected)
        {
            uiMessenger.Raise(popup);
            return;
        }

        SendRequest<MoveToBattleLabyrinthCellResultModel>(
            RemoteEventName.select_labyrinth_cell,
            new MoveToLabyrynthCellModel { CellId = cell.Id },
            reply =>
            {
                // The cells must be updated before the popup opens, because OfferedUnits and
                // OfferedBounties read the active cell.
                UpdateCells(reply.Cells);
                UpdateInventory(reply.SpentItems, added: null);
                uiMessenger.Raise(popup);
            },
            () => Dungeon?.UndoMove(cell)
        );
    }

    /// <summary>
    /// Reports an action on the cell to the server. If the server refuses the action, the squad returns to its last
    /// cell.
    /// </summary>
    void Move(
        LabyrinthCell cell,
        RemoteEventName name,
        Action<MoveToLabyrinthCellResultModel> onAccepted,
        Action onComplete = null
    ) =>
        SendRequest<MoveToLabyrinthCellResultModel>(
            name,
            new MoveToLabyrynthCellModel { CellId = cell.Id },
            reply =>
            {
                // Must come before onAccepted: UpdateCells sets PreviousCell when the squad's cell
                // changes, and ReportMove reads it to find the alternatives.
                UpdateCells(reply.Cells);
                onAccepted(reply);
            },
            () => Dungeon?.UndoMove(cell),
            onComplete
        );

    void CheckFinish()
    {
        if (!LabyrinthEntity.IsCompleted)
            return;

        rewardModel.AddRewards(
            new LabyrinthFinishFakeRewardContainer(),
            "Labyrinth finish",
            isNeedCreateFlyItems: false
        );
    }

    // ---- the squad ----

    public void AddUnit(string templateId)
    {
        // Kept in a local variable, because the reply updates the cells and another one, or none,
        // may be active when the report is sent.
        var cell = LabyrinthEntity.GetActiveCell();
        if (cell == null)
            return;

        SendRequest<UnitResultModel>(
            RemoteEventName.labyrinth_add_unit,
            new AddLabyrinthUnitModel { CellId = cell.Id, UnitId = templateId },
            reply =>
            {
                UpdateCells(reply.Cells);
                LabyrinthEntity.UpdateUnits(reply.Units);
                ReportHero(cell, templateId);
            }
        );
    }

    public void AddBounty(string templateId)
    {
        var cell = LabyrinthEntity.GetActiveCell();
        if (cell == null)
            return;

        SendRequest<AddBountyResultModel>(
            RemoteEventName.labyrinth_get_bounty,
            new AddLabyrinthBountyModel { CellId = cell.Id, BountyId = templateId },
            reply =>
            {
                UpdateCells(reply.Cells);
                LabyrinthEntity.UpdateUnits(reply.Units);
                LabyrinthEntity.UpdateBounties(reply.Bounties);
                ReportBounty(cell, templateId);
            }
        );
    }

    /// <summary>Resurrects a dead unit, or heals a wounded one.</summary>
    public void ResurrectUnit(LabyrinthUnit unit)
    {
        var cell = LabyrinthEntity.GetActiveCell();
        if (cell == null || unit == null)
            return;

        // Read before the request, because UpdateUnits can change IsDead before the report is
        // sent.
        bool wasDead = unit.IsDead;
        SendRequest<UnitResultModel>(
            RemoteEventName.labyrinth_resurrect_unit,
            new ResurrectLabyrinthModel { CellId = cell.Id, UnitUid = unit.Id },
            reply =>
            {
                UpdateCells(reply.Cells);
                LabyrinthEntity.UpdateUnits(reply.Units);
                ReportResurrection(cell, unit, wasDead);
            }
        );
    }

    /// <param name="isHealFromBuilding">If true, no analytics event is sent.</param>
    public void HealUnit(LabyrinthUnit unit, bool isHealFromBuilding)
    {
        if (unit == null)
            return;

        // Healing is not tied to a cell and changes nothing in advance, so a refusal leaves
        // nothing to undo.
        SendRequest<HealLabyrinthUnitResultModel>(
            RemoteEventName.labyrinth_heal_unit,
            new HealLabyrinthUnitModel { UnitUid = unit.Id },
            reply =>
            {
                UpdateInventory(reply.SpentItems, added: null);
                LabyrinthEntity.UpdateUnits(reply.Units);
            }
        );

        // Reports the state before the reply, which changes unit.IsDead.
        if (!isHealFromBuilding)
            ReportHealing(unit);
    }

    // ---- replies ----

    /// <summary>Sends a request. Refusals are shown to the player, and replies of a wrong type are ignored.</summary>
    void SendRequest<T>(
        RemoteEventName name,
        RemoteRequest request,
        Action<T> onAccepted,
        Action onRefused = null,
        Action onComplete = null
    )
        where T : RemoteModel =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                // A refusal calls only onRefused and a reply of type T only onAccepted. A reply of
                // another type calls neither, so code that must run in every case belongs in
                // onComplete.
                if (Error.ShowRefusal(reply, LogCategory.UI))
                    onRefused?.Invoke();
                else if (reply is T expected)
                    onAccepted(expected);
                // Also runs after a refusal, so a handler passed here has to check the state
                // itself, as CheckFinish does with IsCompleted.
                onComplete?.Invoke();
            }
        );

    void UpdateInventory(List<InventoryItemDto> spent, List<InventoryItemDto> added)
    {
        if (spent != null)
        {
            // Spent amounts are made negative so that the same method can apply both lists: 3
            // spent items become a change of -3. This alters the list of the reply itself, so
            // later code must not read it as positive amounts. A null list means that there is
            // nothing to change.
            itemHelper.SetCountToNegative(spent);
            itemHelper.MakenIventoryChanges(spent);
        }
        if (added != null)
            itemHelper.MakenIventoryChanges(added);
    }
}
