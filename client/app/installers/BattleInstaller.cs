namespace Korvo.App;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Binds the services of a battle or a replay, including those of the <see cref="IBattleServices"/> on the same object.
/// The order numbers determine the order of creation and of updates.
/// </summary>
public sealed class BattleInstaller : Component, IInstaller
{
    [Authored]
    Camera _camera3d;
    PrepareBattleModel _prepareBattleModel;
    SmallQuestsController _smallQuestsController;
    CampaignStorage _campaignStorage;
    LabyrinthController _labyrinthController;

    [Inject]
    void Construct(
        PrepareBattleModel prepareBattleModel,
        SmallQuestsController smallQuestsController,
        CampaignStorage campaignStorage,
        LabyrinthController labyrinthController
    )
    {
        _prepareBattleModel = prepareBattleModel;
        _smallQuestsController = smallQuestsController;
        _campaignStorage = campaignStorage;
        _labyrinthController = labyrinthController;
    }

    public void Install(Container container)
    {
        var order = new ServiceOrder(Object);
        AddFlow(order, _prepareBattleModel.Invite);
        foreach (var services in Object.GetComponentsInChildren<IBattleServices>())
            services.AddTo(order);
        order.Bind(container);
    }

    IMission FindMission(BattleInviteCallbackModel invite) =>
        invite.Type switch
        {
            BattleType.SMALL_QUEST => _smallQuestsController.CurrentSmallQuest?.Mission,
            BattleType.LABYRINTH => (
                _labyrinthController.LabyrinthEntity?.GetActiveCell() as BattleLabyrinthCell
            )?.Mission,
            _ => _campaignStorage.FindMissionByName(invite.MissionName),
        };

    void AddFlow(ServiceOrder order, BattleInviteCallbackModel invite)
    {
        order.At(1, c => c.Bind<ClientLogicFactory>("Battle").Cached());
        order.At(2, c => c.Bind<BattleEventsController>().WithInterfaces());
        order.At(3, c => c.Bind<BattleSpeedController>().WithInterfaces());
        order.At(4, c => c.BindInstance(invite).Lazy());
        order.At(5, c => c.BindInstance(invite.MissionName, "MissionName").Lazy());
        // Stores the quest now, because the citizen leaves after the victory, before the result is shown.
        if (invite.Type == BattleType.SMALL_QUEST && _smallQuestsController.CurrentSmallQuest is { } quest)
            order.At(6, c => c.BindInstance(quest).Lazy());
        if (FindMission(invite) is { } mission)
            order.At(7, c => c.BindInstance(mission).Lazy());
        order.At(8, c => c.Bind<BattleMapSettings>().Lazy());
        order.At(13, c => c.Bind<BattleMessenger>());
        order.At(15, c => c.Bind<BattleModificationsModel>().WithInterfaces());
        order.At(18, c => c.Bind(_ => SceneObject.FindActiveComponents<RoundsData>().Single()));
        order.At(19, c => c.Bind<RoundController>().WithInterfaces());
        order.At(20, c => c.Bind<RemoteBattleModel>().WithInterfaces());
        order.At(21, c => c.BindInstance(_camera3d, "camera3d").Lazy());
        order.At(22, c => c.Bind<BattleEndController>().WithInterfaces());
        order.At(22, c => c.Bind<BattleRewardsHold>().WithInterfaces());
        order.At(23, c => c.Bind<BattleEnd>().WithInterfaces());
        order.At(24, c => c.Bind<BattleAnalyticModel>().WithInterfaces());
        order.At(25, c => c.Bind<MissionBattleEndUpdater>().WithInterfaces());
        order.At(26, c => c.Bind<TowerBattleEndUpdater>().WithInterfaces());
        order.At(27, c => c.Bind<PvPBattleEndUpdater>().WithInterfaces());
        order.At(35, c => c.Bind<DeferredUIInstallation>().WithInterfaces());
        if (invite.Type == BattleType.replay)
        {
            order.At(37, c => c.Bind<BattleClientHandlerReplay>().WithInterfaces().Cached());
        }
        else
        {
            order.At(37, c => c.Bind<BattleClientHandler>().WithInterfaces().Cached());
            order.At(37, c => c.Bind<BattleClientToMetaHandler>().WithInterfaces().Cached());
        }
        order.At(38, c => c.Bind<BattleSource>().WithInterfaces().Lazy());
        order.At(39, c => c.Bind<BattleEndSource>().WithInterfaces().Lazy());
        order.At(40, c => c.Bind<BattleSourceProvider>().WithInterfaces());
        order.At(41, c => c.Bind<BattleLogsModel>().WithInterfaces());
        order.At(42, c => c.Bind<BattleLogsModelSource>().WithInterfaces().Lazy());
        order.At(46, c => c.Bind<BattleCameraController>().WithInterfaces());
        order.At(49, c => c.Bind<BattleStatusController>().WithInterfaces());
    }
}
