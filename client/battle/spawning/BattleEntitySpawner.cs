namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Logging;
using Korvo.Presentation;
using Korvo.Settings.Content;

/// <summary>Creates the projectiles of the server's snapshots.</summary>
public sealed class BattleEntitySpawner(
    ProjectileBattleEntity.ProjectileBattleEntityFactory projectileFactory,
    IGridManager grid,
    VfxManager vfxManager,
    AttacksModel attacksModel,
    UnitsInBattle units,
    SpecialReactiveProperty<ClientConfigs> clientConfigs
)
{
    public void SpawnEntityByCell(BattleEntity entity, Vector2 cell) =>
        SpawnEntity(entity, grid.GetCellWorldPosition(cell));

    public void SpawnEntity(BattleEntity entity, Vector3 position)
    {
        if (entity.Type != EntityTypes.Projectile)
            return;
        if (clientConfigs.Value.AbilitiesConfig.GetConfig(entity.VisualId)?.ProjectileFX is not { } effect)
        {
            VantorLog.LogError(
                LogCategory.BATTLE,
                $"Projectile fx for ability {entity.AbilityId} (visual id: {entity.VisualId}) not found"
            );
            return;
        }

        var input = new FxInputData { AddressableReference = effect, StartPosition = position };
        var attack = attacksModel.GetAttack(entity.CastId);
        if (attack?.AttackData is { } data)
        {
            input.CasterUid = data.Attacker?.Uid ?? "";
            input.TargetUids.AddRange(data.Targets.DefaultIfEmpty(data.MainTarget).Select(target => target?.Uid ?? ""));
        }
        else
        {
            // Uses the target as the destination, because the cast of this projectile was skipped. Without a
            // destination, the projectile would fly to the origin of the world.
            var destination = units.GetUnitById(entity.TargetUnitId)?.AttackPoint.Position ?? position;
            input.DestinationPositions.Add(destination);
            input.StartPosition = position with { Y = destination.Y };
        }

        // Uses the overload that can call back at once. At the highest speed, a frame can last a whole server step, and
        // a short flight lasts only two steps.
        vfxManager.GetVfx(
            effect,
            fx =>
            {
                projectileFactory.Create(fx.Object, position, entity, attack);
                fx.InitFx(input);
                fx.StartFx();
            }
        );
    }
}
