/*
 * Exposes the win flag of the injected BattleEnd, which is read when the output is evaluated, not
 * during Definition.
 */
namespace Korvo.Tutorial;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>Whether the last battle was won.</summary>
[Unused]
public sealed class IsBattleWin : TutorialDataUnit
{
    BattleEnd _battleEnd;

    [Inject]
    void Constructor(BattleEnd battleEnd) => _battleEnd = battleEnd;

    protected override void Definition()
    {
        CreateInjectedOutput("BattleWin", _ => _battleEnd.IsWin);
    }
}
