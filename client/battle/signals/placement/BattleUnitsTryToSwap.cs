namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>Asks the server to swap the cells of two placed heroes.</summary>
public sealed class BattleUnitsTryToSwap(string uid1, string uid2, Action<RemoteModel> callback) : IBattleSignal
{
    public readonly string Uid1 = uid1;
    public readonly string Uid2 = uid2;
    public readonly Action<RemoteModel> Callback = callback;
}
