/*
 * Registers a single output whose callback reads MaxStep from the injected battle model on each
 * evaluation, so the unit keeps no copy of the value.
 */
namespace Korvo.Tutorial;

using Korvo.Battle.Model;
using Korvo.Engine;

/// <summary>Returns the number of rounds in the current battle.</summary>
[Unused]
public sealed class GetCurrentBattleRounds : TutorialDataUnit
{
    RemoteBattleModel _remoteBattleModel;

    [Inject]
    void Constructor(RemoteBattleModel remoteBattleModel) => _remoteBattleModel = remoteBattleModel;

    protected override void Definition()
    {
        CreateInjectedOutput("RoundsCount", _ => _remoteBattleModel.MaxStep.Value);
    }
}
