namespace Korvo.Battle.Messenger;

/// <summary>The server has replied to the request to remove this hero.</summary>
public sealed class UnitRemoveCompleteSignal(string uid) : IBattleSignal
{
    public readonly string Uid = uid;
}
