namespace Korvo.Battle.Messenger;

using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Asks the server to move a placed hero to a cell.</summary>
public sealed class BattleUnitTryToMove(
    string uid,
    GridPosition position,
    Action<BattleUnitCallbackModel> onComplete,
    Action onError
) : IBattleSignal
{
    public readonly string UID = uid;
    public readonly GridPosition Position = position;
    public readonly Action<BattleUnitCallbackModel> OnComplete = onComplete;
    public readonly Action OnError = onError;
}
