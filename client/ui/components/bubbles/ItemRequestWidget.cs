namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Random = Korvo.Tools.Random;

/// <summary>
/// The speech bubble of a citizen who wants to trade. From time to time it pulses and sways around the tip of its
/// pointer.
/// </summary>
public sealed class ItemRequestWidget : Component
{
    const float PulseTime = 0.38f;
    const float Lean = 2;
    const float HalfSway = 0.6666667f;
    const float SwayTime = 4;

    /// <summary>The bubble. It must be anchored to the lower left corner of its parent.</summary>
    [Authored("bubble")]
    RectTransform _mainTransform;

    [Authored("tip")]
    RectTransform _pointerTransform;

    /// <summary>Seconds between two runs of the animation.</summary>
    float _bigPause = 6;

    /// <summary>The longest random addition to the pause, in seconds.</summary>
    float _randomInterval = 6;

    /// <summary>The duration of a quick tilt, in seconds.</summary>
    float _innerPause = 0.2f;

    /// <summary>Multiplies the duration of the pulses, so a higher value is slower.</summary>
    float _speedMultiplier = 1;
    TransformsController _transformsController;
    Sequence _animationSequence;

    /// <summary>Seconds until the next run. The time does not pass while the bubble is hidden.</summary>
    float _pause;
    bool _isAnimating;

    [Inject]
    void Construct(TransformsController transformsController) => _transformsController = transformsController;

    protected override void OnEnabled()
    {
        UpdatePivot();
        if (_pause <= 0)
            PlayShowAnimation();
    }

    protected override void Frame()
    {
        if (_pause <= 0)
            return;
        _pause -= Clock.Delta;
        if (_pause <= 0)
            PlayShowAnimation();
    }

    protected override void Destroyed() => _animationSequence?.Kill();

    /// <summary>
    /// Sets the pivot to the tip of the pointer, so that the bubble turns and grows around it. The bubble does not
    /// move.
    /// </summary>
    public void UpdatePivot()
    {
        if (_isAnimating)
            return;

        const int lowerLeft = 0;
        var tip = _transformsController.GetLenthBetweenAnchorPointAndPositionPoint(
            _mainTransform,
            lowerLeft,
            _pointerTransform
        );
        var scale = _mainTransform.LocalScale.AsVector2();
        var scaledSize = _mainTransform.Size * scale;
        _mainTransform.Pivot = tip / scaledSize;
        _mainTransform.AnchoredPosition = tip * scale;
    }

    public void PlayShowAnimation()
    {
        if (_isAnimating)
            return;
        if (!Object.ActiveInHierarchy)
        {
            OnAnimationEnd();
            return;
        }

        _isAnimating = true;
        if (_animationSequence == null)
            StartAnimation();
        else
            _animationSequence.Restart();
    }

    void StartAnimation()
    {
        float pulseTime = PulseTime * _speedMultiplier;
        float swayStart = pulseTime * 2 + _innerPause;
        float swayEnd = swayStart + SwayTime;
        _animationSequence = new Sequence().OnComplete(OnAnimationEnd);

        Pulse(0);
        TiltAndPulse(pulseTime);

        Turn(swayStart, Lean, HalfSway);
        Turn(swayStart + HalfSway, -Lean, 2 * HalfSway);
        Turn(swayStart + 3 * HalfSway, Lean, 2 * HalfSway);
        Turn(swayStart + 5 * HalfSway, 0, HalfSway);

        Pulse(swayEnd);
        TiltAndPulse(swayEnd + pulseTime);
    }

    void TiltAndPulse(float at)
    {
        Turn(at, -Lean, _innerPause / 2);
        Turn(at + _innerPause / 2, 0, _innerPause / 2);
        Pulse(at + _innerPause);
    }

    void Turn(float at, float degrees, float seconds) =>
        _animationSequence.Insert(at, _mainTransform.RotateTo(new(0, 0, degrees), seconds, Ease.Linear));

    void Pulse(float at)
    {
        AddPulse(at, 1.1f);
        AddPulse(at + 0.2f * _speedMultiplier, 1.2f);
    }

    void AddPulse(float time, float scale) =>
        _animationSequence
            .Insert(time, _mainTransform.ScaleTo(scale, 0.1f * _speedMultiplier, Ease.OutSine))
            .Insert(time + 0.1f * _speedMultiplier, _mainTransform.ScaleTo(1, 0.08f * _speedMultiplier, Ease.InSine));

    void OnAnimationEnd()
    {
        _isAnimating = false;
        UpdatePivot();
        _pause = _bigPause + Random.Range(0f, 1f) * _randomInterval;
    }
}
