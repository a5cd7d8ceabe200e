/*
 * Mirrors one record of the server in the scene and replaces it whenever a snapshot with the same
 * id arrives. The constructor registers the two virtual handlers, so a derived class changes the
 * reaction by overriding them and needs no subscription of its own for these signals. Handlers
 * added through Subscribe end together in Dispose.
 */
namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Interfaces;

/// <inheritdoc cref="IServerBattleEntity"/>
public class ServerBattleEntity : IServerBattleEntity, IPositioned, IInitializable, IDisposable
{
    public ServerBattleEntity(
        BattleEntity entity,
        IMover mover,
        BattleMessenger battleMessenger,
        SceneObject rootObject,
        IGridManager grid
    )
    {
        Entity = entity;
        Mover = mover;
        Messenger = battleMessenger;
        RootObject = rootObject;
        Grid = grid;
        Subscribe<UpdateBattleEntity>(UpdateEntity);
        Subscribe<RemoveEntityRemoteSignal>(RemoveEntity);
    }

    public BattleEntity Entity { get; private set; }

    public Vector3 Position => Mover.Position;

    public SceneObject RootObject { get; }

    protected IMover Mover { get; }

    protected BattleMessenger Messenger { get; }

    protected IGridManager Grid { get; }

    protected CompositeDisposable Subscriptions { get; } = new();

    public virtual void Initialize() { }

    public virtual void Dispose() => Subscriptions.Dispose();

    protected void Subscribe<T>(Action<T> handler)
        where T : IBattleSignal => Subscriptions.Add(Messenger.Subscribe(handler));

    protected virtual void UpdateEntity(UpdateBattleEntity update)
    {
        var next = update.Entity;
        if (next.Id != Entity.Id)
            return;

        // Units are moved by their actions.
        if (next.Type == EntityTypes.Projectile && AreDifferent(next.Position, Entity.Position))
        {
            // Starts the flight from the previous record's cell, wherever the model is by now, so
            // that it covers the step between the two snapshots.
            Mover.SetPosition(Grid.GetCellWorldPosition(Entity.Position));
            Mover.MoveTo(Grid.GetCellWorldPosition(next.Position), changeRotation: true, IMover.OwnSpeed);
        }

        // Comes last because the flight above still needs the old position.
        Entity = next;
    }

    protected virtual void RemoveEntity(RemoveEntityRemoteSignal removal) { }

    /// <summary>
    /// The limit is squared: positions count as different from a distance of 0.00001 cells, so
    /// rounding noise starts no movement.
    /// </summary>
    protected static bool AreDifferent(Vector2 one, Vector2 other) => Vector2.DistanceSquared(one, other) >= 1e-10f;

    /// <summary>Arguments: the model, its position and the server's record.</summary>
    public sealed class BattleEntityFactory : Factory<SceneObject, Vector3, BattleEntity, IServerBattleEntity>;
}
