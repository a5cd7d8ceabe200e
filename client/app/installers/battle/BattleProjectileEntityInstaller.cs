/*
 * Fills the container of one projectile: the inherited generic Install sets up the entity as
 * "ProjectileEntity", then the attack passed to the constructor is added as a ready instance.
 */
namespace Korvo.App;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Engine;

public sealed class BattleProjectileEntityInstaller(
    SceneObject model,
    Vector3 position,
    BattleEntity battleEntity,
    AttackContainer attackContainer
) : BattleEntityInstaller(model, position, battleEntity)
{
    public override void Install(Container container)
    {
        Install<ProjectileBattleEntity>(container, "ProjectileEntity");
        container.BindInstance(attackContainer);
    }
}
