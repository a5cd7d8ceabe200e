namespace Korvo.Battle.BattleUnit;

using System.Numerics;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;

public interface IAttackTarget : IPositioned, IAudioEntity
{
    Transform BodyNode { get; }

    string Uid { get; }

    SpecialReactiveProperty<int> Health { get; }

    SpecialReactiveProperty<int> MaxHealth { get; }

    SpecialReactiveProperty<float> Energy { get; }

    [Unused]
    SpecialReactiveProperty<float> MaxEnergy { get; }

    IReadOnlyReactiveProperty<bool> IsAlive { get; }

    IPositioned AttackPoint { get; }

    /// <summary>The position to which the target is moving; null if it stands still.</summary>
    [Unused]
    Vector3? NextPosition { get; }

    TeamAttitude Team { get; }

    /// <summary>
    /// Shows a hit, unless it was shown before. See "From a cast to its damage" in docs/fighters.md for the callers.
    /// </summary>
    void TakeDamage(AttackInfo attackInfo);
}
