namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Interfaces;
using Korvo.Presentation;

/// <summary>A projectile, such as an arrow. It exists from its first snapshot until its effect has finished.</summary>
public sealed class ProjectileBattleEntity : ServerBattleEntity
{
    const float SecondsUntilDestroyed = 1;

    readonly ServerProjectileFxBehaviour _fx;
    readonly AttackContainer _attack;

    /// <param name="attack">Null if its cast was skipped.</param>
    public ProjectileBattleEntity(
        BattleEntity entity,
        IMover mover,
        BattleMessenger battleMessenger,
        SceneObject rootObject,
        IGridManager grid,
        ServerProjectileFxBehaviour fx,
        AttackContainer attack
    )
        : base(entity, mover, battleMessenger, rootObject, grid)
    {
        _fx = fx;
        _attack = attack;

        Subscribe<BattleStatusSignal>(signal =>
        {
            bool isNextRound = signal.BattleStatus == BattleStatus.WaitingForOpponent;
            if (isNextRound)
                fx.MoveToEnd();
        });
        fx.OnFinished += RemoveEntity;
        fx.OnStartFinishing += TryPlayHitSound;
    }

    /// <summary>
    /// Removes the projectile again if it has disappeared from the snapshots while its effect was loading.
    /// </summary>
    public override void Initialize()
    {
        // Looks one frame later, because a snapshot is stored only after the signals that create its projectiles.
        Subscriptions.Add(Clock.NextFrame(FindInSnapshot));

        void FindInSnapshot() => Messenger.RaiseEvent(new GetEntityDataSignal(Entity.Id, RemoveIfMissing));

        void RemoveIfMissing(BattleEntity found)
        {
            if (found == null)
                Messenger.RaiseEvent(new RemoveEntityRemoteSignal(Entity, isUpdate: true)); // as always during a fight
        }
    }

    /// <summary>Unsubscribes from the effect, which returns to its pool and is used for another projectile.</summary>
    public override void Dispose()
    {
        base.Dispose();
        _fx.OnFinished -= RemoveEntity;
        _fx.OnStartFinishing -= TryPlayHitSound;
    }

    /// <summary>Lets the projectile end its flight when the server has removed it.</summary>
    protected override void RemoveEntity(RemoveEntityRemoteSignal removal)
    {
        if (removal.Entity.Id == Entity.Id)
            _fx.MoveToEnd();
    }

    /// <summary>Removes the projectile when its effect has finished.</summary>
    void RemoveEntity()
    {
        RootObject.DestroyAfter(SecondsUntilDestroyed);
        Dispose();
    }

    void TryPlayHitSound()
    {
        if (_attack?.AttackData.MainTarget is { } target)
            _fx.GetComponent<FxSoundsComponent>()?.PlayImpact(target.Uid);
    }

    /// <summary>Arguments: the effect's object, its position, the server's record and the attack.</summary>
    public sealed class ProjectileBattleEntityFactory
        : Factory<SceneObject, Vector3, BattleEntity, AttackContainer, IServerBattleEntity>;
}
