namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Game.Craft;
using Korvo.Logging;
using Korvo.Remote;

// Requests for workers in buildings, and for expeditions that bring materials.
public sealed partial class CraftController
{
    public void SetWorker(string workerUid, string templateId, string buildngType)
    {
        VantorLog.Log(LogCategory.UI, $"SetWorker {workerUid} to {buildngType}");
        MoveWorker(workerUid, templateId, buildngType);
    }

    public void RemoveWorker(string workerUid, string templateId) => MoveWorker(workerUid, templateId, "");

    /// <summary>Removes the worker from the selected slot.</summary>
    [Unused]
    public void RemoveWorker()
    {
        var slot = cacheDataController.GetData<CraftSlot>(UIConst.CRAFT_SELECTED_SLOT_CACHE_NAME);
        if (slot?.WorkerUnit is not { } worker)
            return;
        RemoveWorker(worker.Id, worker.TemplateId);
        cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_SLOT_CACHE_NAME, data: null);
    }

    /// <summary>
    /// Completes several expeditions at once. The server sends the loot with the next state; the reply only contains
    /// the expeditions whose loot was doubled.
    /// </summary>
    /// <param name="missions">How often to repeat each expedition, by the id of its mission.</param>
    public void StartMultipleGrind(Dictionary<string, int> missions) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.run_multiple_grind,
            new MultipleGrindRequestModel { Missions = missions },
            reply =>
            {
                if (ShowRefusal(reply, onNoMoney: ShowWarning) || reply is not MultipleGrindResponseModel result)
                    return;

                // Despite its name, MissionIds also contains the number of doubled runs.
                foreach (var (mission, doubledRuns) in result.MissionIds ?? [])
                {
                    for (int run = 0; run < doubledRuns; run++)
                        notifier.ShowDoubledGrind(player.CampaignsStorage.FindMissionByName(mission)?.Reward ?? []);
                }
            }
        );

    /// <summary>
    /// Moves a worker to a building. Unlike other requests, this changes the client's state at once. If the server
    /// refuses, it also sends the complete state, which moves the worker back.
    /// </summary>
    /// <param name="buildingType">An empty text removes the worker from his building.</param>
    void MoveWorker(string workerUid, string templateId, string buildingType)
    {
        const int unknownSlot = -1;
        remoteCommunication.InvokeEvent(
            RemoteEventName.worket_set,
            new WorkerSlotModel { WorkerId = workerUid, HouseType = buildingType },
            reply => WorkerkSetCallback(reply, templateId, buildingType)
        );

        // The worker's building decides in which lists of workers he is.
        player.UnitStorage.GetWorker(workerUid)?.WorkerSlotData.SetBuilding(buildingType, unknownSlot);
        craftStorage.ProcessInvolvedWorkers(player.UnitStorage.AllWorkers);
        player.UnitStorage.UpdateFreeWorkers();
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
    }

    void WorkerkSetCallback(RemoteModel reply, string templateId, string buildingType)
    {
        if (reply.Error != ServerError.OK)
        {
            // Not shown, because the screens check the rules themselves and tell the player.
            VantorLog.LogError(LogCategory.UI, reply.Error);
            return;
        }

        craftStorage.UpdateBuildingEfficiency(); // The server has sent the new values before the reply.
        gameMessenger.RaiseEvent(new WorkerSetSignal());
        VantorLog.PrecreatedLogs.SendWorkerSet(templateId, buildingType);
    }
}
