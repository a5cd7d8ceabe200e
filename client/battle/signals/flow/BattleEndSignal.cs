namespace Korvo.Battle.Messenger;

/// <summary>The battle is over. The result screens open a moment later.</summary>
public sealed class BattleEndSignal(bool isWin) : IBattleSignal
{
    public readonly bool IsWin = isWin;
}
