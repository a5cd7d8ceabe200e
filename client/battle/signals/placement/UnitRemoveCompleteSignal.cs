namespace Korvo.Battle.Messenger;

/// <summary>The server has answered the removal of this hero.</summary>
public sealed class UnitRemoveCompleteSignal(string uid) : IBattleSignal
{
    public readonly string Uid = uid;
}
