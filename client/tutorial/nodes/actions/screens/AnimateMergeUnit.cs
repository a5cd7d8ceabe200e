namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Makes the tab for merging pulse on the craft screen.</summary>
[Unused]
public sealed class AnimateMergeUnit : ScreenUnit
{
    ValueInput<SceneObject> CraftScreen;

    protected override void Definition()
    {
        base.Definition();
        CraftScreen = ValueInput<SceneObject>(nameof(CraftScreen));
    }

    protected override void InnerAction() => RunOnWindow<CraftScreenView>(CraftScreen, window => window.AnimateMerge());
}
