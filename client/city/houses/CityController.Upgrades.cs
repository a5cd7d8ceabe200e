namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

// The requests for upgrades. Each level of a building has an id of its own, so an upgrade also changes the id. The
// server sends the new state of the building before each reply.
public sealed partial class CityController
{
    /// <summary>
    /// Upgrades that are logged as milestones, in addition to all levels of the town hall. Those that were sped up are
    /// only logged as such.
    /// </summary>
    static readonly (string Type, int Level)[] Milestones =
    [
        (HousesConst.SAWMILL_HOUSE, 2),
        (HousesConst.LABORATORY_HOUSE, 1),
        (HousesConst.SCHOOL_HOUSE, 1),
    ];

    /// <param name="upgradeCallback">Not called if the player does not have the building.</param>
    public void UpgradeHouse(string houseId, Action<CityHouse> upgradeCallback = null) =>
        SendRequest(
            RemoteEventName.upgrade_house,
            new UpgradeHouseData { HouseID = houseId },
            reply =>
            {
                var house = playerHouses.GetHouse(reply.FromId, isCanReturnOldVersion: false);
                if (house == null)
                    return;

                cityView.PlayStartUpgrade(house.Type);
                uiMessenger.Raise(HOUSE_UPDATED);
                gameMessenger.RaiseEvent(new HouseUpgradeStartedSignal(reply.ToId));
                upgradeCallback?.Invoke(house);
                VantorLog.PrecreatedLogs.SendBuildUpgradeStarted(house.Type, house.Level.Value);
            }
        );

    /// <param name="forceUpgradeCallback">
    /// Called with null if the player does not have the building with the new level.
    /// </param>
    public void ForceUpgrade(string houseId, Action<CityHouse> forceUpgradeCallback = null)
    {
        var houseBefore = playerHouses.GetHouse(houseId, isCanReturnOldVersion: false);
        var paid = new AdditionalDataForStatistics(houseBefore);
        SendRequest(
            RemoteEventName.force_upgrade_house,
            new UpgradeHouseData { HouseID = houseId },
            reply =>
            {
                RaiseUpgradeFinished(reply);
                var house = playerHouses.GetHouse(reply.ToId, isCanReturnOldVersion: false);
                gameMessenger.RaiseEvent(new BuildingSpeedUpSignal());
                forceUpgradeCallback?.Invoke(house);

                VantorLog.PrecreatedLogs.SendBuildingSpeedUp();
                if (house == null)
                    return;
                VantorLog.PrecreatedLogs.SendBoostHouseUpgrade(
                    house.Level.Value,
                    house.Type,
                    paid.Price,
                    paid.PriceId,
                    paid.RemainTimePerc,
                    paid.RemainTimeSec
                );
                CheckContentStage(house);
            }
        );
    }

    /// <param name="finishUpgradeCallback">
    /// Called with null if the player does not have the building with the new level.
    /// </param>
    public void CompleteUpgradeHouse(string houseId, Action<CityHouse> finishUpgradeCallback = null) =>
        SendRequest(
            RemoteEventName.complete_upgrade_house,
            new CompleteUpgradeHouseData { HouseID = houseId },
            reply =>
            {
                RaiseUpgradeFinished(reply);
                var house = playerHouses.GetHouse(reply.ToId, isCanReturnOldVersion: false);
                finishUpgradeCallback?.Invoke(house);
                if (house == null)
                    return;

                CheckContentStage(house);
                var logs = VantorLog.PrecreatedLogs;
                var level = house.Level.Value;
                var isTownHall = house.Type == HousesConst.TOWN_HALL_HOUSE;
                logs.SendBuildUpgradeDev2Dev(house.Type, level);
                if (isTownHall || Milestones.Contains((house.Type, level)))
                    logs.SendBuildUpgrade(house.Type, level);
                if (isTownHall)
                    logs.SendLevelUp(level, player.UnitStorage.UnitsPower);
            }
        );

    void SendRequest(RemoteEventName name, IRemoteData request, Action<HouseUpdateModel> onDone) =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                if (reply.Error == ServerError.IGNORE) // Our server never sends this.
                    return;

                bool isRefused = Error.ShowRefusal(reply, LogCategory.UI);
                if (isRefused || reply is not HouseUpdateModel update)
                    return;

                UpdateHousesProgress();
                onDone(update);
            }
        );

    void RaiseUpgradeFinished(HouseUpdateModel reply)
    {
        gameMessenger.RaiseEvent(new HouseUpdateCompleteSignal(reply.ToId));
        uiMessenger.Raise(HOUSE_UPDATED);
    }

    /// <summary>
    /// Warns the player if the new level needs content that is not downloaded yet. If the upgrade also adds a worker,
    /// the warning is shown after the worker's screen, when the building's screen is open again.
    /// </summary>
    void CheckContentStage(CityHouse house)
    {
        int downloadedStage = playerPrefsController.GetInt(PlayerPrefsConst.PLAYER_STAGE, 0);
        var neededStage = clientConfigs.Value.StagesConfig.GetNextStage(completedMission: null, house.ID);
        if (downloadedStage >= (neededStage?.Id ?? 0))
            return;

        if (house.Config.UpgradeRewards.Exists(reward => reward.Type == ItemType.WORK))
            Channel.AddHandler<EnterNodeMessage>(WarnOnBuildingScreen); // ShowDownloadWarning or Dispose removes it.
        else
            ShowDownloadWarning();
    }

    void WarnOnBuildingScreen(EnterNodeMessage message)
    {
        if (!message.isStarted && message.Node?.Name == BaseBuildingScreenView.NodeName)
            ShowDownloadWarning();
    }

    void ShowDownloadWarning()
    {
        Channel.RemoveHandler<EnterNodeMessage>(WarnOnBuildingScreen);
        uiMessenger.Raise(SHOW_DOWNLOAD_MAIN_CONTENT_POPUP_NODE);
    }

    /// <summary>
    /// The price and the remaining time of an upgrade that is sped up. Stored before the request, because the upgrade
    /// is over when the reply arrives.
    /// </summary>
    sealed class AdditionalDataForStatistics(CityHouse house)
    {
        public readonly long Price = house?.ForceUpgradePrice.FirstOrDefault()?.ItemCount ?? 0;
        public readonly string PriceId = house?.ForceUpgradePrice.FirstOrDefault()?.ItemId ?? "none";
        public readonly int RemainTimeSec = house?.RemainingSeconds ?? 0;
        public readonly float RemainTimePerc = house is { UpgradeTime: > 0 }
            ? (float)house.RemainingSeconds / house.UpgradeTime
            : 0;
    }
}
