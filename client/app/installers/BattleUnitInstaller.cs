namespace Korvo.App;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>The services of which every hero, monster and tower has its own. They are made, and work every frame, in this order.</summary>
public sealed class BattleUnitInstaller(
    SceneObject model, Vector3 position, int teamId, BattleTeamEnum teamSide, BattleEntity battleEntity, ContentReference[] deathEffects,
    BattleInviteCallbackModel inviteModel) : BattleEntityInstaller(model, position, battleEntity)
{
    public override void Install(Container container)
    {
        var home = MakeHome(container, "BattleUnit");
        container.Bind<ServerBattleUnit>().AsInterfaces().Cached();
        container.BindInstance(Model.Transform);
        container.BindInstance(Model.GetDown<Animator>());
        container.Bind<UnitMessenger>().Lazy();
        // By the side, not by the team: allies have teams of their own.
        container.BindInstance(teamSide == inviteModel.Team ? TeamAttitude.Friendly : TeamAttitude.Enemy);
        container.BindInstance(teamId);
        container.BindInstance(teamSide);
        BindIdentity(container, home);
        container.BindInstance(deathEffects);
    }
}
