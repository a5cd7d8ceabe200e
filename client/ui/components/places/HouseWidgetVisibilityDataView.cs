/*
 * Fades a canvas group in or out as the camera changes its point. Camera signals and new data both
 * end in Show, which compares the wanted alpha with the current target and does nothing if they
 * match.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Presentation;

/// <summary>
/// Shows a building's widget while the camera is at the point from the data, or after a camera move for which all these
/// widgets are visible.
/// </summary>
public sealed class HouseWidgetVisibilityDataView : AbstractDataView
{
    const float FadeTime = 0.25f;

    [Authored("group")]
    CanvasGroup _canvasGroup;
    CameraDirector _cameraDirector;
    CameraPointType _targetPoint;
    Tween _fade;
    /// <summary>
    /// The alpha that the group is heading for, which differs from the displayed one during a fade.
    /// </summary>
    float _currentAlpha = 1;

    [Inject]
    void Construct(CameraDirector cameraDirector, GameMessenger gameMessenger)
    {
        _cameraDirector = cameraDirector;
        gameMessenger
            .Subscribe<ChangeCameraPositionSignal>(move =>
                Show(move.HouseWidgetIsVisibly || move.ToPoint == _targetPoint)
            )
            .AddTo(Object);
    }

    public void SetVisibility(CameraPointType currentPoint) => Show(currentPoint == _targetPoint);

    /// <summary>
    /// Jumps to the target, so the alpha is right even if a fade was cut short before the object
    /// was disabled.
    /// </summary>
    protected override void OnEnabled() => _canvasGroup.Alpha = _currentAlpha;

    protected override void SetOutput(object obj)
    {
        if (obj is not CameraPointType point)
            return;
        _targetPoint = point;
        SetVisibility(_cameraDirector.CurrentPoint);
    }

    void Show(bool isVisible)
    {
        float alpha = isVisible ? 1 : 0;
        // Exact comparison works here, since both values are only ever 0 or 1.
        if (alpha == _currentAlpha)
            return;
        _currentAlpha = alpha;
        // Two running fades would write opposing values to the same alpha.
        _fade?.Kill();
        if (Object.ActiveInHierarchy)
            _fade = _canvasGroup.FadeTo(alpha, FadeTime).OwnedBy(this);
        else
            _canvasGroup.Alpha = alpha;
    }
}
