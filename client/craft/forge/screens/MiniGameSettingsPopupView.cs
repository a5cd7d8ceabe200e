/*
 * Copies the hint setting into the toggle before each showing, and passes changes back to the
 * service until the window is hidden.
 */
namespace Korvo.MiniGame;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Enables or disables the hints at the forge.</summary>
public sealed class MiniGameSettingsPopupView : BaseWindow
{
    [Authored("hints")]
    Toggle HintToggle;
    MiniGameService _miniGameService;

    [Inject]
    void Construct(MiniGameService miniGameService) => _miniGameService = miniGameService;

    public override void PrepareShow()
    {
        base.PrepareShow();
        HintToggle.IsOn = _miniGameService.IsShowHints.Value;
        // Subscribes after the value is set, so that setting it does not call ToggleHints.
        HintToggle.Changed += ToggleHints;
        // Without this, a second showing would add a second handler.
        RunWhenHidden(() => HintToggle.Changed -= ToggleHints);
    }

    void ToggleHints(bool value) => _miniGameService.ToggleHints(value);
}
