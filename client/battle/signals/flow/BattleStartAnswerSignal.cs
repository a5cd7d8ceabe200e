namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>The server has accepted or refused the player's request to start the fight.</summary>
public sealed class BattleStartAnswerSignal(string error) : IBattleSignal
{
    public readonly string Error = error;
    public bool IsCorrect => Error == ServerError.OK;
}
