namespace Korvo.Core.Signals;

using Korvo.Const.Battle;

/// <summary>The battle server cannot be reached.</summary>
public sealed class BattleStartErrorSignal(BattleType battleType) : IGameSignal
{
    public readonly BattleType BattleType = battleType;
}
