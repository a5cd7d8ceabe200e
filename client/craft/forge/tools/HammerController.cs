namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Engine;

public enum HitEffectType
{
    Good = 0,
    Bad = 1,
}

/// <summary>
/// The hammer above the anvil. It moves to each point that is hit, and then back to its own position.
/// </summary>
public sealed class HammerController
{
    const string ShowTrigger = "Show";
    const string HideTrigger = "Hide";
    const string HitTrigger = "Hit";
    const float FlightTime = 0.1f;
    const float CallbackDelay = 0.1f;
    const float ReturnDelay = 0.5f;
    const float SwitchOffDelay = 1;

    [Authored]
    SceneObject _hammer;

    [Authored]
    Animator _animator;

    [Authored]
    public SceneObject BadHitEffect;

    [Authored]
    public SceneObject GoodHitEffect;

    /// <summary>The duration of the hit effects in seconds.</summary>
    [Authored]
    public float EffectTime = 0.25f;

    /// <summary>The lowest rarity gain of a hit that shows the effect for good hits.</summary>
    public float HitEffectBorderValue = 0.125f;
    bool _isShowed;
    Sequence _tweenAnim;

    /// <summary>The timer for the second half of an action: the return after a hit, or the end of hiding.</summary>
    IDisposable _disableDelay;
    IDisposable _hitEffectResetTimer;
    IDisposable _hitCallBack;
    Vector3? _defaultPosition;

    public bool IsIsShowed => _isShowed;

    public void TryShow()
    {
        if (_isShowed)
            return;
        Stop();
        _isShowed = true;
        _defaultPosition ??= _hammer.Transform.Position;
        _hammer.SetActive(true);
        _animator.SetTrigger(ShowTrigger);
    }

    public void TryHide()
    {
        if (!_isShowed)
            return;
        _isShowed = false;
        Stop();
        MoveToPoint(_defaultPosition.Value, onArrival: () => _animator.SetTrigger(HideTrigger));
        _disableDelay = Clock.After(SwitchOffDelay, () => _hammer.SetActive(false), _hammer);
    }

    /// <summary>
    /// Hits a point. If the metal was cold when it landed, the hammer is hidden, and only the effect is visible.
    /// </summary>
    /// <param name="isLast">If true, the hammer is hidden afterwards, because the forging is finished.</param>
    /// <param name="rarityIncrement">The rarity that the hit has added.</param>
    /// <param name="callback">
    /// Called when the hammer lands, to show the result of the hit. Any other action of the hammer cancels it.
    /// </param>
    public void Hit(Vector3 point, bool isLast, float rarityIncrement, bool hideFx, Action callback)
    {
        Stop();
        _defaultPosition ??= _hammer.Transform.Position;
        MoveToPoint(point, onArrival: null);
        _animator.SetTrigger(HitTrigger);
        if (callback != null)
            _hitCallBack = Clock.After(CallbackDelay, callback, _hammer);
        _disableDelay = Clock.After(ReturnDelay, EndHit, _hammer);

        if (!hideFx)
            ShowEffect(rarityIncrement >= HitEffectBorderValue ? HitEffectType.Good : HitEffectType.Bad, point);

        void EndHit()
        {
            Stop();
            if (isLast && _isShowed)
                TryHide(); // also moves the hammer back
            else
                MoveToPoint(_defaultPosition.Value, onArrival: null);
        }
    }

    /// <summary>Hides the hammer, and moves it back to its position for the next run.</summary>
    public void Reset()
    {
        Stop();
        _isShowed = false;
        _hammer.SetActive(false);
        if (_defaultPosition is { } rest)
            _hammer.Transform.Position = rest;
    }

    void MoveToPoint(Vector3 point, Action onArrival) =>
        _tweenAnim = new Sequence()
            .OwnedBy(_hammer)
            .Append(_hammer.Transform.MoveTo(point, FlightTime, Ease.InOutSine))
            .OnComplete(() => onArrival?.Invoke());

    void ShowEffect(HitEffectType type, Vector3 point)
    {
        HideEffects();
        var effect = type == HitEffectType.Good ? GoodHitEffect : BadHitEffect;
        effect.Transform.Position = point;
        effect.SetActive(true);
        _hitEffectResetTimer = Clock.After(EffectTime, HideEffects, _hammer);
    }

    void HideEffects()
    {
        _hitEffectResetTimer?.Dispose();
        GoodHitEffect.SetActive(false);
        BadHitEffect.SetActive(false);
    }

    /// <summary>Cancels the last action, with everything that it was still going to do.</summary>
    void Stop()
    {
        _disableDelay?.Dispose();
        _hitCallBack?.Dispose();
        _tweenAnim?.Kill();
        HideEffects();
    }
}
