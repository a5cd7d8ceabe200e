namespace Korvo.Battle.Messenger;

using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Asks the server to place a hero on a cell. <see cref="Callback"/> receives each reply. If the server refuses,
/// <see cref="OnError"/> is called, too.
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
