/*
 * Slides a rect and fades a canvas group between a shown and a hidden state, following the
 * IsVisible value of a controller in the scene. Created stores the authored state as the shown
 * one, hides the part and then subscribes to the controller. Each change goes through Show or Hide
 * to Move, which replaces the running tweens.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;

/// <summary>Slides or fades out a part of the interface while the scene hides its interface.</summary>
public sealed class UIVisibleChanger : Component
{
    /// <summary>The scene object with the <see cref="IUIVisibleChangerController"/>.</summary>
    [Authored("follows")]
    string _visibleChangerControllerName;
    bool _hideOnCreation = true;

    [Unused, Optional]
    RectTransform _rect;

    [Authored, Optional]
    CanvasGroup _canvasGroup;

    [Unused]
    bool _hideX;

    [Unused]
    bool _hideY;

    [Authored]
    bool _hideAlpha;

    [Unused]
    float _hideXPosition;

    [Unused]
    float _hideYPosition;

    [Unused]
    float _hideAlphaValue;

    [Unused]
    float _hideTime;

    [Authored]
    float _showTime;
    /// <summary>
    /// The shown values stay 0 if the rect or canvas group is missing; Move then skips that
    /// property.
    /// </summary>
    float _showXPosition;
    float _showYPosition;
    float _showAlphaValue;
    IUIVisibleChangerController _visibleChangerController;

    protected override void Created()
    {
        // Must run before Hide, or values that are already changing could be stored as the shown
        // state.
        if (_rect)
        {
            _showXPosition = _rect.AnchoredPosition.X;
            _showYPosition = _rect.AnchoredPosition.Y;
        }
        if (_canvasGroup)
            _showAlphaValue = _canvasGroup.Alpha;

        var controller = SceneObject.Find(_visibleChangerControllerName);
        if (controller == null)
        {
            VantorLog.LogError(
                LogCategory.UI,
                $"Visible controller with name {_visibleChangerControllerName} not found!"
            );
            // Without the scene object the part keeps its authored look, because Hide has not run
            // yet.
            return;
        }
        if (_hideOnCreation)
            Hide();
        _visibleChangerController = controller.GetComponent<IUIVisibleChangerController>();
        if (_visibleChangerController == null)
            VantorLog.LogError(LogCategory.UI, "There is must be IUIVisibleChangerController object in the scene");
        else
            _visibleChangerController.IsVisible.Subscribe(OnVisibleChanged).AddTo(Object);
    }

    void OnVisibleChanged(bool isVisible)
    {
        if (isVisible)
            Show();
        else
            Hide();
    }

    public void Show() => Move(_showXPosition, _showYPosition, _showAlphaValue, _showTime);

    public void Hide() => Move(_hideXPosition, _hideYPosition, _hideAlphaValue, _hideTime);

    /// <summary>
    /// Each tween starts from the current value: if Show interrupts a fade at alpha 0.4 and the
    /// authored alpha is 0.8, it goes from 0.4 to 0.8 in the full _showTime.
    /// </summary>
    void Move(float x, float y, float alpha, float seconds)
    {
        // Otherwise an unfinished Hide and a new Show would both write the same property.
        Tween.KillAll(this);
        if (_hideX && _rect)
            Start(
                Tween.To(
                    () => _rect.AnchoredPosition.X,
                    v => _rect.AnchoredPosition = _rect.AnchoredPosition with { X = v },
                    x,
                    seconds
                )
            );
        if (_hideY && _rect)
            Start(
                Tween.To(
                    () => _rect.AnchoredPosition.Y,
                    v => _rect.AnchoredPosition = _rect.AnchoredPosition with { Y = v },
                    y,
                    seconds
                )
            );
        if (_hideAlpha && _canvasGroup)
            Start(Tween.To(() => _canvasGroup.Alpha, v => _canvasGroup.Alpha = v, alpha, seconds));
    }

    /// <summary>
    /// The owner set here is what KillAll in Move searches for. Unscaled tweens also run while game
    /// time is stopped.
    /// </summary>
    void Start(Motion motion) => motion.Unscaled().OwnedBy(this);
}
