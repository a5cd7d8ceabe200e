namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Lets the player drag workers to the buildings. While it is open, the town hall is the selected building.
/// </summary>
public sealed class TownHallScreenView : BaseWindow
{
    [Authored("buildings")]
    PrefabsDataView _buildingsList;

    [Authored("free")]
    DragSourceWidget _freeWorkersDragSource;

    /// <summary>The parent of a worker while he is dragged.</summary>
    [Authored("above")]
    Transform _tempDragTransform;

    CacheDataController _cacheDataController;
    Player _player;
    CraftController _craftController;
    NotificationController _notificationController;

    [Inject]
    void Construct(
        CacheDataController cacheDataController,
        Player player,
        CraftController craftController,
        NotificationController notificationController
    )
    {
        _cacheDataController = cacheDataController;
        _player = player;
        _craftController = craftController;
        _notificationController = notificationController;
    }

    protected override void Created()
    {
        base.Created();
        _buildingsList.OnObjectAdded += OnRowAdded;
        _freeWorkersDragSource.OnDrop += worker => Move(worker as WorkerUnit, house: null);
    }

    protected override void Started()
    {
        base.Started();
        _uiMessenger.Subscribe(WORKER_SELECT, OnWorkerSelect).AddTo(Object);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // RestoreSelectedHouse selects the previous building again.
        object previousHouse = _cacheDataController.GetData(UIConst.SELECTED_HOUSE_CACHE_NAME);
        _cacheDataController.AddCacheData(UIConst.LAST_HOUSE_CACHE_NAME, previousHouse);
        _cacheDataController.AddCacheData(UIConst.SELECTED_HOUSE_CACHE_NAME, _player.Houses.TownHall);
    }

    protected override void PrepareHide()
    {
        RestoreSelectedHouse();
        base.PrepareHide();
    }

    public void OnBackPressed()
    {
        RestoreSelectedHouse();
        GameEventMessage.SendBack(Object);
    }

    /// <summary>Selects the previous building again, unless the player has opened another one from here.</summary>
    void RestoreSelectedHouse()
    {
        if (_cacheDataController.GetData(UIConst.SELECTED_HOUSE_CACHE_NAME) == _player.Houses.TownHall)
            _cacheDataController.AddCacheData(
                UIConst.SELECTED_HOUSE_CACHE_NAME,
                _cacheDataController.GetData(UIConst.LAST_HOUSE_CACHE_NAME)
            );
    }

    void OnRowAdded(int index, SceneObject row)
    {
        if (
            row.GetComponent<SubDataViewModel>() is not { Object: TownHallBuilding } model
            || row.GetComponentInChildren<DragSourceWidget>() is not { } area
        )
            return;
        area.OnDrop += worker => Move(worker as WorkerUnit, ((TownHallBuilding)model.Object).House);
        area.SetTempDragTransform(_tempDragTransform);
    }

    /// <summary>
    /// Assigns a worker to a building. If that is not possible, shows the reason, because the server would refuse
    /// without one.
    /// </summary>
    /// <param name="house">Null to remove him from his building.</param>
    void Move(WorkerUnit worker, CityHouse house)
    {
        if (worker == null)
            return;

        if (worker.CooldownRemainingSeconds > 0)
            ShowToast("error_worker_settling");
        else if (house == null)
            _craftController.RemoveWorker(worker.Id, worker.TemplateId);
        else if (house.IsHaveFreeSeat)
            _craftController.SetWorker(worker.Id, worker.TemplateId, house.Type);
        else
            ShowToast("error_no_place_for_worker");
    }

    void ShowToast(string key) => _notificationController.ShowToast(key);

    void OnWorkerSelect(UIMessage message)
    {
        if (message.Parameters is not [var id, ..] || _player.UnitStorage.GetWorker(id) is not { } worker)
            return;
        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_SLOT_CACHE_NAME, worker.WorkerSlotData.CraftSlot);
        _cacheDataController.AddCacheData(UIConst.SELECTED_WORKER_CACHE_NAME, worker);
        Raise(SHOW_WORKER_DETAILS_POPUP_NODE);
    }
}
