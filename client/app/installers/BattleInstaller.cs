/*
 * Collects the bindings of a battle in a ServiceOrder and hands them to the container in one step
 * at the end. The invite, taken from the injected PrepareBattleModel, decides which quest, mission
 * and client handlers are bound. Construct must run before Install, which reads the injected
 * fields, and the invite must already be set by then. The services of the battle's UI are not
 * bound here, but later by DeferredUIInstallation, once the canvas exists.
 */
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
/// Binds the services of a battle or a replay. The <see cref="IBattleServices"/> on its object add the others, whose
/// order numbers lie between these. Lower numbers are created and updated first. If the order does not matter for a new
/// service, use <see cref="ServiceOrder.AddLast"/>.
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
        // The invite is read once here and passed on, so one installation works with the same
        // invite throughout.
        BindBattleFlow(order, _prepareBattleModel.Invite);
        // Must come before the call to Bind, which passes the collected services to the container.
        // The gaps in the numbers leave room for these: one could take 9, between the map settings
        // at 8 and the messenger at 13.
        foreach (var services in Object.GetComponentsInChildren<IBattleServices>())
            services.AddTo(order);
        order.Bind(container);
    }

    /// <summary>
    /// Finds the mission where the battle type keeps it. A small quest and a labyrinth take it from
    /// the current state, and other types, including replays, look it up by name. The result is
    /// null without a current quest or labyrinth, or if the active cell is not a battle cell.
    /// </summary>
    IMission FindMission(BattleInviteCallbackModel invite) =>
        invite.Type switch
        {
            BattleType.SMALL_QUEST => _smallQuestsController.CurrentSmallQuest?.Mission,
            BattleType.LABYRINTH => (
                _labyrinthController.LabyrinthEntity?.GetActiveCell() as BattleLabyrinthCell
            )?.Mission,
            _ => _campaignStorage.FindMissionByName(invite.MissionName),
        };

    void BindBattleFlow(ServiceOrder order, BattleInviteCallbackModel invite)
    {
        order.AddAt(1, c => c.Bind<ClientLogicFactory>("Battle").WithOwnInstance());
        order.AddAt(2, c => c.Bind<BattleEventsController>().WithInterfaces());
        order.AddAt(3, c => c.Bind<BattleSpeedController>().WithInterfaces());
        order.AddAt(4, c => c.BindInstance(invite));
        // Bound under a name, because a plain string type would not tell services which string
        // they get.
        order.AddAt(5, c => c.BindInstance(invite.MissionName, "MissionName"));
        // Stores the quest now, because the citizen leaves after the victory, before the result is shown.
        if (invite.Type == BattleType.SMALL_QUEST && _smallQuestsController.CurrentSmallQuest is { } quest)
            order.AddAt(6, c => c.BindInstance(quest));
        // Without a mission nothing is bound at 7, so a service that is used in such battles can't
        // rely on getting one.
        if (FindMission(invite) is { } mission)
            order.AddAt(7, c => c.BindInstance(mission));
        order.AddAt(8, c => c.Bind<BattleMapSettings>().Lazy());
        order.AddAt(13, c => c.Bind<BattleMessenger>());
        order.AddAt(15, c => c.Bind<BattleModificationsModel>().WithInterfaces());
        // Single throws unless exactly one active RoundsData exists when the factory runs, so each
        // arena needs one and no more.
        order.AddAt(18, c => c.Bind(_ => SceneObject.FindActiveComponents<RoundsData>().Single()));
        order.AddAt(19, c => c.Bind<RoundController>().WithInterfaces());
        order.AddAt(20, c => c.Bind<RemoteBattleModel>().WithInterfaces());
        // The name separates this camera from "camera2d", which BattleUIInstaller binds.
        order.AddAt(21, c => c.BindInstance(_camera3d, "camera3d"));
        order.AddAt(22, c => c.Bind<BattleEndController>().WithInterfaces());
        order.AddAt(22, c => c.Bind<BattleRewardsHold>().WithInterfaces());
        order.AddAt(23, c => c.Bind<BattleEnd>().WithInterfaces());
        order.AddAt(24, c => c.Bind<BattleAnalyticModel>().WithInterfaces());
        order.AddAt(25, c => c.Bind<MissionBattleEndUpdater>().WithInterfaces());
        order.AddAt(26, c => c.Bind<TowerBattleEndUpdater>().WithInterfaces());
        order.AddAt(27, c => c.Bind<PvPBattleEndUpdater>().WithInterfaces());
        // Needs the invite and the BattleMessenger, which have the lower numbers 4 and 13.
        order.AddAt(35, c => c.Bind<DeferredUIInstallation>().WithInterfaces());
        // The two branches exclude each other: a replay gets one handler, and any other battle
        // gets two, at the same place in the order.
        if (invite.Type == BattleType.replay)
        {
            order.AddAt(37, c => c.Bind<BattleClientHandlerReplay>().WithInterfaces().WithOwnInstance());
        }
        else
        {
            order.AddAt(37, c => c.Bind<BattleClientHandler>().WithInterfaces().WithOwnInstance());
            order.AddAt(37, c => c.Bind<BattleClientToMetaHandler>().WithInterfaces().WithOwnInstance());
        }
        order.AddAt(38, c => c.Bind<BattleSource>().WithInterfaces().Lazy());
        order.AddAt(39, c => c.Bind<BattleEndSource>().WithInterfaces().Lazy());
        order.AddAt(40, c => c.Bind<BattleSourceProvider>().WithInterfaces());
        order.AddAt(41, c => c.Bind<BattleLogsModel>().WithInterfaces());
        order.AddAt(42, c => c.Bind<BattleLogsModelSource>().WithInterfaces().Lazy());
        order.AddAt(46, c => c.Bind<BattleCameraController>().WithInterfaces());
        order.AddAt(49, c => c.Bind<BattleStatusController>().WithInterfaces());
    }
}
