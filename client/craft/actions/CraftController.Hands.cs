namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Game.Craft;
using Korvo.Logging;
using Korvo.Remote;

// Those who work for the crafts: workers in the buildings, and heroes who fetch materials.
public sealed partial class CraftController
{
    /// <summary>
    /// Sends a worker to a building. He is shown there at once; after a refusal, the next whole state takes him back.
    /// </summary>
    public void SetWorker(string workerUid, string templateId, string buildngType)
    {
        VantorLog.Log(LogCategory.UI, $"SetWorker {workerUid} to {buildngType}");
        MoveWorker(workerUid, templateId, buildngType);
    }

    public void RemoveWorker(string workerUid, string templateId) => MoveWorker(workerUid, templateId, "");

    /// <summary>Frees the worker of the selected slot.</summary>
    [Unused]
    public void RemoveWorker()
    {
        var slot = cacheDataController.GetData<CraftSlot>(UIConst.CRAFT_SELECTED_SLOT_CACHE_NAME);
        if (slot?.WorkerUnit is not { } worker)
            return;
        RemoveWorker(worker.Id, worker.TemplateId);
        cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_SLOT_CACHE_NAME, null);
    }

    /// <summary>The loot comes with the server's state; the reply only names the runs that were doubled.</summary>
    /// <param name="missions">How often each is to be fought.</param>
    public void StartMultipleGrind(Dictionary<string, int> missions) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.run_multiple_grind,
            new MultipleGrindRequestModel { Missions = missions },
            reply =>
            {
                if (IsRefused(reply, onNoMoney: Warn) || reply is not MultipleGrindResponseModel result)
                    return;
                foreach (var (id, runs) in result.MissionIds ?? [])
                    for (int run = 0; run < runs; run++)
                        notifier.ShowDoubledGrind(player.CampaignsStorage.FindMissionByName(id)?.Reward ?? []);
            }
        );

    void MoveWorker(string workerUid, string templateId, string buildingType)
    {
        remoteCommunication.InvokeEvent(
            RemoteEventName.worket_set,
            new WorkerSlotModel { WorkerId = workerUid, HouseType = buildingType },
            reply => WorkerkSetCallback(reply, templateId, buildingType)
        );
        player.UnitStorage.GetWorker(workerUid)?.WorkerSlotData.SetBuilding(buildingType, -1);
        craftStorage.ProcessInvolvedWorkers(player.UnitStorage.AllWorkers);
        player.UnitStorage.UpdateFreeWorkers();
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
    }

    void WorkerkSetCallback(RemoteModel reply, string templateId, string buildingType)
    {
        if (reply.Error != ServerError.OK)
        {
            VantorLog.LogError(LogCategory.UI, reply.Error);
            return;
        }
        craftStorage.UpdateBuildingEfficiency();
        gameMessenger.RaiseEvent(new WorkerSetSignal());
        VantorLog.PrecreatedLogs.SendWorkerSet(templateId, buildingType);
    }
}
