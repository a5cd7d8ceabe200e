namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;

/// <inheritdoc cref="IBattleUnit"/>
public sealed class ServerBattleUnit([Id("Uid")] string uid, BattleEntity entity) : ServerBattleEntity(entity)
{
    public string Uid => uid;
    public SpecialReactiveProperty<int> Health { get; } = new(0);
    public SpecialReactiveProperty<int> MaxHealth { get; } = new(0);

    /// <summary>Takes the model, its place, the unit's team and side, the server's record and the effects of its death.</summary>
    public sealed class BattleUnitFactory : Factory<SceneObject, Vector3, int, BattleTeamEnum, BattleEntity, ContentReference[], IBattleUnit>;
}
