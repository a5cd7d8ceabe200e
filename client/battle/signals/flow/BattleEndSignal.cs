namespace Korvo.Battle.Messenger;

/// <summary>The battle is over; its result is shown in a moment.</summary>
public sealed class BattleEndSignal(bool isWin) : IBattleSignal
{
    public readonly bool IsWin = isWin;
}
