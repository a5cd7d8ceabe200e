namespace Korvo.Tutorial;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>Sets whether the result is shown after a battle. If not, the script determines what follows.</summary>
[Unused]
public sealed class ChangeBattleEndShowUnit : TutorialUnit
{
    ValueInput<bool> IsNeedShow;
    BattleEndController _battleEndController;

    [Inject]
    void Construct(BattleEndController battleEndController) => _battleEndController = battleEndController;

    protected override void Definition()
    {
        base.Definition();
        IsNeedShow = ValueInput(nameof(IsNeedShow), true);
    }

    protected override void InnerAction() => _battleEndController.ChangeBattleEndScreenShow(_flow.GetValue(IsNeedShow));
}
