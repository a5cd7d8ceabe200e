/*
 * Gives the screen's object to RunOnWindow, which finds the BattleScreenView on it and calls
 * AnimateSpells, or logs an error if the object or the component is missing.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI.Window;

/// <summary>Highlights the spells on the battle screen.</summary>
[Unused]
public sealed class AnimateSpellsUnit : ScreenUnit
{
    ValueInput<SceneObject> BattleScreen;

    protected override void Definition()
    {
        base.Definition();
        BattleScreen = ValueInput<SceneObject>(nameof(BattleScreen));
    }

    protected override void InnerAction() =>
        RunOnWindow<BattleScreenView>(BattleScreen, window => window.AnimateSpells());
}
