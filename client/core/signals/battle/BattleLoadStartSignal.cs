/*
 * Announces that a battle of the given type starts to load.
 */
namespace Korvo.Core.Signals;

using Korvo.Const.Battle;

public sealed class BattleLoadStartSignal(BattleType battleType) : IGameSignal
{
    public readonly BattleType BattleType = battleType;
}
