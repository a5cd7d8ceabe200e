namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Engine;

/// <inheritdoc cref="IServerBattleEntity"/>
public class ServerBattleEntity(BattleEntity entity) : IServerBattleEntity
{
    public BattleEntity Entity => entity;

    /// <summary>Takes the model, its place and the server's record.</summary>
    public sealed class BattleEntityFactory : Factory<SceneObject, Vector3, BattleEntity, IServerBattleEntity>;
}
