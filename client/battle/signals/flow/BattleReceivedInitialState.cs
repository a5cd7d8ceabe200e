namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>The first snapshot of the battle is being applied.</summary>
public sealed class BattleReceivedInitialState(BattleUpdateModel battleUpdate) : IBattleSignal
{
    public readonly BattleUpdateModel BattleUpdate = battleUpdate;
}
