namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>Asks the server to remove a hero from the field.</summary>
public sealed class BattleUnitTryRemoveSignal(string uid, Action<RemoteModel> callback) : IBattleSignal
{
    public readonly string UID = uid;
    public readonly Action<RemoteModel> Callback = callback;
}
