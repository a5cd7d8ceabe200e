namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI.Window;

/// <summary>Points out the spells of a battle.</summary>
[Unused]
public sealed class AnimateSpellsUnit : ScreenUnit
{
    ValueInput<SceneObject> BattleScreen;

    protected override void Definition()
    {
        base.Definition();
        BattleScreen = ValueInput<SceneObject>(nameof(BattleScreen));
    }

    protected override void InnerAction() => OnWindow<BattleScreenView>(BattleScreen, window => window.AnimateSpells());
}
