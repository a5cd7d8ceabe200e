namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI.Window;

/// <summary>Highlights the triangle of hero classes on the screen for placing heroes.</summary>
public sealed class AnimateKNBUnit : ScreenUnit
{
    ValueInput<SceneObject> PrebattleScreen;

    protected override void Definition()
    {
        base.Definition();
        PrebattleScreen = ValueInput<SceneObject>(nameof(PrebattleScreen));
    }

    protected override void InnerAction() =>
        RunOnWindow<PreBattleScreenView>(PrebattleScreen, window => window.AnimateKNBGlow());
}
