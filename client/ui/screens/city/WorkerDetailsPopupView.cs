/*
 * Frees a worker from his building and has the unit storage prepare his profile. The window keeps
 * no worker of its own: SetFree reads the selected one from the shared cache.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;

/// <summary>Shows a worker and his skills. The player can equip him, or remove him from his building.</summary>
public sealed class WorkerDetailsPopupView : BaseWindow
{
    UnitStorage _unitStorage;
    CraftController _craftController;
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(UnitStorage unitStorage, CraftController craftController, CacheDataController cacheDataController)
    {
        _unitStorage = unitStorage;
        _craftController = craftController;
        _cacheDataController = cacheDataController;
    }

    public void PrepareProfile() => _unitStorage.PrepareWorkerProfile();

    /// <summary>
    /// The cache must hold the worker before this runs, because both his ids are read from it here.
    /// </summary>
    public void SetFree()
    {
        var worker = _cacheDataController.GetData<WorkerUnit>(UIConst.SELECTED_WORKER_CACHE_NAME);
        _craftController.RemoveWorker(worker.Id, worker.TemplateId);
    }
}
