/*
 * Undoes AnimateKNBUnit: RunOnWindow finds the PreBattleScreenView on the given object and calls
 * StopAnimateKNBGlow, or logs an error if the object or the component is missing.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI.Window;

/// <summary>Stops highlighting the triangle of hero classes.</summary>
public sealed class StopAnimateKNBUnit : ScreenUnit
{
    ValueInput<SceneObject> PrebattleScreen;

    protected override void Definition()
    {
        base.Definition();
        PrebattleScreen = ValueInput<SceneObject>(nameof(PrebattleScreen));
    }

    protected override void InnerAction() =>
        RunOnWindow<PreBattleScreenView>(PrebattleScreen, window => window.StopAnimateKNBGlow());
}
