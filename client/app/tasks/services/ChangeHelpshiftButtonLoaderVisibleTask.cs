/*
 * Passes a visibility flag to the loading window and completes at once. Init sets the flag and
 * returns the task, so that calls can be chained.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;

/// <summary>Shows or hides the support button on the loading screen.</summary>
public sealed class ChangeHelpshiftButtonLoaderVisibleTask(
    GameMessenger gameMessenger,
    IReadOnlyReactiveProperty<LoadingWindow> loadingWindow
) : BaseTask(gameMessenger)
{
    /// <summary>
    /// Stays false if Init is not called, so the buttons are then hidden.
    /// </summary>
    bool _isVisible;

    protected override bool SkipsFrameDelays => false;

    public ChangeHelpshiftButtonLoaderVisibleTask Init(bool isVisible)
    {
        _isVisible = isVisible;
        return this;
    }

    public override void Start()
    {
        base.Start();
        // There may be no loading window, and the task then just completes.
        if (loadingWindow.Value)
            loadingWindow.Value.ChangeHSButtonsVisible(_isVisible);
        TaskComplete();
    }
}
