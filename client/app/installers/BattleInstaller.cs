namespace Korvo.App;

using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Net;
using Korvo.UI;

/// <summary>The services of one battle or its replay. They are made, and work every frame, in this order.</summary>
public sealed class BattleInstaller : Component, IInstaller
{
    Camera _camera3d;
    PrepareBattleModel _prepareBattleModel;

    [Inject]
    void Construct(PrepareBattleModel prepareBattleModel) => _prepareBattleModel = prepareBattleModel;

    public void Install(Container container)
    {
        var invite = _prepareBattleModel.Invite;

        container.Bind<ClientLogicFactory>("Battle").Cached();
        container.Bind<BattleEventsController>().WithInterfaces();
        container.Bind<BattleSpeedController>().WithInterfaces();
        container.BindInstance(invite).Lazy();
        container.BindInstance(invite.MissionName, "MissionName").Lazy();
        container.Bind<BattleMessenger>();
        container.BindInstance(_camera3d, "camera3d").Lazy();
        container.Bind<BattleEndController>().WithInterfaces();

        // Whatever stands on the field lives in a container of its own.
        container.BindFactory<ServerBattleEntity.BattleEntityFactory, BattleEntityInstaller>();
        container.BindFactory<ServerBattleUnit.BattleUnitFactory, BattleUnitInstaller>();
        container.Install<MockInstaller>();
        container.Bind<DeferredUIInstallation>().WithInterfaces();

        if (invite.Type == BattleType.replay) container.Bind<BattleClientHandlerReplay>().WithInterfaces().Cached();
        else
        {
            container.Bind<BattleClientHandler>().WithInterfaces().Cached();
            container.Bind<BattleClientToMetaHandler>().WithInterfaces().Cached();
        }

        container.Bind<BattleSourceProvider>().WithInterfaces();
        container.Bind<BattleLogsModel>().WithInterfaces();
        container.Bind<BattleLogsModelSource>().WithInterfaces().Lazy();
        container.Bind(_ => new SceneObject("FxRoot").Transform, "FxRootTransform");
    }
}
