/*
 * Carries the type of the loaded battle, fixed at construction, to subscribers.
 */
namespace Korvo.Core.Signals;

using Korvo.Const.Battle;

/// <summary>A battle has loaded.</summary>
public sealed class BattleLoadCompleteSignal(BattleType battleType) : IGameSignal
{
    public readonly BattleType BattleType = battleType;
}
