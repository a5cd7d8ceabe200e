namespace Korvo.Battle.Messenger;

using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Asks the server to put a hero of the deck on a cell. A refusal goes to OnError instead of the callback.
/// </summary>
public sealed class BattleUnitTryToSpawn(
    string uid,
    GridPosition position,
    Action<RemoteModel> callback,
    Action onError
) : IBattleSignal
{
    public readonly string Uid = uid;
    public readonly GridPosition Position = position;
    public readonly Action<RemoteModel> Callback = callback;
    public readonly Action OnError = onError;
}
