namespace Korvo.Core.Signals;

using Korvo.Const.Battle;

/// <summary>A battle begins to load.</summary>
public sealed class BattleLoadStartSignal(BattleType battleType) : IGameSignal
{
    public readonly BattleType BattleType = battleType;
}
