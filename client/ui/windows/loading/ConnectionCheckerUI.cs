/*
 * Shows a translated message beside a turning arrow; Created hides the object, so nothing is
 * visible until Show activates it.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows that the game is waiting for the network.</summary>
public sealed class ConnectionCheckerUI : InstantiationNotifier<ConnectionCheckerUI>
{
    const float TurnTime = 5;

    [Authored("text")]
    UniversalTextComponent _connectionCheckText;

    [Authored("arrow")]
    Transform _arrow;
    Tween _rotationTween;

    protected override void Created() => Hide();

    public void Show(string textKey = "check_connection")
    {
        Object.SetActive(true);
        // Show can be called again without Hide in between; the old endless tween must end first,
        // or two would turn the arrow.
        _rotationTween?.Kill();
        _rotationTween = _arrow.RotateBy(new(0, 0, -360), TurnTime, Ease.Linear).Loop().Unscaled();
        _connectionCheckText.SetText(textKey.Translate());
    }

    public void Hide()
    {
        Object.SetActive(false);
        _rotationTween?.Kill(complete: true);
    }
}
