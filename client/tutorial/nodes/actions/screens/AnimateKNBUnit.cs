namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI.Window;

/// <summary>Makes the triangle of the classes glow, on the screen where heroes are placed.</summary>
public sealed class AnimateKNBUnit : ScreenUnit
{
    ValueInput<SceneObject> PrebattleScreen;

    protected override void Definition()
    {
        base.Definition();
        PrebattleScreen = ValueInput<SceneObject>(nameof(PrebattleScreen));
    }

    protected override void InnerAction() =>
        OnWindow<PreBattleScreenView>(PrebattleScreen, window => window.AnimateKNBGlow());
}
