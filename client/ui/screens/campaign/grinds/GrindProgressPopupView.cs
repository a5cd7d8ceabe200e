namespace Korvo.UI.Window;

using Korvo.Engine;

/// <summary>Shows the whole reward track of an expedition.</summary>
public sealed class GrindProgressPopupView : BasePopupView
{
    [Authored("strip")]
    GrindProgress _grindProgress;

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _grindProgress.UpdateScrollPosition();
    }
}
