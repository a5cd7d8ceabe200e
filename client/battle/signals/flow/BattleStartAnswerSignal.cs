namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>The server has granted or refused the fight.</summary>
public sealed class BattleStartAnswerSignal(string error) : IBattleSignal
{
    public readonly string Error = error;
    public bool IsCorrect => Error == ServerError.OK;
}
