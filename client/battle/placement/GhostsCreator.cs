namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.UI;

/// <summary>Creates a ghost for each hero in the deck, and selects the one whose card is selected.</summary>
public sealed class GhostsCreator : Component, IInitializable
{
    GhostsController _ghostsController;
    CacheDataController _cacheDataController;
    RemoteBattleModel _battleModel;
    GameMessenger _gameMessenger;
    GhostUnit _currentGhost;

    [Inject]
    void Construct(
        GhostsController ghostsController,
        CacheDataController cacheDataController,
        RemoteBattleModel battleModel,
        GameMessenger gameMessenger
    )
    {
        _ghostsController = ghostsController;
        _cacheDataController = cacheDataController;
        _battleModel = battleModel;
        _gameMessenger = gameMessenger;
    }

    public void Initialize()
    {
        _ghostsController.OnGhostCreated += (ghost, _) => ghost.Transform.SetParent(Transform);
        _cacheDataController.SubscribeOnUpdate(UIConst.SELECTED_BATTLE_UNIT_CACHE_NAME, OnSelectionChanged);
        _battleModel
            .Status.Subscribe(status =>
            {
                // A fight needs ghosts, too, because spells can be dropped on them.
                if (status is BattleStatus.Prepare or BattleStatus.WaitingForOpponent or BattleStatus.Update)
                    Clock.NextFrame(CreateGhosts, this); // The deck is updated after the status.
            })
            .AddTo(Object);
    }

    protected override void Destroyed()
    {
        _cacheDataController.UnsubscribeOnUpdate(UIConst.SELECTED_BATTLE_UNIT_CACHE_NAME, OnSelectionChanged);
        // Clears the selected card in the cache, because it would keep the whole battle in memory.
        if (_currentGhost is not null)
            _cacheDataController.AddCacheData(UIConst.SELECTED_BATTLE_UNIT_CACHE_NAME, null);
    }

    public void CreateGhosts()
    {
        var slots = _battleModel.DeckModel.Units.FindAll(slot => !_ghostsController.IsGhostCreated(slot.Id));
        // In later rounds, the ghosts still exist. A replay has none, and no models that wait for them.
        if (slots.Count > 0)
            _ghostsController.CreateGhosts(slots, () => _gameMessenger.RaiseEvent(new GhostPrepareCompleteSignal()));
    }

    void OnSelectionChanged(string cacheName, object selected)
    {
        string unitId = (selected as BaseDeckSlotModel)?.Id;
        if (_currentGhost is { } before)
        {
            _currentGhost = null;
            before.GhostUnselect(withUnsubscribe: true);
            // The selection of another card ends the drag. Whoever clears the selection ends the drag himself.
            if (unitId != null)
                _ghostsController.ClearCurrentGhost();
        }

        _currentGhost = _ghostsController.GetGhostUnitByUid(unitId);
        _currentGhost?.GhostSelect(withSubscribe: true);
    }
}
