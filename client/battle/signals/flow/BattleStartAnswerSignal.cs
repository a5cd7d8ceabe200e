namespace Korvo.Battle.Messenger;

/// <summary>The server has granted or refused the fight.</summary>
public sealed class BattleStartAnswerSignal(bool isCorrect) : IBattleSignal
{
    public readonly bool IsCorrect = isCorrect;
}
