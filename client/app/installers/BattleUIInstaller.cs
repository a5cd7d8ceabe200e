/*
 * Binds the 2D camera, the raycasting and the pools of indicators that appear over the battle.
 * DeferredUIInstallation installs it only after BattleUiLinks has loaded its templates, because
 * the pool factories read them. The pools create their objects under the transform of the links.
 */
namespace Korvo.App;

using Korvo.Battle.UI;
using Korvo.Engine;
using Korvo.GameInput.Raycast;
using Korvo.Remote;

/// <summary>Binds the services of a battle that need its canvas.</summary>
public sealed class BattleUIInstaller(BattleUiLinks battleUiLinks, BattleInviteCallbackModel invite) : IInstaller
{
    /// <summary>
    /// Passed to each pool separately, so it is not a total that they share.
    /// </summary>
    const int PoolSize = 10;

    public void Install(Container container)
    {
        container.BindInstance(battleUiLinks.Camera2d, "camera2d");
        container.Bind<CameraRaycaster>().WithInterfaces();
        container.Bind<CameraPositionConverter>();
        container.Bind(_ => new NumberStack(battleUiLinks.Object.Rect)).WithInterfaces();
        container.Bind(c => new BattleUnitIndicators.PoolFactory(
            c,
            battleUiLinks.UnitIndicatorsTemplate,
            PoolSize,
            battleUiLinks.Transform
        ));
        container.Bind(c => new DamageIndicator.PoolFactory(
            c,
            battleUiLinks.DamageIndicatorTemplate,
            PoolSize,
            battleUiLinks.Transform
        ));
        container.Bind(c => new BuffIndicator.PoolFactory(
            c,
            battleUiLinks.BuffIndicatorTemplate,
            PoolSize,
            battleUiLinks.Transform
        ));

        // BattleUiLinks loads the two debug templates only for a debug invite. Without this
        // return, the pools below would be bound with null templates.
        if (!invite.Debug)
            return;
        container.Bind(c => new DebugUnitInfo.PoolFactory(
            c,
            battleUiLinks.DebugUnitTemplate,
            PoolSize,
            battleUiLinks.Transform
        ));
        container.Bind(c => new DebugObstacleInfo.PoolFactory(
            c,
            battleUiLinks.DebugObstacleTemplate,
            PoolSize,
            battleUiLinks.Transform
        ));
    }
}
