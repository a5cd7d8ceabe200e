/*
 * Fills the container of one battle unit in a fixed sequence: root object and unit first, then the
 * parts of its model, its team data, its movement, effects and actions, and finally its indicators
 * and debug tools. Two early returns shorten that sequence. A unit whose IsSimple is true stops
 * after the action manager, and a unit in a battle without the debug flag stops after the
 * indicators.
 */
namespace Korvo.App;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.BattleUnit.Actions;
using Korvo.Battle.BattleUnit.Effects;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Battle.UI;
using Korvo.Battle.Weapon;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Remote;

/// <summary>Binds the services of a single unit. They are created and updated in this order.</summary>
public class BattleUnitInstaller(
    SceneObject model,
    Vector3 position,
    int teamId,
    BattleTeamEnum teamSide,
    BattleEntity battleEntity,
    ContentReference[] deathEffects,
    BattleInviteCallbackModel inviteModel
) : BattleEntityInstaller(model, position, battleEntity)
{
    /// <summary>Whether the unit is only displayed, without a server that moves it and without indicators.</summary>
    protected virtual bool IsSimple => false;

    public override void Install(Container container)
    {
        // Kept in a variable because two later steps need it: the entity data and the debug
        // component.
        var rootObject = CreateRootObject(container, "BattleUnit");
        container.Bind<ServerBattleUnit>().AsInterfaces().WithOwnInstance();

        container.BindInstance(Model.Transform);
        // Binds the whole array as one service, so a receiver gets the animators of the model and
        // its children together.
        container.BindInstance(Model.GetComponentsInChildren<Animator>());
        container.BindInstance(Model.GetComponent<BattleParentModelData>()).WithInterfaces();
        container.BindInstance(Model.GetComponent<AnimatorControllerLoader>()).WithInterfaces();
        container.BindInstance(Model.GetComponent<BattleUnitAnimator>()).WithInterfaces();
        container.BindInstance(Model.GetComponent<DummyBattleUnitController>()).WithInterfaces();
        container.BindInstance(Model.GetComponent<UnitWeapon>()).WithInterfaces();
        // The components above are looked up on the model; this one is added to it here.
        container.BindInstance(Model.AddComponent<HeroAudioGroupGetter>()).WithInterfaces();
        container.Bind<UnitMessenger>().Lazy();
        container.Bind<UnitAnimationClipController>();

        // Compares the sides instead of the team ids, because allies can have different team ids.
        container.BindInstance(teamSide == inviteModel.Team ? TeamAttitude.Friendly : TeamAttitude.Enemy);
        container.BindInstance(teamId);
        container.BindInstance(teamSide);
        BindEntityData(container, rootObject);
        container.BindInstance(deathEffects);

        // A unit gets exactly one mover, so the effects and actions bound below work with
        // whichever was chosen.
        if (IsSimple)
            container.Bind<UnitMover>().WithInterfaces();
        else
            container.Bind<ServerUnitMover>().WithInterfaces();
        container.Bind<BattleUnitEffectAggregator>().WithInterfaces();
        // Simple units skip these two, so services that are shared by both kinds of unit must not
        // rely on them.
        if (!IsSimple)
        {
            container.Bind<StealthAuraLogic>().WithInterfaces();
            container.Bind<BlendShapeByHealthLogic>().WithInterfaces();
        }
        container.Bind<ServerActionFactory>();
        container.Bind<ServerUnitActionManager>().WithInterfaces();

        // Simple units end here, which means that the debug flag is not even read for them.
        if (IsSimple)
            return;
        // Takes the indicators from a pool factory instead of constructing them. The callback
        // resolves the unit, its top point and its messenger from the container, so these must
        // stay available there.
        container.Bind<IBattleUnitUIPresenter>(c =>
            c.Resolve<BattleUnitIndicators.PoolFactory>()
                .Create(
                    c.Resolve<IBattleUnit>(),
                    c.Resolve<IUnitWorldPoints>().TopPointPositioned,
                    c.Resolve<UnitMessenger>(),
                    inviteModel.Type
                )
        );

        // From here on, everything exists only in debug battles. Put a binding that normal units
        // need above this check.
        if (!inviteModel.Debug)
            return;
        container.Bind(c =>
            c.Resolve<DebugUnitInfo.PoolFactory>()
                .Create(
                    c.Resolve<IBattleUnit>(),
                    c.Resolve<BattleEntity>(),
                    c.Resolve<IUnitWorldPoints>().TopPointPositioned
                )
        );
        // Goes on the root object created at the start, not on the model.
        container.Bind(_ => rootObject.AddComponent<DebugUnit>());
        container.Bind<UnitDebugFeatures>().WithInterfaces();
    }
}
