/*
 * Compares the battle's status with the one chosen in the script, once in OnEnter and then at each
 * BattleStatusSignal. The first check catches a status that was reached before the node began to
 * listen.
 */
namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>Fires when the battle reaches this phase, or immediately if it already has.</summary>
[Unused]
public sealed class WaitForBattleStateTrigger : BattleSignalTrigger<BattleStatusSignal>
{
    ValueInput<BattleStatus> StateName;
    RemoteBattleModel _battle;

    [Inject]
    void Construct(RemoteBattleModel battle = null) => _battle = battle;

    protected override void Definition()
    {
        base.Definition();
        StateName = ValueInput(nameof(StateName), BattleStatus.Init);
    }

    protected override void OnEnter(Flow flow)
    {
        base.OnEnter(flow);
        // Without a battle model, the left side is null, which equals no status.
        if (_battle?.Status.Value == flow.GetValue(StateName))
            Fire();
    }

    protected override bool IsTriggered(BattleStatusSignal signal) => signal.BattleStatus == _flow.GetValue(StateName);
}
