namespace Korvo.UI;

using Korvo.Engine;
using Random = Korvo.Tools.Random;

/// <summary>Asks for attention: three double bounces, a pause, and again.</summary>
public class BounceAnimationComponent : Component
{
    /// <summary>The own object unless another is named.</summary>
    [Optional] RectTransform _mainTransform;
    /// <summary>Seconds: between two runs, how much longer that may be by chance, and from one bounce to the next.</summary>
    float _bigPause = 4, _randomInterval = 2, _innerPause = 0.6f;
    /// <summary>Multiplies the times of a bounce.</summary>
    float _speedMultiplier = 1;
    Sequence _animationSequence;
    IDisposable _waitTimer;

    protected override void OnEnabled()
    {
        if (_waitTimer == null) PlayShowAnimation();
    }

    protected override void OnDisabled()
    {
        _waitTimer?.Dispose();
        _waitTimer = null;
        _animationSequence?.Kill();
    }

    public void PlayShowAnimation()
    {
        if (_animationSequence != null) return;
        if (!Object.ActiveInHierarchy)
        {
            Wait();
            return;
        }
        _animationSequence = new Sequence().Unscaled().OnComplete(Wait).OnEnd(() => _animationSequence = null);
        for (int i = 0; i < 3; i++)
        {
            Swell(i * _innerPause, 1.1f);
            Swell(i * _innerPause + 0.2f * _speedMultiplier, 1.2f);
        }
    }

    void Swell(float at, float scale)
    {
        var target = _mainTransform ? _mainTransform : Transform;
        _animationSequence
            .Insert(at, target.ScaleTo(scale, 0.1f * _speedMultiplier, Ease.OutSine))
            .Insert(at + 0.1f * _speedMultiplier, target.ScaleTo(1, 0.08f * _speedMultiplier, Ease.InSine));
    }

    void Wait()
    {
        _waitTimer?.Dispose();
        _waitTimer = Clock.After(_bigPause + Random.Range(0f, 1f) * _randomInterval, () =>
        {
            _waitTimer = null;
            PlayShowAnimation();
        }, this, unscaled: true);
    }
}
