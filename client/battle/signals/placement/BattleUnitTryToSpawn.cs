namespace Korvo.Battle.Messenger;

using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Asks the server to place a hero on a cell. If the server refuses, only <see cref="OnError"/> is called.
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
