namespace Korvo.Battle.BattleSlot;

using System.Numerics;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Handles the card that the player selects during a fight, and casts the selected spell. There is one controller for
/// each type of card. All of them receive each selection, because it also deselects the previous card, which may have
/// another type.
/// </summary>
public abstract class BaseBattleSlotController : IDisposable
{
    readonly RemoteCommunication _remoteCommunication;
    readonly UIMessenger _uiMessenger;
    readonly CacheDataController _cacheDataController;
    readonly IGridManager _gridManager;
    readonly BattleMessenger _battleMessenger;
    readonly BattleEventsController _battleEventsController;
    readonly GameMessenger _gameMessenger;
    protected BaseDeckSlotModel _selectedSlot;
    BattleStatus _currentBattleStatus;

    protected BaseBattleSlotController(
        RemoteCommunication remoteCommunication,
        UIMessenger uiMessenger,
        CacheDataController cacheDataController,
        IGridManager gridManager,
        BattleMessenger battleMessenger,
        BattleEventsController battleEventsController,
        GameMessenger gameMessenger
    )
    {
        _remoteCommunication = remoteCommunication;
        _uiMessenger = uiMessenger;
        _cacheDataController = cacheDataController;
        _gridManager = gridManager;
        _battleMessenger = battleMessenger;
        _battleEventsController = battleEventsController;
        _gameMessenger = gameMessenger;
        Subscribe();
    }

    public virtual void Dispose() => Unsubscribe();

    public virtual DeckSlotType SlotType => DeckSlotType.None;

    public virtual void Subscribe()
    {
        _uiMessenger.Subscribe(BATTLE_SELECT_SLOT, OnSlotSelected);
        _battleMessenger.Subscribe<BattleStatusSignal>(OnStatusChanged);
    }

    /// <summary>Ends the subscriptions, and clears the selected card.</summary>
    public virtual void Unsubscribe()
    {
        _uiMessenger.Unsubscribe(BATTLE_SELECT_SLOT, OnSlotSelected);
        _battleMessenger.Unsubscribe<BattleStatusSignal>(OnStatusChanged);
        ClearSelectedCard();
    }

    protected virtual void SlotSelectedInner() { }

    protected virtual void SlotUnselected() => _selectedSlot = null;

    protected void ClearSelectedCard() => _cacheDataController.AddCacheData(UIConst.SELECTED_SPELL_CACHE_NAME, null);

    void OnSlotSelected(UIMessage message)
    {
        if (_currentBattleStatus != BattleStatus.Update)
        {
            ClearSelectedCard();
            return;
        }

        var card = _cacheDataController.GetData<BaseDeckSlotModel>(UIConst.SELECTED_SPELL_CACHE_NAME);
        bool isSecondTap = card != null && card == _selectedSlot;
        SlotUnselected();
        if (isSecondTap)
        {
            ClearSelectedCard();
        }
        else if (card?.Type == SlotType)
        {
            _selectedSlot = card;
            SlotSelectedInner();
        }
    }

    void OnStatusChanged(BattleStatusSignal signal)
    {
        bool isFirstStatus = _currentBattleStatus == BattleStatus.Init;
        if (!isFirstStatus && _currentBattleStatus != signal.BattleStatus)
            Deselect();
        _currentBattleStatus = signal.BattleStatus;
    }

    protected void Deselect()
    {
        SlotUnselected();
        ClearSelectedCard();
    }

    /// <summary>
    /// Casts the selected spell on the cell at this position in the world. Ignores positions beside the field, where
    /// <see cref="GameInput.DragAndDrop.SpellDragble"/> cancels the drag anyway.
    /// </summary>
    public void CastSlot(Vector3 position)
    {
        if (_currentBattleStatus != BattleStatus.Update || _gridManager.IsCellOutOfMap(position))
            return;

        var cell = _gridManager.GetCellPosition(position);
        if (_selectedSlot is SpellDeckSlotModel { AvailableCount: > 0 } card)
        {
            var cast = new SpellCastModel
            {
                SpellId = card.Id,
                Position = cell,
                SlotIndex = card.slotIndex,
            };
            Send<BattleSpellCastCallbackModel>(cast, reply => RaiseSpellCasted(card, cell, reply.CastId));
        }
        Deselect();
    }

    void RaiseSpellCasted(SpellDeckSlotModel card, GridPosition cell, string castId) =>
        _battleMessenger.RaiseEvent(
            new SpellCastedSignal(
                card.Spell.VisualId,
                card.SpellContainerId,
                cell,
                card.slotIndex,
                card.Spell.Radius,
                castId,
                _battleEventsController.CachedStepsTime
            )
        );

    /// <summary>
    /// Casts the selected spell on one of the player's heroes. Only the server checks whether there is one left. The
    /// battle's <see cref="SpellCastedSignal"/> needs a cell and is not raised, so the spell appears only when it hits.
    /// </summary>
    /// <param name="ghostId">The id of the hero. The spell was dropped on his ghost, which follows him in a fight.</param>
    public void CastSlot(string ghostId)
    {
        if (_selectedSlot is SpellDeckSlotModel card)
        {
            var cast = new SpellCastModel
            {
                Uid = ghostId,
                SpellId = card.Id,
                SlotIndex = card.slotIndex,
            };
            Send<RemoteModel>(cast, onAccepted: null);
        }
        Deselect();
    }

    /// <summary>
    /// Sends a cast to the server. A refusal is not shown, because the next update corrects the card.
    /// </summary>
    void Send<TReply>(SpellCastModel cast, Action<TReply> onAccepted)
        where TReply : RemoteModel
    {
        _remoteCommunication.InvokeEvent(
            ServerType.battle,
            RemoteEventName.battle_spell_cast,
            cast,
            reply =>
            {
                if (reply is not TReply { Error: ServerError.OK } accepted)
                    return;

                _gameMessenger.RaiseEvent(new Core.Signals.SpellCastedSignal()); // for the tutorial
                onAccepted?.Invoke(accepted);
            }
        );
    }
}
